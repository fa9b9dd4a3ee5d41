// What a player may have its army do. Each gives false, and changes nothing, for what is not
// allowed.
#include <algorithm>
#include <array>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "server/war/simulation/steps.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

constexpr float kJustNow = 2.0f;  ///< seconds since a blow that still belongs to the fight

/// Whether a squad is about to reach a point of its route and goes on from there. Players' squads
/// are told one point at a time, and the next a little before they are there. Whoever is called
/// back from a fight retreats.
bool IsPassing(const War& war, const Squad& squad, MpPoint to) {
    constexpr float kNearly = 8.0f;  // metres
    const MpPoint left = squad.post - war.troops.PlaceOf(squad);
    const bool turnsBack = squad.siege != Ground::kNobody || Dot(left, to - squad.post) < 0;
    const bool retreats = squad.foughtSeconds < kJustNow && turnsBack;
    return IsMarching(war, squad) && !squad.helps && left.Length() < kNearly && !retreats;
}

/// Whether a squad is in a fight, or beside others of its lord who are.
bool IsInAFight(const War& war, const Squad& squad) {
    constexpr float kBeside = 25.0f;  // metres
    const MpPoint at = war.troops.PlaceOf(squad);
    return std::ranges::any_of(war.troops.living, [&](int number) {
        const Squad& other = war.troops.squads[number];
        const bool besieges =
            other.siege != Ground::kNobody && war.villages.houses[other.siege].Stands();
        return other.lord == squad.lord && (besieges || other.foughtSeconds < kJustNow) &&
               Distance(war.troops.PlaceOf(other), at) < kBeside;
    });
}

struct NearestHouse {
    int village = Squad::kNobody;
    float away = 1e9f;  ///< metres
};

/// The nearest of the enemy's houses, or of those in one of his villages.
NearestHouse HouseNear(const War& war, int team, MpPoint place, int village = Squad::kNobody) {
    NearestHouse nearest;
    for (const House& house : war.villages.houses) {
        const bool isMeant = house.team != team && house.Stands() && !house.IsWall() &&
                             (village == Squad::kNobody || house.village == village);
        const float away = Distance(house.footprint.NearestTo(place), place);
        if (isMeant && away < nearest.away) {
            nearest = {.village = house.village, .away = away};
        }
    }
    return nearest;
}

constexpr float kBefore = 30.0f;  ///< metres from the houses: from there, squads attack them

/// Whether a squad was sent away from a village, and not only to its edge.
bool HasLeftTheVillage(const War& war, const Squad& squad) {
    constexpr float kItsEdge = 45.0f;  // metres from the houses
    const NearestHouse left = HouseNear(war, squad.team, squad.stay->from);
    return left.away < kBefore &&
           HouseNear(war, squad.team, squad.post, left.village).away > kItsEdge;
}

/// Whether an order to stay somewhere only corrects the last one, and leads away from the same
/// place.
bool CorrectsTheLast(const War& war, const Squad& squad) {
    constexpr double kAtOnce = 3.0;  // seconds
    if (!squad.stay || squad.siege != Ground::kNobody) {
        return false;
    }
    const bool wasCalledBack = squad.stay->back.value_or(0.0f) > 0;
    return war.seconds < squad.stay->at + kAtOnce ||
           ((wasCalledBack || !IsInAFight(war, squad)) && !HasLeftTheVillage(war, squad));
}

Squad::Stay StayAt(const War& war, const Squad& squad, MpPoint to) {
    constexpr float kBeside = 50.0f;  // metres; whoever goes farther may mean the next village
    const MpPoint place = IsInAFight(war, squad) ? war.troops.PlaceOf(squad) : squad.post;
    Squad::Stay stay{.at = war.seconds,
                     .from = CorrectsTheLast(war, squad) ? squad.stay->from : place};
    const NearestHouse left = HouseNear(war, squad.team, stay.from);
    const NearestHouse next = HouseNear(war, squad.team, to);
    if (left.away < kBefore &&
        (next.village == left.village || Distance(stay.from, to) < kBeside)) {
        stay.back = next.away - left.away;
    }
    return stay;
}

/// For a squad, none of whose horses is to stand in a wall.
bool HasRoom(const War& war, MpPoint place, int team) {
    constexpr float kAround = 2.5f;  // metres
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

bool CanTrain(const War& war, int lord, int kind) {
    const Village& village = war.villages.all[HomeOf(war, lord)];
    return std::ranges::any_of(village.buildings, [&](int index) {
        const House& house = war.villages.houses[index];
        const std::span<const int> kinds = KvUnitsOf(house.kind);
        return house.Stands() && Includes(kinds, kind);
    });
}

bool Buy(War& war, int lord, int kind) {
    if (war.result || !InRange(kind, KV_UNITS) || !CanTrain(war, lord, kind)) {
        return false;
    }
    Lord& buyer = war.lords[lord];
    const int cost = KV_UNITS[kind].cost;
    const int men = KvPer(kind);
    const ArmySize army = ArmyOf(war, lord);
    if (buyer.gold < cost || army.squads >= war.rules.squads || army.men + men > buyer.cap) {
        return false;
    }
    const int level = buyer.levels[kind];
    const Levy levy{.kind = kind, .level = level, .men = men, .team = buyer.team, .lord = lord};
    const int squad = war.troops.Raise(levy, war.figures[kind].at(level), MusterPlace(war, lord));
    if (squad == 0) {
        return false;
    }
    FormUp(war, squad);
    buyer.gold -= cost;
    return true;
}

bool Order(War& war, int lord, int number, MpPoint to, bool holds) {
    if (war.result || !InRange(number, war.troops.squads) ||
        war.troops.squads[number].men.empty() || war.troops.squads[number].lord != lord) {
        return false;
    }
    Squad& squad = war.troops.squads[number];
    squad.stay = holds ? std::optional(StayAt(war, squad, to)) : std::nullopt;
    SendTo(war, number, {Clamp(to.x, 0, war.map.SizeX), Clamp(to.z, 0, war.map.SizeZ)});
    return true;
}

void LookForAWay(War& war, int number, MpPoint to, float near) {
    Squad& squad = war.troops.squads[number];
    squad.awaitsWay = true;
    war.ways.Ask({.walker = number,
                  .team = squad.team,
                  .from = war.troops.soldiers[squad.men.front()].at,
                  .to = to,
                  .near = near});
}

void SendTo(War& war, int number, MpPoint to) {
    constexpr float kTimeToBreakOff = 3.0f;
    Squad& squad = war.troops.squads[number];
    const bool goesOn = IsPassing(war, squad, to);
    squad.lastPost = goesOn ? squad.post : to;
    squad.post = to;
    squad.siege = Ground::kNobody;
    squad.helps = false;
    squad.isCalledOff = !goesOn && squad.foughtSeconds < kJustNow;
    if (!goesOn) {
        squad.foe = {};
        squad.heedlessSeconds = kTimeToBreakOff;
        for (const int slot : squad.men) {
            war.troops.soldiers[slot].target = {};
        }
    }
    LookForAWay(war, number, to);
}

}  // namespace Orvessa::Keepwright::Server::Kharu
