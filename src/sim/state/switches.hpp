// The rules that can differ from one battle to the next.
#pragma once

#include <optional>
#include <span>
#include <string>

#include "data/element_profile.hpp"
#include "sim/state/balance_sets.hpp"

namespace Orvessa::Keepwright::Sim {

struct Switches {
    /// A cast roots the hero for its skill's release time, not for a fixed one. Old replays lack
    /// it.
    bool ZARN_MOVE_LOCK = true;
    /// A stun or death interrupts a cast that has not landed.
    bool ZARN_CASTINT = false;
    bool zarnDevCommands = false;
    bool zarnTraits = true;
    bool zarnTraitsV2 = true;  ///< volley, horde, pierce and thrust
    bool zarnAoeClusterTargeting = true;

    std::optional<ZarnKimParams> zarnKim;
    std::optional<ZarnTvParams> zarnTv;
    std::optional<ZarnRouteParams> zarnRoute;
    Data::ElementTuning elements;

    /// Off, every route is searched afresh: far slower, with the same result.
    bool keepSearchTrees = true;

    /// The defaults, with what the environment and the process's own arguments choose.
    static Switches FromEnv(std::span<const std::string> commandLine);
};

/// What a battle copies at its start unless it was given its own. Main thread only.
Switches& ProcessSwitches();

}  // namespace Orvessa::Keepwright::Sim
