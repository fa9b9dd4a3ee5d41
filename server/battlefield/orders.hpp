// What a bot's hero should do next to win the match.
#pragma once

#include "server/battlefield/carts.hpp"
#include "server/battlefield/generals.hpp"

namespace Orvessa::Keepwright::Server {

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
