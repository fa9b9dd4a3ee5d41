// Things made one after another: a player's troops, or spells.
#pragma once

#include <vector>

#include "server/frame/realm.hpp"
#include "server/town/goods.hpp"

namespace Orvessa::Keepwright::Server {

/// Keeps its items when they are done. Each has its end from the start, so nothing has to tick.
class Queue {
public:
    enum class Of { Troops, Spells };

    struct Item {
        std::int64_t id = 0;
        int kind = 0;
        int seconds = 0;
        double secondsDone = 0.0;
        bool done = false;
    };

    static void AddSchema(Realm& realm);

    Queue(Realm& realm, AccountId account, Of what)
        : realm_(realm), account_(account), what_(what) {}

    /// In the order of adding.
    std::vector<Item> Items() const;

    /// Its making starts when all before it are done.
    void Add(int kind, int seconds, const Goods& paid);
    /// An item that was never made here.
    void AddDone(int kind);

    /// Pays back an item that is not done, and moves those behind it up.
    bool Cancel(std::int64_t id);
    /// Ends the making of all. False when nothing was being made.
    bool FinishAll();
    /// Removes an item that is done.
    bool Take(std::int64_t id);

    /// The kinds of the items that were done since this was last asked.
    std::vector<int> NewlyDone();

private:
    Realm& realm_;
    AccountId account_;
    Of what_;
};

}  // namespace Orvessa::Keepwright::Server
