// How a troop is filmed for the 2D view.
#pragma once

#include "engine/render/camera.hpp"

namespace Orvessa::Keepwright::TroopLens {

inline constexpr float VIEW_M = 3.4f;    ///< the side of a figure's square picture, in metres
inline constexpr float kLookUp = 0.95f;  ///< the height above its feet that is in the middle
inline constexpr float kPitch = 30;
inline constexpr float kDistance = 20;
inline constexpr RenderTextureOptions kFilm{.samples = 2};

inline Quat ROT() {
    return Euler(kPitch, 0, 0);
}

/// Where the feet are in the picture, 0..1 from its bottom left.
inline Vec2 Feet() {
    return {0.5f, 0.5f - kLookUp * std::cos(kPitch * kDegToRad) / VIEW_M};
}

/// The child "Cam": it sees only troops, on a clear background, and draws only when told to.
Handle<Camera> AddCamera(Handle<Node> parent);

/// Lights the troops' layer, once, and takes that layer from all other lights.
void SharedLights();

/// The side, in pixels, for a picture that is `worldSize` wide in the main camera's view.
int PixelsFor(float worldSize);

/// A picture of that side is no longer near enough to the wanted one.
bool HasDrifted(int pixels, int wanted);

}  // namespace Orvessa::Keepwright::TroopLens
