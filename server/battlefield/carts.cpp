/*
 * Sends out each team's carts, drives them along their routes and handles the sacks that a wrecked
 * cart leaves. An arrival pays the cart's team, a wreck pays its foes and scatters sacks, and a
 * sack pays the team of the hero who brings it home. Carts move first, then this tick's falls are
 * read, and the sacks come last, so fresh ones can be picked up at once.
 */
#include "server/battlefield/carts.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Server {
namespace {

bool IsHome(const Battleground& ground, const RoomHero& carrier) {
    const BfCamp& camp = ground.map.camps.at(carrier.Team());
    const float way =
        std::min(Distance(carrier.Place(), camp.bfDepot), Distance(carrier.Place(), camp.bfKho));
    return way <= ZarnMpCore::EXTRACT_R;
}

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

std::vector<BfSack> BfSacks::All() const {
    std::vector<BfSack> sacks;
    std::ranges::transform(sacks_, std::back_inserter(sacks), &Sack::told);
    return sacks;
}

void BfSacks::Scatter(const Battleground& ground, Field& field, MpPoint wreck, int team) {
    constexpr float kFar = 1.6f;
    const BfCartRules& rules = ground.rules.carts;
    for (int i = 0; i < rules.sacks; ++i) {
        const MpPoint aside = wreck + ZarnMpCore::DirectionOf(field.random.Range(0, 360)) * kFar;
        // A sack that would land on a blocked cell stays at the wreck, where heroes can get to it.
        const MpPoint place = field.Grid()->Hit(aside, team) ? wreck : aside;
        sacks_.push_back({.told = {.id = ++lastId_,
                                   .x = ToBfUnits(place.x),
                                   .z = ToBfUnits(place.z),
                                   .team = static_cast<std::uint8_t>(team)},
                          .ticks = ToTicks(rules.sackSeconds)});
    }
}

void BfSacks::Advance(Battleground& ground, Field& field, BfLedger& ledger) {
    // Returning true removes the sack: it was delivered, or its time ran out. The time runs while
    // it lies on the ground, so one that is carried and dropped keeps what it had left.
    std::erase_if(sacks_, [&](Sack& sack) {
        if (sack.told.carrier != BfSack::kNobody) {
            return Follow(ground, field, ledger, sack);
        }
        if (--sack.ticks <= 0) {
            return true;
        }
        LetPickUp(ground, field, sack.told);
        return false;
    });
}

// Heroes of both teams may take it. The first in the list within reach gets it, not the nearest,
// and the carry flag set here keeps him from taking a second in the same tick.
void BfSacks::LetPickUp(Battleground& ground, Field& field, BfSack& sack) {
    const MpPoint place = {FromBfUnits(sack.x), FromBfUnits(sack.z)};
    for (RoomHero& hero : field.heroes) {
        if (!hero.IsDown() && !hero.mover.carry &&
            Distance(hero.Place(), place) <= ZarnMpCore::PICK_R) {
            hero.mover.carry = true;
            sack.carrier = hero.ent;
            ground.Announce(BfCodes::BE_SACKPICK, hero.ent, 0, 0, place);
            return;
        }
    }
}

bool BfSacks::Follow(Battleground& ground, Field& field, BfLedger& ledger, Sack& sack) {
    RoomHero* carrier = field.Find(sack.told.carrier);
    if (carrier == nullptr || carrier->IsDown()) {
        // The sack stays where it was last written, and can be picked up from the next tick on.
        sack.told.carrier = BfSack::kNobody;
        if (carrier != nullptr) {
            // Without this he could not pick up a sack again.
            carrier->mover.carry = false;
        }
        return false;
    }
    sack.told.x = ToBfUnits(carrier->mover.x);
    sack.told.z = ToBfUnits(carrier->mover.z);
    if (!IsHome(ground, *carrier)) {
        return false;
    }
    Deliver(ground, ledger, *carrier);
    return true;
}

// Points go to the carrier's team, whichever team lost the cart, and supplies and glory to the
// carrier alone.
void BfSacks::Deliver(Battleground& ground, BfLedger& ledger, RoomHero& carrier) {
    const BfCartRules& rules = ground.rules.carts;
    carrier.mover.carry = false;
    BfTeam& team = ground.teams.at(carrier.Team());
    team.points += rules.sackPoints;
    ++team.deliveries;
    BfRecord& record = ledger.Of(carrier.ent);
    record.supplies += rules.sackSupplies;
    record.glory += ground.rules.glory.sack;
    ground.Announce(BfCodes::BE_SACKOK, carrier.ent, 0, rules.sackPoints, carrier.Place());
}

void BfCarts::Advance(Battleground& ground, Field& field, BfLedger& ledger, BfWaves& waves) {
    constexpr std::array kLaterSeconds{3.0, 0.0};  // or of two calls at once only one can be read
    for (const int team : {0, 1}) {
        int& ticks = waitTicks_.at(team);
        // A negative wait means that the first departure has not been set yet. If it is due after
        // 60 seconds, team 0 leaves at 63 and team 1 at 60, and the equal intervals afterwards
        // keep them three seconds apart.
        if (ticks < 0) {
            ticks = ToTicks(ground.rules.carts.firstSeconds + kLaterSeconds.at(team));
        }
        if (--ticks == 0) {
            ticks = ToTicks(ground.rules.carts.everySeconds);
            Depart(ground, team);
        }
    }
    for (BfSoldier& cart : ground.soldiers) {
        if (cart.kind == BfCodes::BK_CART && cart.Lives()) {
            SoundAlarm(ground, cart);
            if (Drive(ground, field, cart)) {
                Arrive(ground, field, cart, ledger, waves);
                // Takes the arrived cart out of play. If it still lived, the next Drive would ask
                // for a point beyond the end of the route.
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

void BfCarts::Depart(Battleground& ground, int team) {
    constexpr int kTopLane = 0;
    const BfSoldier& cart =
        ground.Enlist(BfCodes::BK_CART, team, kTopLane, ground.map.bfCart.at(team).front());
    // Starts the comparison afresh. Against 40 left over from the last cart, a blow that takes the
    // new one from 100 to 60 would pass unnoticed.
    lastHealth_.at(team) = cart.health;
    ground.Announce(BfCodes::BE_CART, team, 0, 0, cart.place);
}

void BfCarts::SoundAlarm(Battleground& ground, const BfSoldier& cart) {
    constexpr double kGapSeconds = 5.0;
    int& ticks = alarmTicks_.at(cart.team);
    ticks = std::max(ticks - 1, 0);
    // The health is noted even while the alarm is silent, so a blow during the five seconds is not
    // reported late; it takes a new one after them.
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
    // Unlike a sack's, these supplies go to the team through the ledger and not to one hero.
    ledger.GiveTeam(field, cart.team, rules.supplies);
    waves.AddElites(cart.team, rules.elites);
    ground.Announce(BfCodes::BE_CARTOK, cart.team, 0, 0, cart.place);
}

}  // namespace Orvessa::Keepwright::Server
