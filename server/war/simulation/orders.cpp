// What a player may have its army do. Each gives false, and changes nothing, for what is not
// allowed.
#include <algorithm>
#include <array>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "server/war/simulation/steps.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

/// For a squad, none of whose horses is to stand in a wall.
bool HasRoom(const War& war, MpPoint place, int team) {
    constexpr float kAround = 2.5f;  // metres
    // Four straight walks of 2.5 m, one to each side, have to be open to the team.
    return std::ranges::all_of(
        std::array<MpPoint, 4>{{{kAround, 0}, {-kAround, 0}, {0, kAround}, {0, -kAround}}},
        [&](MpPoint aside) { return war.ground.IsClear(place, place + aside, team); });
}

}  // namespace

ArmySize ArmyOf(const War& war, int lord) {
    ArmySize army;
    for (const int number : war.troops.living) {
        const Squad& squad = war.troops.squads[number];
        if (squad.lord == lord) {
            ++army.squads;
            army.men += Count(squad.men);
        }
    }
    return army;
}

// Tries 8 rows of 9 places, 4 m apart, from the gate outward, and keeps those that can be walked
// to and have room. The nearest come first, and the number of squads picks one: a lord with 3
// squads gets the fourth nearest. With 10 places and 12 squads it wraps round to index 2. When
// none is left, the gate has to do.
MpPoint MusterPlace(const War& war, int lord) {
    constexpr float kGap = 4.0f;  // metres
    constexpr int kRows = 8;
    constexpr int kAside = 4;  // places to each side
    const Village& village = war.villages.all[HomeOf(war, lord)];
    const MpPoint ahead = Direction(village.gate - village.centre);
    const MpPoint right{ahead.z, -ahead.x};
    std::vector<MpPoint> places;
    for (int row = 0; row < kRows; ++row) {
        for (int column = -kAside; column <= kAside; ++column) {
            const MpPoint place = village.gate + ahead * (kGap * static_cast<float>(row)) +
                                  right * (kGap * static_cast<float>(column));
            if (war.ground.IsClear(village.gate, place, village.team) &&
                HasRoom(war, place, village.team)) {
                places.push_back(place);
            }
        }
    }
    if (places.empty()) {
        return village.gate;
    }
    std::ranges::stable_sort(places, {},
                             [&](MpPoint place) { return Distance(place, village.gate); });
    return places[ArmyOf(war, lord).squads % places.size()];
}

// Only buildings of the lord's home village that still stand count.
bool CanTrain(const War& war, int lord, int kind) {
    const Village& village = war.villages.all[HomeOf(war, lord)];
    return std::ranges::any_of(village.buildings, [&](int index) {
        const House& house = war.villages.houses[index];
        const std::span<const int> kinds = KvUnitsOf(house.kind);
        return house.Stands() && Includes(kinds, kind);
    });
}

bool Buy(War& war, int lord, int kind) {
    // The range of `kind` is checked before anything uses it as an index.
    if (war.result || !InRange(kind, KV_UNITS) || !CanTrain(war, lord, kind)) {
        return false;
    }
    Lord& buyer = war.lords[lord];
    const int cost = KV_UNITS[kind].cost;
    const int men = KvPer(kind);
    const ArmySize army = ArmyOf(war, lord);
    // Reaching the cap exactly is allowed: with a cap of 60 and 55 men, 5 more may come and 6 may
    // not.
    if (buyer.gold < cost || army.squads >= war.rules.squads || army.men + men > buyer.cap) {
        return false;
    }
    const int level = buyer.levels[kind];
    const Levy levy{.kind = kind, .level = level, .men = men, .team = buyer.team, .lord = lord};
    // `MusterPlace` is worked out before `Raise` runs, so it counts the army without the new
    // squad. A result of 0 means that none was raised; gold is taken only after this test, so a
    // refusal costs nothing.
    const int squad = war.troops.Raise(levy, war.figures[kind].at(level), MusterPlace(war, lord));
    if (squad == 0) {
        return false;
    }
    FormUp(war, squad);
    buyer.gold -= cost;
    return true;
}

bool Order(War& war, int lord, int number, MpPoint to, bool holds) {
    // The number is checked first, as the later conditions use it as an index. A goal beyond the
    // map is moved to its edge: an x of -5 becomes 0.
    if (war.result || !InRange(number, war.troops.squads) ||
        war.troops.squads[number].men.empty() || war.troops.squads[number].lord != lord) {
        return false;
    }
    SendTo(war, number, {Clamp(to.x, 0, war.map.SizeX), Clamp(to.z, 0, war.map.SizeZ)}, holds);
    return true;
}

// The squad must have at least one man, since the way starts from the first of them. `awaitsWay`
// stays set until `TakeWays` hands over the answer; the men keep their old way until then.
void LookForAWay(War& war, int number, MpPoint to, float near) {
    Squad& squad = war.troops.squads[number];
    squad.awaitsWay = true;
    war.ways.Ask({.walker = number,
                  .team = squad.team,
                  .from = war.troops.soldiers[squad.men.front()].at,
                  .to = to,
                  .near = near});
}

}  // namespace Orvessa::Keepwright::Server::Kharu
