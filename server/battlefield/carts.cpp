#include "server/battlefield/carts.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kTopLane = 0;

/// True when it has come to the end of its route.
bool Drive(const Battleground& ground, const Field& field, BfSoldier& cart) {
    constexpr float kThere = 0.5f;
    const BfRoute& route = ground.map.bfCart.at(cart.team);
    const MpPoint next = route.at(cart.next);
    ground.Walk(field, cart, next, ground.rules.soldiers.cart.speed);
    if (Distance(cart.place, next) <= kThere) {
        ++cart.next;
    }
    return cart.next == route.size();
}

}  // namespace

void BfCarts::Advance(Battleground& ground, Field& field, BfLedger& ledger, BfWaves& waves) {
    if (waitTicks_ < 0) {
        waitTicks_ = ToTicks(ground.rules.carts.firstSeconds);
    }
    if (--waitTicks_ == 0) {
        waitTicks_ = ToTicks(ground.rules.carts.everySeconds);
        Depart(ground);
    }
    for (BfSoldier& cart : ground.soldiers) {
        if (cart.kind == BfCodes::BK_CART && cart.Lives()) {
            SoundAlarm(ground, cart);
            if (Drive(ground, field, cart)) {
                Arrive(ground, field, cart, ledger, waves);
                cart.health = 0;
            }
        }
    }
    for (const BfFall& fall : ground.falls) {
        if (fall.kind == BfCodes::BK_CART) {
            ground.teams.at(1 - fall.team).points += ground.rules.carts.lossPoints;
            ground.Announce(BfCodes::BE_CARTDOWN, fall.team, 0, 0, fall.place);
            sacks_.Scatter(ground, field, fall.place, fall.team);
        }
    }
    sacks_.Advance(ground, field, ledger);
}

void BfCarts::Depart(Battleground& ground) {
    for (const int team : {0, 1}) {
        const BfSoldier& cart =
            ground.Enlist(BfCodes::BK_CART, team, kTopLane, ground.map.bfCart.at(team).front());
        lastHealth_.at(team) = cart.health;
        ground.Announce(BfCodes::BE_CART, team, 0, 0, cart.place);
    }
}

void BfCarts::SoundAlarm(Battleground& ground, const BfSoldier& cart) {
    constexpr double kGapSeconds = 5.0;
    int& ticks = alarmTicks_.at(cart.team);
    ticks = std::max(ticks - 1, 0);
    const int before = std::exchange(lastHealth_.at(cart.team), cart.health);
    if (cart.health < before && ticks == 0) {
        ticks = ToTicks(kGapSeconds);
        ground.Announce(BfCodes::BE_CARTHIT, cart.team, 0, 0, cart.place);
    }
}

void BfCarts::Arrive(Battleground& ground, const Field& field, const BfSoldier& cart,
                     BfLedger& ledger, BfWaves& waves) {
    const BfCartRules& rules = ground.rules.carts;
    BfTeam& team = ground.teams.at(cart.team);
    team.points += rules.points;
    ++team.deliveries;
    ledger.GiveTeam(field, cart.team, rules.supplies);
    waves.AddElites(cart.team, rules.elites);
    ground.Announce(BfCodes::BE_CARTOK, cart.team, 0, 0, cart.place);
}

}  // namespace Orvessa::Keepwright::Server
