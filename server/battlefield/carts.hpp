// The supply carts, and the sacks that a destroyed one leaves. Either side can carry those home.
#pragma once

#include "server/battlefield/ledger.hpp"
#include "server/battlefield/soldiers.hpp"

namespace Orvessa::Keepwright::Server {

class BfSacks {
public:
    /// Around a cart of that team.
    void Scatter(const Battleground& ground, Field& field, MpPoint wreck, int team);
    void Advance(Battleground& ground, Field& field, BfLedger& ledger);

    /// The sacks that lie or are carried.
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

/// The supply carts on the top lane.
class BfCarts {
public:
    void Advance(Battleground& ground, Field& field, BfLedger& ledger, BfWaves& waves);

    std::vector<BfSack> Sacks() const { return sacks_.All(); }

private:
    void Depart(Battleground& ground, int team);
    void SoundAlarm(Battleground& ground, const BfSoldier& cart);
    static void Arrive(Battleground& ground, const Field& field, const BfSoldier& cart,
                       BfLedger& ledger, BfWaves& waves);

    // Of each team.
    std::array<int, 2> waitTicks_{-1, -1};  ///< until its next cart leaves; at first below 0
    std::array<int, 2> alarmTicks_{};       ///< until it hears again that its cart is attacked
    std::array<int, 2> lastHealth_{};       ///< its cart's
    BfSacks sacks_;
};

}  // namespace Orvessa::Keepwright::Server
