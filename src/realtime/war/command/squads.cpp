#include "realtime/war/command/squads.hpp"

#include <fmt/format.h>

#include "core/lookup.hpp"

namespace Orvessa::Keepwright {

void WarSquads::KvReadMini(const WarOverviewTail& tail) {
    kvSq = tail.squads;
    kvSpots = tail.spots;
    kvSqMine.clear();
    for (const WarOverviewTail::Squad& squad : tail.squads) {
        if (squad.own) {
            kvSqMine.push_back({.sid = squad.sid,
                                .kind = squad.kind,
                                .men = squad.men,
                                .at = squad.at,
                                .state = *squad.own});
        }
    }
    if (tail.gold >= 0) {
        kvGold = tail.gold;
    }
}

void WarSquads::KvReadArmyInfo(const WarArmyTail& tail) {
    kvCap = tail.cap;
    kvSqMax = tail.sqMax;
}

const WarOwnSquad* WarSquads::Mine(int sid) const {
    return FindIn(kvSqMine, sid, &WarOwnSquad::sid);
}

int WarSquads::KvUtOf(int sid) const {
    const WarOwnSquad* squad = Mine(sid);
    return squad != nullptr ? squad->kind : 0;
}

const WarOwnSquad* WarSquads::KvOwnSquadNear(MpPoint at, float radius) const {
    const WarOwnSquad* nearest = nullptr;
    float best = radius * radius;
    for (const WarOwnSquad& squad : kvSqMine) {
        const float distance = (squad.at - at).SquaredLength();
        if (distance < best) {
            best = distance;
            nearest = &squad;
        }
    }
    return nearest;
}

int WarSquads::KvAlive() const {
    int men = 0;
    for (const WarOwnSquad& squad : kvSqMine) {
        men += squad.men;
    }
    return men;
}

std::string WarSquads::TroopsText() const {
    return kvCap > 0 ? fmt::format("{}/{}", KvAlive(), kvCap) : fmt::format("{}", KvAlive());
}

}  // namespace Orvessa::Keepwright
