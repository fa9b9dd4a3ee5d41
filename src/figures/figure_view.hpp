// Rules that every 3D figure follows when it is shown in the 2D view.
#pragma once

#include "engine/render/assets/sprite.hpp"

namespace Orvessa::Keepwright::FigureView {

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

}  // namespace Orvessa::Keepwright::FigureView
