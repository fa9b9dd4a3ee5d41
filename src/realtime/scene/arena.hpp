// The arena of a room in the town's 3D scene: buildings that stand on the home grid meanwhile.
#pragma once

#include <vector>

#include "base/building/building.hpp"
#include "data/player.hpp"
#include "net/wire/rooms/joined.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

class MpArena {
public:
    std::optional<std::int64_t>
        arenaAcc;              ///< whose town it is; 0 is nobody's, none is no arena yet
    bool scoutWanted = false;  ///< that town has been asked for
    bool arenaPlaced = false;  ///< set by whatever places it
    double arenaPlacedMs = 0.0;

    struct Placed {
        Handle<Building> building;
        Data::Building record;
    };
    std::vector<Placed> placed;

    /// Places what the server has described, or asks for the town that it names. The same arena is
    /// not placed twice.
    void Take(ZARN_MpLab& lab, const RoomArena& arena);
    /// The town that was asked for. False when none was.
    bool OnScout(ZARN_MpLab& lab, const Data::Player& town);
    /// Gives the placed buildings their records back, should a sync have changed them.
    void EnforceArena(ZARN_MpLab& lab);
};

}  // namespace Orvessa::Keepwright
