// Rules that every 3D figure follows when it is shown in the 2D view.
#pragma once

#include "engine/render/assets/sprite.hpp"
#include "engine/render/camera.hpp"

namespace Orvessa::Keepwright {

namespace FigureView {

/// Pixels of art for each metre.
inline constexpr float PX_PER_M = 61.6f;

/// Where the height of a picture goes when it is laid on the ground as a cast shadow.
inline constexpr Vec2 kLyingUp{0.85f, -0.38f};

/// A soft ellipse, 1.28 units wide, for the shadow under a figure.
const Ref<Sprite>& ShadowSprite();

/// World units for each metre of a figure at a scale.
float WorldPerMetre(float scaleMul);

/// A step on the screen, where the ground is squashed to half its depth, as it lies on the ground.
Vec2 OnGround(Vec2 screenStep);

/// The yaw that faces a direction on the screen.
float YawOf(Vec2 screenDirection);

/// Phones and tablets draw no cast silhouettes, unless they are asked for.
bool MobileNoCast();

}  // namespace FigureView

/// How such a figure is filmed.
struct FigureLens {
    static constexpr float kPitch = 30;  ///< it looks down as the player does on the town
    static constexpr float kDistance = 20;

    static Quat ROT() { return Euler(kPitch, 0, 0); }

    /// Where the feet are in the picture, 0..1 from its bottom left.
    Vec2 Feet() const;
    /// It sees only that layer, on a clear background. It is off: without a picture of its own it
    /// would clear the screen.
    Handle<Camera> AddCamera(Handle<Node> node, int layer) const;

    float side = 1;    ///< of the square picture, in metres
    float lookUp = 0;  ///< the height above the feet that is in the middle
};

}  // namespace Orvessa::Keepwright
