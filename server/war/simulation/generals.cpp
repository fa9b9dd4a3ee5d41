// The lords' heroes among the troops. The room moves them and lets their blows land; here is whom
// they can strike, and where those go that the computer plays.
#include <algorithm>

#include "core/numbers.hpp"
#include "server/war/simulation/steps.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

// One limit serves both the search in `FoesNear` and the starting `distance` in `NearestFoe`. Both
// compare with a strict less-than, so a foe at exactly 10 m is out of sight.
constexpr float kSight = 10.0f;  ///< metres; farther than any blow reaches

/// The nearest of all that a general can strike, and other generals.
std::optional<MpPoint> NearestFoe(const War& war, int number) {
    const Lord& lord = war.lords[number];
    std::optional<MpPoint> nearest;
    float distance = kSight;
    const auto consider = [&](MpPoint at) {
        const float away = Distance(lord.general.at, at);
        if (away < distance) {
            distance = away;
            nearest = at;
        }
    };
    for (const Foe& foe : FoesNear(war, number)) {
        if (!HasGotAway(war, foe.target)) {
            consider(NearestPoint(war, foe.target, lord.general.at));
        }
    }
    // Generals are no `Foe` and do not come out of `FoesNear`, so they are weighed here.
    // `consider` wants a strictly smaller distance, so a general exactly as near as a soldier or
    // hall does not replace it.
    for (const Lord& other : war.lords) {
        if (other.team != lord.team && !other.general.isDown) {
            consider(other.general.at);
        }
    }
    return nearest;
}

/// Where its army is; home without one.
MpPoint ArmyPlace(const War& war, int lord) {
    // The first living squad of the lord stands for the whole army; squads that have spread out
    // are not averaged.
    for (const int number : war.troops.living) {
        if (war.troops.squads[number].lord == lord) {
            return war.troops.PlaceOf(war.troops.squads[number]);
        }
    }
    return war.villages.all[HomeOf(war, lord)].gate;
}

// Looks at most once in 2.5 seconds: a look at 10.0 sets `thinkAt` to 12.5, even if he is within 5
// m of his army and asks for nothing. The answer does not come back here. `TakeWays` puts it into
// `general.way` later, and until then the old way stays in force.
void LookForTheWay(War& war, int lord) {
    constexpr float kWithItsArmy = 5.0f;
    constexpr double kBetweenLooks = 2.5;
    General& general = war.lords[lord].general;
    if (war.seconds < general.thinkAt) {
        return;
    }
    general.thinkAt = war.seconds + kBetweenLooks;
    const MpPoint army = ArmyPlace(war, lord);
    if (Distance(army, general.at) > kWithItsArmy) {
        war.ways.Ask({.walker = GeneralOf(lord),
                      .team = war.lords[lord].team,
                      .from = general.at,
                      .to = army});
    }
}

// A foe in sight comes before the way: it becomes the goal, while `way` is left untouched for when
// the foe is gone. `foeWithin` is cleared first, so that no distance from an earlier tick outlives
// its foe.
void Lead(War& war, int lord) {
    constexpr float kReached = 1.5f;
    General& general = war.lords[lord].general;
    const std::optional<MpPoint> foe = NearestFoe(war, lord);
    general.foeWithin.reset();
    if (foe) {
        general.goal = *foe;
        general.foeWithin = Distance(general.at, *foe);
        return;
    }
    if (IsAwaited(war, lord)) {
        general.way.clear();  // he stays where his player has left him
    } else {
        LookForTheWay(war, lord);
    }
    // `TakeWays` stores the way reversed, so the next point is at the back and cheap to drop.
    // Several go at once when they all lie within reach. With none left his goal is his own place.
    while (!general.way.empty() && Distance(general.way.back(), general.at) < kReached) {
        general.way.pop_back();
    }
    general.goal = general.way.empty() ? general.at : general.way.back();
}

}  // namespace

std::vector<Foe> FoesNear(const War& war, int lord) {
    const MpPoint from = war.lords[lord].general.at;
    const int team = war.lords[lord].team;
    std::vector<Foe> foes;
    war.crowd.ForEachNear(from, kSight, [&](int slot) {
        const Soldier& soldier = war.troops.soldiers[slot];
        if (soldier.IsAlive() && soldier.team != team && Distance(from, soldier.at) < kSight) {
            foes.push_back({.code = BfCodes::CODE_NPC + soldier.id,
                            .target = SoldierAt(war, slot),
                            .at = soldier.at});
        }
    });
    for (int number = 0; number < Count(war.villages.all); ++number) {
        const Village& village = war.villages.all[number];
        if (village.team == team || village.fallen) {
            continue;
        }
        // The nearest point of the footprint decides, so a hall counts as soon as its edge is in
        // sight, whatever the distance to the `at` handed out with it.
        const House& hall = war.villages.houses[village.hall];
        if (Distance(from, hall.footprint.NearestTo(from)) < kSight) {
            foes.push_back({.code = HallCodeOf(war, number),
                            .target = {.what = Target::What::House, .index = village.hall},
                            .at = hall.At(),
                            .radius = hall.Radius()});
        }
    }
    return foes;
}

// The list is built anew for each blow. A code whose soldier has died or gone beyond 10 m, or
// whose village has fallen, is not found, and the blow does nothing. A damage of 40 with
// `ofGenerals` at 1.5 reaches `Hurt` as 60.
void StrikeAsGeneral(War& war, int lord, int code, int damage) {
    const std::vector<Foe> foes = FoesNear(war, lord);
    const auto foe = std::ranges::find(foes, code, &Foe::code);
    if (foe != foes.end()) {
        Hurt(war, foe->target,
             static_cast<float>(damage) * static_cast<float>(war.rules.strength.ofGenerals),
             {.team = war.lords[lord].team, .lord = lord, .ent = war.lords[lord].general.ent});
    }
}

void LeadGenerals(War& war) {
    for (int lord = 0; lord < Count(war.lords); ++lord) {
        const General& general = war.lords[lord].general;
        if (war.lords[lord].isBot && general.ent != 0 && !general.isDown) {
            Lead(war, lord);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
