#include "server/battlefield/carts.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kTopLane = 0;
constexpr double kAlarmSeconds = 5.0;

}  // namespace

void BfCarts::Advance(Battleground& ground, Field& field, BfLedger& ledger, BfWaves& waves) {
    if (waitTicks_ < 0) {
        waitTicks_ = ToTicks(ground.rules.carts.firstSeconds);
    }
    if (--waitTicks_ == 0) {
        waitTicks_ = ToTicks(ground.rules.carts.everySeconds);
        Depart(ground);
    }
    Drive(ground, field, ledger, waves);
    for (const BfFall& fall : ground.falls) {
        if (fall.kind == BfCodes::BK_CART) {
            Plunder(ground, field, fall);
        }
    }
    Carry(ground, field, ledger);
}

std::vector<BfSack> BfCarts::Sacks() const {
    std::vector<BfSack> sacks;
    std::ranges::transform(sacks_, std::back_inserter(sacks), &Sack::told);
    return sacks;
}

void BfCarts::Depart(Battleground& ground) {
    for (const int team : {0, 1}) {
        const BfSoldier& cart =
            ground.Enlist(BfCodes::BK_CART, team, kTopLane, ground.map.carts.at(team).front());
        lastHealth_.at(team) = cart.health;
        ground.Announce(BfCodes::BE_CART, team, 0, 0, cart.place);
    }
}

void BfCarts::Drive(Battleground& ground, Field& field, BfLedger& ledger, BfWaves& waves) {
    constexpr float kThere = 0.5f;
    const BfCartRules& rules = ground.rules.carts;
    for (BfSoldier& cart : ground.soldiers) {
        if (cart.kind != BfCodes::BK_CART || !cart.Lives()) {
            continue;
        }
        const BfRoute& route = ground.map.carts.at(cart.team);
        ground.Walk(field, cart, route.at(cart.next), ground.rules.soldiers.cart.speed);
        int& alarm = alarmTicks_.at(cart.team);
        alarm = std::max(alarm - 1, 0);
        if (cart.health < std::exchange(lastHealth_.at(cart.team), cart.health) && alarm == 0) {
            alarm = ToTicks(kAlarmSeconds);
            ground.Announce(BfCodes::BE_CARTHIT, cart.team, 0, 0, cart.place);
        }
        if (Distance(cart.place, route.at(cart.next)) > kThere || ++cart.next < route.size()) {
            continue;
        }
        cart.health = 0;  // it has arrived, and is gone
        BfTeam& team = ground.teams.at(cart.team);
        team.points += rules.points;
        ++team.deliveries;
        ledger.GiveTeam(field, cart.team, rules.supplies);
        waves.AddElites(cart.team, rules.elites);
        ground.Announce(BfCodes::BE_CARTOK, cart.team, 0, 0, cart.place);
    }
}

void BfCarts::Plunder(Battleground& ground, Field& field, const BfFall& fall) {
    constexpr float kScatter = 1.6f;
    const BfCartRules& rules = ground.rules.carts;
    ground.teams.at(1 - fall.team).points += rules.lossPoints;
    ground.Announce(BfCodes::BE_CARTDOWN, fall.team, 0, 0, fall.place);
    for (int i = 0; i < rules.sacks; ++i) {
        const MpPoint place =
            fall.place + ZarnMpCore::DirectionOf(field.random.Range(0, 360)) * kScatter;
        const MpPoint free = field.Grid()->Hit(place, fall.team) ? fall.place : place;
        sacks_.push_back({.told = {.id = ++lastSack_,
                                   .x = ToBfUnits(free.x),
                                   .z = ToBfUnits(free.z),
                                   .team = static_cast<std::uint8_t>(fall.team)},
                          .ticks = ToTicks(rules.sackSeconds)});
    }
}

void BfCarts::Carry(Battleground& ground, Field& field, BfLedger& ledger) {
    std::erase_if(sacks_, [&](Sack& sack) {
        if (sack.told.carrier == BfSack::kNobody) {
            LetPickUp(ground, field, sack);
            return --sack.ticks <= 0;
        }
        RoomHero* carrier = field.Find(sack.told.carrier);
        if (carrier == nullptr || carrier->IsDown()) {
            sack.told.carrier = BfSack::kNobody;
            return false;
        }
        sack.told.x = ToBfUnits(carrier->mover.x);
        sack.told.z = ToBfUnits(carrier->mover.z);
        return Deliver(ground, ledger, sack, *carrier);
    });
}

void BfCarts::LetPickUp(Battleground& ground, Field& field, Sack& sack) {
    const MpPoint place = {FromBfUnits(sack.told.x), FromBfUnits(sack.told.z)};
    for (RoomHero& hero : field.heroes) {
        if (!hero.IsDown() && !hero.mover.carry &&
            Distance(hero.Place(), place) <= ZarnMpCore::PICK_R) {
            hero.mover.carry = true;
            sack.told.carrier = hero.ent;
            ground.Announce(BfCodes::BE_SACKPICK, hero.ent, 0, 0, place);
            return;
        }
    }
}

bool BfCarts::Deliver(Battleground& ground, BfLedger& ledger, const Sack& sack, RoomHero& carrier) {
    const BfCamp& camp = ground.map.camps.at(carrier.Team());
    const float way =
        std::min(Distance(carrier.Place(), camp.depot), Distance(carrier.Place(), camp.store));
    if (way > ZarnMpCore::EXTRACT_R) {
        return false;
    }
    const BfCartRules& rules = ground.rules.carts;
    carrier.mover.carry = false;
    BfTeam& team = ground.teams.at(carrier.Team());
    team.points += rules.sackPoints;
    ++team.deliveries;
    BfRecord& record = ledger.Of(carrier.ent);
    record.supplies += rules.sackSupplies;
    record.glory += ground.rules.glory.sack;
    ground.Announce(BfCodes::BE_SACKOK, sack.told.carrier, 0, rules.sackSupplies, carrier.Place());
    return true;
}

}  // namespace Orvessa::Keepwright::Server
