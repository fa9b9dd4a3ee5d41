// What the topics of one server share.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <typeindex>

#include "server/frame/database.hpp"
#include "server/frame/jobs.hpp"
#include "server/frame/listeners.hpp"
#include "server/frame/options.hpp"
#include "server/frame/peers.hpp"
#include "server/frame/router.hpp"
#include "server/frame/schema.hpp"
#include "server/frame/seeds.hpp"
#include "server/frame/server_clock.hpp"
#include "server/frame/tables.hpp"
#include "server/frame/ticker.hpp"

namespace Orvessa::Keepwright::Server {

/// Used from the server's one thread, so no rule needs a lock.
struct Realm {
    explicit Realm(const Options& given) : options(given) {}
    Realm(const Realm&) = delete;

    const Options options;
    Database db{options.database};
    Schema schema{db};
    ServerClock clock{db};
    Tables tables{options.tables};
    Peers peers{db};
    Router router;
    Seeds seeds{*this};
    Jobs jobs;
    Ticker ticker;

    /// A connection has ended, and is no longer among `peers`. Raised in a transaction of its own.
    /// Its account may have been deleted meanwhile.
    Listeners<Realm&, const Peer&> peerLeft;

    /// An account has signed out at a connection that goes on, perhaps for another account. Raised
    /// in the transaction of that request; the peer is as it was before.
    Listeners<Realm&, const Peer&> signedOut;

    void SetSignIn(int peerId, SignIn signIn) {
        const Peer* peer = peers.Find(peerId);
        const bool signsOut =
            peer != nullptr && peer->signIn.account != 0 && peer->signIn.account != signIn.account;
        // First, so that whatever the listeners do after the commit finds the account gone.
        peers.SetSignIn(peerId, signIn);
        if (signsOut) {
            signedOut.Raise(*this, *peer);
        }
    }

    /// One transaction, at one reading of the clock.
    void Transact(const std::function<void()>& work) {
        db.Transact([&] {
            clock.Tick();
            work();
        });
    }

    /// This server's one `T`, made on first use: a topic's listeners, or what it keeps in memory.
    /// A rollback does not undo changes to it.
    template <class T>
    T& State() {
        std::shared_ptr<void>& state = states_[typeid(T)];
        if (!state) {
            state = std::make_shared<T>();
        }
        return *static_cast<T*>(state.get());
    }

private:
    std::map<std::type_index, std::shared_ptr<void>> states_;
};

/// Gives a realm a topic's schema, handlers, listeners, jobs and seeds.
using Topic = std::function<void(Realm&)>;

}  // namespace Orvessa::Keepwright::Server
