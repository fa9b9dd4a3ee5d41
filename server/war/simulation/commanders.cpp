// How the computer commands the army of a lord without a person. It buys and orders as people do.
#include <algorithm>

#include "core/numbers.hpp"
#include "server/war/simulation/steps.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

/// The kinds of a mixed army. Each lord wants some that follow each other, beginning elsewhere.
constexpr std::array kMixedArmy = {2, 1, 0, 10, 3, 5, 4, 8, 9, 1, 2, 12, 7, 0, 6, 11, 1, 13, 3, 5};

constexpr double kUnderAttackSeconds = 12.0;
constexpr float kAtHome = 40.0f;  ///< metres from the gate

MpPoint HomeGate(const War& war, int lord) {
    return war.villages.all[HomeOf(war, lord)].gate;
}

/// The squads of a lord, and where they are on the whole.
struct Host {
    std::vector<int> squads;
    MpPoint at;
};

Host HostOf(const War& war, int lord) {
    Host host{.at = HomeGate(war, lord)};
    MpPoint sum;
    for (const int number : war.troops.living) {
        if (war.troops.squads[number].lord == lord) {
            host.squads.push_back(number);
            sum = sum + war.troops.PlaceOf(war.troops.squads[number]);
        }
    }
    if (!host.squads.empty()) {
        host.at = sum / static_cast<float>(host.squads.size());
    }
    return host;
}

/// While an army is away, new squads wait at home until they are one of their own.
Host WithoutRecruits(const War& war, int lord, Host host) {
    const MpPoint home = HomeGate(war, lord);
    const auto recruits = std::ranges::partition(host.squads, [&](int squad) {
        return Distance(war.troops.PlaceOf(war.troops.squads[squad]), home) > kAtHome;
    });
    const bool isAnyAway = recruits.begin() != host.squads.begin();
    if (isAnyAway && std::ssize(recruits) < war.rules.bots.squadsToMarch) {
        host.squads.erase(recruits.begin(), recruits.end());
    }
    return host;
}

/// Squads that fight, are there or on their way, are left in peace.
void SendAll(War& war, int lord, const Host& host, MpPoint to) {
    constexpr float kSamePlace = 10.0f;
    constexpr float kJustNow = 2.0f;  // seconds
    for (const int number : host.squads) {
        const Squad& squad = war.troops.squads[number];
        if (squad.foughtSeconds > kJustNow && Distance(squad.post, to) > kSamePlace) {
            Order(war, lord, number, to);
        }
    }
}

/// Buys the first squad that the army lacks, or saves up for it. What no building trains is
/// replaced by something else. False when the army cannot grow.
bool BuyTroops(War& war, int lord) {
    constexpr int kApart = 3;
    std::array<int, kKinds> owned{};
    const ArmySize army = ArmyOf(war, lord);
    for (const int number : war.troops.living) {
        if (war.troops.squads[number].lord == lord) {
            ++owned[war.troops.squads[number].kind];
        }
    }
    if (army.squads >= war.rules.bots.squads) {
        return false;
    }
    for (int i = 0; i < Count(kMixedArmy); ++i) {
        const int kind = kMixedArmy[(kApart * (lord % war.rules.teamSize) + i) % Count(kMixedArmy)];
        if (--owned[kind] < 0 && army.men + KvPer(kind) <= war.lords[lord].cap &&
            CanTrain(war, lord, kind)) {
            Buy(war, lord, kind);
            return true;
        }
    }
    return false;
}

bool IsUnderAttack(const War& war, const Village& village) {
    return !village.fallen && war.seconds < village.attackedAt + kUnderAttackSeconds;
}

bool IsOnItsOwnSide(const War& war, int lord, MpPoint at) {
    const float middle = war.map.SizeX / 2;
    return (at.x < middle) == (war.villages.all[lord].centre.x < middle);
}

/// The own village or that of a person nearby, unless the army is beyond the river. It is chosen as
/// seen from home: an army that always turned to the nearest would wander between two.
std::optional<MpPoint> VillageToDefend(const War& war, int lord, const Host& host) {
    std::optional<MpPoint> nearest;
    if (!IsOnItsOwnSide(war, lord, host.at)) {
        return nearest;
    }
    float least = 1e9f;
    for (int number = 0; number < Count(war.villages.all); ++number) {
        const Village& village = war.villages.all[number];
        const BotRules& bots = war.rules.bots;
        const bool isPersons = !war.lords[number].isBot || IsAwaited(war, number);
        const double within = isPersons ? bots.helpWithin : bots.defendWithin;
        const float distance = Distance(village.centre, war.villages.all[lord].centre);
        if (village.team == war.lords[lord].team && IsUnderAttack(war, village) &&
            distance < within && distance < least) {
            nearest = village.centre;
            least = distance;
        }
    }
    return nearest;
}

/// A cart of either side: the enemy's is worth an ambush, and the own an escort by whoever has
/// nothing else to do.
std::optional<MpPoint> CartNear(const War& war, int lord, MpPoint at) {
    for (int team = 0; team < Count(war.carts); ++team) {
        const Cart& cart = war.carts[team];
        const bool mayLeave = team == war.lords[lord].team && war.lords[lord].plan.marches;
        if (cart.squad != 0 && !mayLeave) {
            const MpPoint place = war.troops.PlaceOf(war.troops.squads[cart.squad]);
            if (Distance(place, at) < war.rules.bots.robWithin) {
                return place;
            }
        }
    }
    return std::nullopt;
}

