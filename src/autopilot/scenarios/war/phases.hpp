// The phases that look at the war of ten against ten.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A flight over the offline prototype, a purchase, a march and a fight.
Steps KharuV0(Autopilot& run);

inline constexpr PhaseRow kWarPhases[] = {
    {"kharu", KharuV0},
};

}  // namespace Orvessa::Keepwright
