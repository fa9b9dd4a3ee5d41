// The squads of a war and what the player may add to them, as the server last told.
#pragma once

#include <string>

#include "net/wire/war/tails.hpp"

namespace Orvessa::Keepwright {

/// One that the player commands.
struct WarOwnSquad {
    int sid = 0;
    int kind = 0;  ///< an index of `KV_UNITS`
    int men = 0;
    MpPoint at;
    WarSquadState state;
};

struct WarSquads {
    std::vector<WarOverviewTail::Squad> kvSq;  ///< of both sides
    std::vector<WarOwnSquad> kvSqMine;
    std::vector<MpPoint> kvSpots;  ///< where it is fought

    int kvGold = -1;   ///< for the war; below 0 until it is known, when the town's stands in
    int kvCap = -1;    ///< of troops; there is none below 1
    int kvSqMax = 24;  ///< of squads

    void KvReadMini(const WarOverviewTail& tail);
    void KvReadArmyInfo(const WarArmyTail& tail);

    /// Null when the player has no such squad.
    const WarOwnSquad* Mine(int sid) const;
    /// 0 for a squad that is not the player's.
    int KvUtOf(int sid) const;
    /// The nearest that is closer than `radius`, or null.
    const WarOwnSquad* KvOwnSquadNear(MpPoint at, float radius) const;
    /// All the player's troops.
    int KvAlive() const;
    /// "12/90", or "12" without a cap.
    std::string TroopsText() const;
};

}  // namespace Orvessa::Keepwright
