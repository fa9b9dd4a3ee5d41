// What a hero buys at its own spawn, and drinks.
#pragma once

#include "server/battlefield/battleground.hpp"
#include "server/battlefield/ledger.hpp"

namespace Orvessa::Keepwright::Server {

bool IsAtShop(const Battleground& ground, const RoomHero& hero);

/// `item` is a `BfCodes::Item`; anything else is ignored.
void Buy(Battleground& ground, RoomHero& buyer, BfRecord& record, int item);

/// Halves the cooldowns that run.
void DrinkMana(Battleground& ground, RoomHero& drinker, BfRecord& record);

/// Heals those whose controls have emptied a potion since the last tick.
class BfPotions {
public:
    void Advance(Battleground& ground, Field& field);

private:
    std::map<int, int> cooldowns_;  ///< of each hero, when last seen
};

}  // namespace Orvessa::Keepwright::Server
