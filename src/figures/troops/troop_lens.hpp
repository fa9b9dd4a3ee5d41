// How a troop is filmed for the 2D view.
#pragma once

#include "figures/figure_lens.hpp"

namespace Orvessa::Keepwright::TroopLens {

inline constexpr float VIEW_M = 3.4f;  ///< the side of a figure's square picture, in metres
inline constexpr FigureLens kLens{.side = VIEW_M, .lookUp = 0.95f};
inline constexpr RenderTextureOptions kFilm{.samples = 2};

/// The child "Cam", which sees only troops.
Handle<Camera> AddCamera(Handle<Node> parent);

/// Lights the troops' layer, once, and takes that layer from all other lights.
void SharedLights();

/// The side, in pixels, for a picture that is `worldSize` wide in the main camera's view.
int PixelsFor(float worldSize);

/// A picture of that side is no longer near enough to the wanted one.
bool HasDrifted(int pixels, int wanted);

}  // namespace Orvessa::Keepwright::TroopLens
