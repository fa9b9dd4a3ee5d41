// How marching armies stand: foot in front, shooters behind, horse on the flanks.
#pragma once

#include "realtime/war/command/armies.hpp"

namespace Orvessa::Keepwright {

/// Where a squad is to go.
struct WarSlot {
    int sid = 0;
    MpPoint to;
    bool holds = false;  ///< it is to stay there, and to attack nothing by itself

    bool operator==(const WarSlot&) const = default;
};

/// One army round `at`, facing `ahead`, which has the length 1.
std::vector<WarSlot> KvFormation(const KvArmy& army, const WarSquads& squads, MpPoint at,
                                 MpPoint ahead);

/// The selected armies side by side round the target, facing away from where they are now, and
/// within a map of that size. Empty when none is selected or none has a squad.
std::vector<WarSlot> KvDeploy(const std::vector<KvArmy>& armies, const WarSquads& squads,
                              MpPoint target, MpPoint mapSize);

/// Into what a squad can be sent to.
MpPoint KvClampMap(MpPoint point, MpPoint mapSize);

}  // namespace Orvessa::Keepwright
