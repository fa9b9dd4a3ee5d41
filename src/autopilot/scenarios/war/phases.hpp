// The phases that look at the war of ten against ten.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A flight over the offline prototype, a purchase, a march and a fight.
Steps KharuV0(Autopilot& run);
/// A tour of a war: armies, villages, the river, an attack, and what all that costs.
Steps KvWorldV1(Autopilot& run);
/// A blast, at five moments of its life.
Steps KvBlastShots(Autopilot& run);

inline constexpr PhaseRow kWarPhases[] = {
    {"kharu", KharuV0},
    {"kv_world", KvWorldV1},
    {"kv_blast", KvBlastShots},
};

}  // namespace Orvessa::Keepwright
