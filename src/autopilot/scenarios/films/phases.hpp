// Films and stills of the game, to show to those who do not play it yet.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A tour of the player's town, and a clip of each of four panels.
Steps ContentHome(Autopilot& run);
/// Stills of the same town.
Steps GoldenHome(Autopilot& run);
/// The town of a stronghold, and the fight for it; or else stills of both.
Steps FilmStronghold(Autopilot& run);

inline constexpr PhaseRow kFilmPhases[] = {
    {"ct_home",
     [](Autopilot& run) { return Autopilot::Golden() ? GoldenHome(run) : ContentHome(run); }},
    {"co_content", FilmStronghold},
};

}  // namespace Orvessa::Keepwright
