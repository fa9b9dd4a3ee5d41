#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A new account joins it.
Steps JoinNgami(Autopilot& run);
/// The state that the sect begins with, and gear that does not fit it.
Steps TryNgamiGear(Autopilot& run);
/// The skills by themselves, then by hand.
Steps NgamiBattle(Autopilot& run);
/// A buff for the troops, and the heal that comes by itself when the hero is nearly dead.
Steps NgamiBattle2(Autopilot& run);
Steps ShowKeptNgami(Autopilot& run);

inline constexpr PhaseRow kSecondSectPhases[] = {
    {"nm_new", JoinNgami},        {"nm_base", TryNgamiGear},    {"nm_battle", NgamiBattle},
    {"nm_battle2", NgamiBattle2}, {"nm_verify", ShowKeptNgami},
};

}  // namespace Orvessa::Keepwright
