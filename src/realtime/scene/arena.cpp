/*
 * Brings the arena of a room into the layers. Take either turns the obstacles it was sent into a
 * town at once, or requests the town of the account, which arrives later through OnScout.
 * EnforceArena works on the list of placed buildings, which it reads but does not fill.
 */
#include "realtime/scene/arena.hpp"

#include <fmt/format.h>

#include "core/log.hpp"
#include "data/player.hpp"
#include "realtime/mp_lab.hpp"
#include "session/send.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::int64_t kFirstObstacleId = -1000;

/// The town of nobody, with the obstacles for buildings.
Data::Player TownOf(const std::vector<RoomObstacle>& obstacles) {
    Data::Player town;
    for (const RoomObstacle& obstacle : obstacles) {
        // The size is read before the element is added, so the ids run -1000, -1001, -1002 and no
        // two obstacles share one.
        town.buildings.push_back({.id = Data::BuildingID::obstacle,
                                  .level = 1,
                                  .databaseID = kFirstObstacleId - std::ssize(town.buildings),
                                  .x = obstacle.x,
                                  .y = obstacle.y,
                                  .columns = obstacle.columns,
                                  .rows = obstacle.rows});
    }
    return town;
}

}  // namespace

void MpArena::Take(ZARN_MpLab& lab, const RoomArena& arena) {
    const bool tellsAll = arena.obstacles && arena.account == 0;
    // Nothing here sets arenaPlaced. Until the flag is set elsewhere, the same arena is placed or
    // asked for again on each call.
    if (!arenaPlaced || arenaAcc != arena.account) {
        arenaAcc = arena.account;
        if (tellsAll) {
            const Data::Player town = TownOf(*arena.obstacles);
            lab.EachLayer([&](MpLayer& layer) { layer.PlaceArena(town); });
        } else {
            scoutWanted = true;
            SendRequest(RequestsID::SCOUT, arena.account, 1);
        }
    }
    lab.log.L(
        fmt::format("ARENA,{},acc={},N={}", F(ZARN_MpLab::Now()), arena.account, arena.grid.N));
}

bool MpArena::OnScout(ZARN_MpLab& lab, const Data::Player& town) {
    // The exchange uses up the request, so a second town is turned away. When World is not set it
    // is not reached, and the request stands.
    if (!ZARN_MpLab::World || !std::exchange(scoutWanted, false)) {
        return false;
    }
    lab.EachLayer([&](MpLayer& layer) { layer.PlaceArena(town); });
    return true;
}

void MpArena::EnforceArena(ZARN_MpLab& lab) {
    int corrected = 0;
    for (const Placed& pair : placed) {
        // The type is held both in the building and in its data, so a change in either is noticed
        // and both are written back.
        if (pair.building && (pair.building->data().databaseID != pair.record.databaseID ||
                              pair.building->id != pair.record.id)) {
            pair.building->data() = pair.record;
            pair.building->id = pair.record.id;
            ++corrected;
        }
    }
    if (corrected > 0) {
        lab.log.L(fmt::format("ARENA_FIX,{},{}", F(ZARN_MpLab::Now()), corrected));
        Log::Info("[MP] giu dung loai cong trinh ai: {}", corrected);
    }
}

}  // namespace Orvessa::Keepwright
