// How a 3D figure is filmed for the 2D view.
#pragma once

#include "engine/render/camera.hpp"

namespace Orvessa::Keepwright {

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
