// What each hero has done and owns in this match, and what it buys at its own spawn and drinks.
#pragma once

#include "server/battlefield/battleground.hpp"

namespace Orvessa::Keepwright::Server {

struct BfRecord {
    int supplies = 0;
    int mana = 0;         ///< potions
    int manaCdTicks = 0;  ///< until the next can be drunk
    int kills = 0;
    int deaths = 0;
    int assists = 0;
    int glory = 0;
    int streak = 0;            ///< kills since it last fell
    std::map<int, int> blows;  ///< the tick of the last one from each other hero
};

class BfLedger {
public:
    explicit BfLedger(int startingSupplies) : startingSupplies_(startingSupplies) {}

    /// A newcomer gets what everybody began with.
    BfRecord& Of(int ent) {
        return records_.try_emplace(ent, BfRecord{.supplies = startingSupplies_}).first->second;
    }

    /// Reads what has happened in this tick.
    void Advance(Battleground& ground, Field& field);
    /// Gives every hero of a team so many supplies.
    void GiveTeam(const Field& field, int team, int supplies);

    /// Best first.
    std::vector<BfGloryRow> Board(const Battleground& ground, const Field& field);

private:
    void CountDeath(Battleground& ground, Field& field, const RoomEvent& death);
    void CountKill(Battleground& ground, int killer, int victim);
    void CountFall(const Battleground& ground, const Field& field, const BfFall& fall);

    const int startingSupplies_;
    std::map<int, BfRecord> records_;
    bool hasFirstBlood_ = false;
};

// ---- What a hero buys at its own spawn, and drinks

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
