// The sacks that a destroyed supply cart leaves. Either side can carry them home.
#pragma once

#include "server/battlefield/battleground.hpp"
#include "server/battlefield/ledger.hpp"

namespace Orvessa::Keepwright::Server {

class BfSacks {
public:
    /// Around a cart of that team.
    void Scatter(const Battleground& ground, Field& field, MpPoint wreck, int team);
    void Advance(Battleground& ground, Field& field, BfLedger& ledger);

    /// Those that lie or are carried.
    std::vector<BfSack> All() const;

private:
    struct Sack {
        BfSack told;    ///< what the snapshots tell of it
        int ticks = 0;  ///< for which it still lies
    };

    /// True when it is gone.
    static bool Follow(Battleground& ground, Field& field, BfLedger& ledger, Sack& sack);
    static void LetPickUp(Battleground& ground, Field& field, BfSack& sack);
    static void Deliver(Battleground& ground, BfLedger& ledger, RoomHero& carrier);

    std::vector<Sack> sacks_;
    std::int16_t lastId_ = 0;
};

}  // namespace Orvessa::Keepwright::Server
