// How marching armies stand: foot in front, shooters behind, horse on the flanks.
#pragma once

#include <functional>

#include "realtime/war/command/armies.hpp"

namespace Orvessa::Keepwright {

/// Where a squad is to go.
struct WarSlot {
    int sid = 0;
    MpPoint to;

    bool operator==(const WarSlot&) const = default;
};

/// Of the selected armies. Nothing when none has a squad.
std::optional<MpPoint> KvMiddle(const std::vector<KvArmy>& armies, const WarSquads& squads);

/// The selected armies round the target, side by side, and within a map of that size. They face
/// away from where they are now, and those that are there already keep their places. Empty when
/// none is selected or none has a squad.
std::vector<WarSlot> KvDeploy(const std::vector<KvArmy>& armies, const WarSquads& squads,
                              MpPoint target, MpPoint mapSize);

/// Squads whose places are not free stand as near to the target as others leave them room.
void KvKeepClear(std::vector<WarSlot>& slots, MpPoint target,
                 const std::function<bool(MpPoint)>& isFree);

/// Into what a squad can be sent to.
MpPoint KvClampMap(MpPoint point, MpPoint mapSize);

}  // namespace Orvessa::Keepwright