/// How many others of the side march on a village.
int AlliesOnTheWay(const War& war, int lord, int village) {
    return static_cast<int>(std::ranges::count_if(war.lords, [&](const Lord& other) {
        return &other != &war.lords[lord] && other.isBot && other.team == war.lords[lord].team &&
               other.plan.village == village;
    }));
}

/// The nearest village that stands. Each lord sees the distances a little differently, and one on
/// which others march seems farther, so that a side does not march in one column.
int VillageToAttack(const War& war, int lord, MpPoint from) {
    constexpr float kOwnMind = 45.0f;  // metres
    constexpr float kForEachAlly = 30.0f;
    int best = -1;
    float nearest = 1e9f;
    for (int number = 0; number < Count(war.villages.all); ++number) {
        const Village& village = war.villages.all[number];
        const int whim = (lord % war.rules.teamSize * 7 + number % war.rules.teamSize * 3) % 10;
        const float distance = Distance(village.centre, from) +
                               kOwnMind * static_cast<float>(whim) / 10 +
                               kForEachAlly * static_cast<float>(AlliesOnTheWay(war, lord, number));
        if (village.team != war.lords[lord].team && !village.fallen && distance < nearest) {
            best = number;
            nearest = distance;
        }
    }
    return best;
}

/// Where an army gathers before it crosses the river: at the ford with the shortest way. The river
/// does not run in the middle, but both sides have as far to go.
std::optional<MpPoint> CrossingToward(const War& war, MpPoint from, MpPoint to) {
    constexpr float kFromTheMiddle = 28.0f;
    const float middle = war.map.SizeX / 2;
    if ((from.x < middle) == (to.x < middle)) {
        return std::nullopt;
    }
    const MpPoint ford = *std::ranges::min_element(war.map.Fords, {}, [&](MpPoint place) {
        return Distance(from, place) + Distance(place, to);
    });
    return MpPoint{from.x < middle ? middle - kFromTheMiddle : middle + kFromTheMiddle, ford.z};
}

bool HasGathered(const Host& host, const War& war, MpPoint at) {
    constexpr float kNear = 18.0f;
    constexpr int kOutOfTen = 7;
    const auto there = std::ranges::count_if(host.squads, [&](int squad) {
        return Distance(war.troops.PlaceOf(war.troops.squads[squad]), at) < kNear;
    });
    return 10 * there >= kOutOfTen * std::ssize(host.squads);
}

void Attack(War& war, int lord, const Host& host) {
    BotPlan& plan = war.lords[lord].plan;
    if (plan.village >= 0 && war.villages.all[plan.village].fallen) {
        // Whoever has kept his strength goes on to the next, and others home to fill their ranks.
        const bool isStrong = Count(host.squads) >= war.rules.bots.squadsToMarch;
        plan = {.thinkAt = plan.thinkAt, .marches = isStrong};
        if (!isStrong) {
            SendAll(war, lord, host, HomeGate(war, lord));
            return;
        }
    }
    if (plan.village < 0) {
        plan.village = VillageToAttack(war, lord, host.at);
        if (plan.village < 0) {
            return;
        }
        plan.crossing = CrossingToward(war, host.at, war.villages.all[plan.village].centre);
    }
    if (plan.crossing && HasGathered(host, war, *plan.crossing)) {
        plan.crossing.reset();
    }
    SendAll(war, lord, host, plan.crossing.value_or(war.villages.all[plan.village].centre));
}

/// Neighbours take turns at home, so that a side never has all its armies away: one of three stays.
bool IsOnGuard(const War& war, int lord) {
    const int turn = ToInt(war.seconds / war.rules.bots.guardSeconds);
    return (lord % war.rules.teamSize + turn) % 3 == 0;
}

/// An army sets out when it is as strong as it gets, from wherever it is, and goes on until hardly
/// anybody is left.
bool ShouldMarch(const War& war, int lord, const Host& host, bool canGrow) {
    constexpr int kTooFew = 2;
    const int squads = Count(host.squads);
    if (war.lords[lord].plan.marches) {
        return Count(WithoutRecruits(war, lord, host).squads) > kTooFew;
    }
    return squads > 0 && (!canGrow || squads >= war.rules.bots.squadsToMarch) &&
           !IsOnGuard(war, lord);
}

void Command(War& war, int lord) {
    // Squads that come one by one into a siege fall one by one. The gold is for afterwards.
    const bool isBesieged = IsUnderAttack(war, war.villages.all[HomeOf(war, lord)]);
    const bool canGrow = isBesieged || BuyTroops(war, lord);
    const Host host = HostOf(war, lord);
    BotPlan& plan = war.lords[lord].plan;
    if (ShouldMarch(war, lord, host, canGrow)) {
        plan.marches = true;
    } else {
        plan = {.thinkAt = plan.thinkAt};
    }
    if (const auto village = VillageToDefend(war, lord, host)) {
        SendAll(war, lord, host, *village);
    } else if (const auto cart = CartNear(war, lord, host.at)) {
        SendAll(war, lord, host, *cart);
    } else if (plan.marches) {
        Attack(war, lord, WithoutRecruits(war, lord, host));
    } else if (Distance(host.at, HomeGate(war, lord)) > kAtHome) {
        SendAll(war, lord, host, HomeGate(war, lord));
    }
}

}  // namespace

void CommandForBots(War& war) {
    for (int lord = 0; lord < Count(war.lords); ++lord) {
        BotPlan& plan = war.lords[lord].plan;
        if (war.lords[lord].isBot && !IsAwaited(war, lord) && war.seconds >= plan.thinkAt) {
            plan.thinkAt = war.seconds + war.rules.bots.thinkSeconds * war.random.Range(0.8f, 1.2f);
            Command(war, lord);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
