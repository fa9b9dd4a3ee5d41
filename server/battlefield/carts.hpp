// The supply carts on the top lane.
#pragma once

#include "server/battlefield/sacks.hpp"
#include "server/battlefield/soldiers.hpp"

namespace Orvessa::Keepwright::Server {

class BfCarts {
public:
    void Advance(Battleground& ground, Field& field, BfLedger& ledger, BfWaves& waves);

    std::vector<BfSack> Sacks() const { return sacks_.All(); }

private:
    void Depart(Battleground& ground);
    void SoundAlarm(Battleground& ground, const BfSoldier& cart);
    static void Arrive(Battleground& ground, const Field& field, const BfSoldier& cart,
                       BfLedger& ledger, BfWaves& waves);

    int waitTicks_ = -1;  ///< until the next carts leave; below 0 before the first
    // Of each team.
    std::array<int, 2> alarmTicks_{};  ///< until it hears again that its cart is attacked
    std::array<int, 2> lastHealth_{};  ///< its cart's
    BfSacks sacks_;
};

}  // namespace Orvessa::Keepwright::Server
