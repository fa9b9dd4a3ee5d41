#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// The countdown before a raid, and each of its buttons.
Steps RunPreBattle(Autopilot& run);
/// The list of reports leads to revenge.
Steps RunRevenge(Autopilot& run);
/// So does the report of a raid suffered while away.
Steps RunAway(Autopilot& run);

inline constexpr PhaseRow kRaidPhases[] = {
    {"pb_flows", RunPreBattle},
    {"revenge", RunRevenge},
    {"away", RunAway},
};

}  // namespace Orvessa::Keepwright
