// The supply cart of each side: it drives home from the river, and pays whoever gets it.
#include <algorithm>

#include "core/numbers.hpp"
#include "server/war/simulation/steps.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

void Announce(War& war, BfCodes::Event type, int team, int gold, MpPoint at) {
    war.news.push_back({.type = type, .a = team, .value = gold, .at = at});
}

void Pay(War& war, int team) {
    for (Lord& lord : war.lords) {
        if (lord.team == team) {
            lord.gold += war.rules.gold.perCart;
        }
    }
}

void Depart(War& war, int team) {
    const CartRules& rules = war.rules.cart;
    Cart& cart = war.carts[team];
    const Figures figures{.health = static_cast<float>(rules.health),
                          .speed = static_cast<float>(rules.speed)};
    cart.leavesAt += rules.everySeconds;
    cart.squad =
        war.troops.Raise({.kind = WarKind::kCart, .men = 1, .team = team}, figures, cart.start);
    if (cart.squad != 0) {
        LookForAWay(war, cart.squad, cart.depot);
        Announce(war, BfCodes::BE_CART, team, 0, cart.start);
    }
}

void Drive(War& war, int team) {
    constexpr float kArrived = 3.0f;
    constexpr double kAlarmSeconds = 6.0;
    constexpr float kJustNow = 0.1f;
    Cart& cart = war.carts[team];
    const Squad& squad = war.troops.squads[cart.squad];
    const int slot = squad.men.front();
    const Soldier& wagon = war.troops.soldiers[slot];
    if (wagon.health <= 0) {
        Pay(war, 1 - team);
        Announce(war, BfCodes::BE_CARTDOWN, team, war.rules.gold.perCart, wagon.at);
        cart.squad = 0;  // it is buried with the other fallen
    } else if (Distance(wagon.at, cart.depot) < kArrived) {
        Pay(war, team);
        Announce(war, BfCodes::BE_CARTOK, team, war.rules.gold.perCart, wagon.at);
        TakeOff(war, slot);
        cart.squad = 0;
    } else if (squad.hitSeconds < kJustNow && war.seconds >= cart.alarmAt) {
        cart.alarmAt = war.seconds + kAlarmSeconds;
        Announce(war, BfCodes::BE_CARTHIT, team, 0, wagon.at);
    }
}

/// The first dry place on the way from there to the side's own end of the land.
MpPoint DryPlaceFrom(const War& war, MpPoint place, int team) {
    constexpr float kDry = 0.3f;  // metres above the water
    const float home = team == 0 ? 0.0f : war.map.SizeX;
    const float step = team == 0 ? -1.0f : 1.0f;
    while (std::abs(place.x - home) > 1 &&
           war.map.HeightAt(place.x, place.z) < war.map.SeaLevel + kDry) {
        place.x += step;
    }
    return war.ground.CentreOf(war.ground.NearestOpen(place, team));
}

}  // namespace

void PlanCarts(War& war) {
    constexpr float kFromTheMiddle = 32.0f;
    constexpr double kApartSeconds = 3.0;  // or of two calls at once only one can be read
    // The ford in the middle of the land is the one that both sides reach alike.
    const MpPoint middle{war.map.SizeX / 2, war.map.SizeZ / 2};
    const MpPoint ford = *std::ranges::min_element(
        war.map.Fords, {}, [&](MpPoint place) { return Distance(place, middle); });
    for (int team = 0; team < Count(war.carts); ++team) {
        const float ownSide = team == 0 ? -1.0f : 1.0f;
        Cart& cart = war.carts[team];
        cart.leavesAt =
            war.rules.preparationSeconds + war.rules.cart.firstSeconds + kApartSeconds * team;
        cart.start = DryPlaceFrom(war, {middle.x + ownSide * kFromTheMiddle, ford.z}, team);
        float farthest = 0.0f;
        for (std::size_t lord = 0; lord < war.lords.size(); ++lord) {
            const MpPoint gate = war.villages.all[lord].gate;
            const float distance = std::abs(gate.x - middle.x);
            if (war.lords[lord].team == team && distance > farthest) {
                farthest = distance;
                cart.depot = gate;
            }
        }
    }
}

void DriveCarts(War& war) {
    for (int team = 0; team < Count(war.carts); ++team) {
        if (war.carts[team].squad != 0) {
            Drive(war, team);
        } else if (war.seconds >= war.carts[team].leavesAt) {
            Depart(war, team);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
