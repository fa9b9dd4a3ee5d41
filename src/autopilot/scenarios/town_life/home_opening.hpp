// How the views of the home town begin.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// The zoom of the town's films.
inline constexpr NumberOption HomeFilmZoom{"-zarnh3zoom", 4};

/// Waits until the town stands, and logs what stands in it.
Steps OpenHome(Autopilot& run);

/// In cells.
Vec2 CoreOfTown();

}  // namespace Orvessa::Keepwright
