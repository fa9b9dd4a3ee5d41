// The touch controls, worked by simulated thumbs.
#pragma once

#include "autopilot/scenarios/combat/run_combat.hpp"
#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// Every control in turn, or only the cases that "-zarnmcseg" names. It needs "-zarnmobile 1".
Steps MobileBattle(Autopilot& run, Data::Unit hero);

inline constexpr PhaseRow kTouchPhases[] = {
    {"mc_mobile",
     [](Autopilot& run) { return RunCombat(run, MobileBattle, {.option = "-zarnpatroops"}); }},
};

}  // namespace Orvessa::Keepwright
