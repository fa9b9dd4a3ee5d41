// The supply carts on the top lane, and the sacks that a destroyed one leaves.
#pragma once

#include "server/battlefield/battleground.hpp"
#include "server/battlefield/ledger.hpp"
#include "server/battlefield/soldiers.hpp"

namespace Orvessa::Keepwright::Server {

class BfCarts {
public:
    void Advance(Battleground& ground, Field& field, BfLedger& ledger, BfWaves& waves);

    /// Those that lie or are carried.
    std::vector<BfSack> Sacks() const;

private:
    struct Sack {
        BfSack told;    ///< what the snapshots tell of it
        int ticks = 0;  ///< for which it still lies
    };

    void Depart(Battleground& ground);
    void Drive(Battleground& ground, Field& field, BfLedger& ledger, BfWaves& waves);
    void Plunder(Battleground& ground, Field& field, const BfFall& fall);

    void Carry(Battleground& ground, Field& field, BfLedger& ledger);
    static void LetPickUp(Battleground& ground, Field& field, Sack& sack);
    /// True when it is there.
    static bool Deliver(Battleground& ground, BfLedger& ledger, const Sack& sack,
                        RoomHero& carrier);

    int waitTicks_ = -1;               ///< until the next carts leave; below 0 before the first
    std::array<int, 2> alarmTicks_{};  ///< until a team hears again that its cart is attacked
    std::array<int, 2> lastHealth_{};
    std::vector<Sack> sacks_;
    std::int16_t lastSack_ = 0;
};

}  // namespace Orvessa::Keepwright::Server
