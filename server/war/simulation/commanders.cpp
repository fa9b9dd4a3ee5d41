#include "server/war/simulation/commanders.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "server/war/simulation/orders.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

/// The kinds of a mixed army. Each lord wants some that follow each other, beginning elsewhere.
constexpr std::array kMixedArmy = {2, 1, 0, 10, 3, 5, 4, 8, 9, 1, 2, 12, 7, 0, 6, 11, 1, 13, 3, 5};

constexpr double kUnderAttackSeconds = 12.0;

/// The squads of a lord, and where they are on the whole.
struct Host {
    std::vector<int> squads;
    MpPoint at;
};

Host HostOf(const War& war, int lord) {
    Host host{.at = war.villages.all[lord].gate};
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

/// New squads wait at home until they are enough to follow the others.
Host WithoutRecruits(const War& war, int lord, Host host) {
    constexpr float kAtHome = 15.0f;
    const MpPoint home = war.villages.all[lord].gate;
    const auto recruits = std::ranges::partition(host.squads, [&](int squad) {
        return Distance(war.troops.PlaceOf(war.troops.squads[squad]), home) > kAtHome;
    });
    if (std::ssize(recruits) < war.rules.bots.squadsToMarch / 2) {
        host.squads.erase(recruits.begin(), recruits.end());
    }
    return host;
}

/// Squads that are there, or on their way, are left in peace.
void SendAll(War& war, int lord, const Host& host, MpPoint to) {
    constexpr float kSamePlace = 10.0f;
    for (const int squad : host.squads) {
        if (Distance(war.troops.squads[squad].post, to) > kSamePlace) {
            Order(war, lord, squad, to);
        }
    }
}

/// Replaces the first squad that the army lacks. What no building trains, it does without.
void BuyTroops(War& war, int lord) {
    constexpr int kApart = 3;
    std::array<int, kKinds> owned{};
    for (const int number : war.troops.living) {
        if (war.troops.squads[number].lord == lord) {
            ++owned[war.troops.squads[number].kind];
        }
    }
    for (int i = 0; i < war.rules.bots.squads; ++i) {
        const int kind = kMixedArmy[(kApart * (lord % war.rules.teamSize) + i) % Count(kMixedArmy)];
        if (--owned[kind] < 0 && CanTrain(war, lord, kind)) {
            Buy(war, lord, kind);
            return;
        }
    }
}

bool IsUnderAttack(const War& war, const Village& village) {
    return !village.fallen && war.seconds < village.attackedAt + kUnderAttackSeconds;
}

bool IsOnItsOwnSide(const War& war, int lord, MpPoint at) {
    const float middle = war.map.SizeX / 2;
    return (at.x < middle) == (war.villages.all[lord].centre.x < middle);
}

/// The own village or a neighbour's, unless the army is beyond the river. It is chosen as seen from
/// home: an army that always turned to the nearest would wander between two.
std::optional<MpPoint> VillageToDefend(const War& war, int lord, const Host& host) {
    std::optional<MpPoint> nearest;
    if (!IsOnItsOwnSide(war, lord, host.at)) {
        return nearest;
    }
    auto farthest = static_cast<float>(war.rules.bots.defendWithin);
    for (const Village& village : war.villages.all) {
        const float distance = Distance(village.centre, war.villages.all[lord].centre);
        if (village.team == war.lords[lord].team && IsUnderAttack(war, village) &&
            distance < farthest) {
            nearest = village.centre;
            farthest = distance;
        }
    }
    return nearest;
}

/// A cart of either side: one is worth an escort, the other an ambush.
std::optional<MpPoint> CartNear(const War& war, MpPoint at) {
    for (const Cart& cart : war.carts) {
        if (cart.squad != 0) {
            const MpPoint place = war.troops.PlaceOf(war.troops.squads[cart.squad]);
            if (Distance(place, at) < war.rules.bots.robWithin) {
                return place;
            }
        }
    }
    return std::nullopt;
}

/// The nearest village that stands. Each lord sees the distances a little differently, so that a
/// side does not march in one column.
int VillageToAttack(const War& war, int lord, MpPoint from) {
    constexpr float kOwnMind = 45.0f;  // metres
    int best = -1;
    float nearest = 1e9f;
    for (int number = 0; number < Count(war.villages.all); ++number) {
        const Village& village = war.villages.all[number];
        const int whim = (lord % war.rules.teamSize * 7 + number % war.rules.teamSize * 3) % 10;
        const float distance =
            Distance(village.centre, from) + kOwnMind * static_cast<float>(whim) / 10;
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
        // It has won, and goes home to fill its ranks.
        plan = {.thinkAt = plan.thinkAt};
        SendAll(war, lord, host, war.villages.all[lord].gate);
        return;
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
    SendAll(war, lord, WithoutRecruits(war, lord, host),
            plan.crossing.value_or(war.villages.all[plan.village].centre));
}

/// Neighbours take turns at home, so that a side never has all its armies away.
bool IsOnGuard(const War& war, int lord) {
    const int turn = ToInt(war.seconds / war.rules.bots.guardSeconds);
    return (lord % war.rules.teamSize + turn) % 2 == 0;
}

void Command(War& war, int lord) {
    constexpr int kTooFew = 2;
    constexpr float kAtHome = 40.0f;
    BuyTroops(war, lord);
    const Host host = HostOf(war, lord);
    BotPlan& plan = war.lords[lord].plan;
    const bool isHome = Distance(host.at, war.villages.all[lord].gate) < kAtHome;
    if (isHome && Count(host.squads) >= war.rules.bots.squadsToMarch) {
        plan.marches = plan.marches || !IsOnGuard(war, lord);
    } else if (Count(host.squads) <= kTooFew) {
        plan = {.thinkAt = plan.thinkAt};
    }
    if (const auto village = VillageToDefend(war, lord, host)) {
        SendAll(war, lord, host, *village);
    } else if (const auto cart = CartNear(war, host.at)) {
        SendAll(war, lord, host, *cart);
    } else if (plan.marches) {
        Attack(war, lord, host);
    }
}

}  // namespace

void CommandForBots(War& war) {
    for (int lord = 0; lord < Count(war.lords); ++lord) {
        BotPlan& plan = war.lords[lord].plan;
        if (war.lords[lord].isBot && war.seconds >= plan.thinkAt) {
            plan.thinkAt = war.seconds + war.rules.bots.thinkSeconds * war.random.Range(0.8f, 1.2f);
            Command(war, lord);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
