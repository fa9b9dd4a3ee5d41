// What a bot's hero should do next to win the match.
#pragma once

#include "server/battlefield/generals.hpp"
#include "server/battlefield/ledger.hpp"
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

/// The whole match, as its bots see it.
struct BfView {
    Battleground& ground;
    const BfGenerals& generals;
    const BfCarts& carts;
    BfLedger& ledger;
};

struct BfOrder {
    MpPoint place;
    float near = 0.5f;    ///< how close is close enough
    bool mayTurn = true;  ///< to a foe on the way
};

/// A potion would not be wasted.
bool IsHurt(const RoomHero& hero);

BfOrder OrderFor(const BfView& view, const Field& field, const RoomHero& hero);

}  // namespace Orvessa::Keepwright::Server
