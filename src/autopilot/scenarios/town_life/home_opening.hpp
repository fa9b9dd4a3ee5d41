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

/// Where the hero stands, and the alarm: what the town's films add to each frame's row.
inline constexpr std::string_view kHomeColumns = "hero_x,hero_y,mark";
std::string HomeColumns();

}  // namespace Orvessa::Keepwright
