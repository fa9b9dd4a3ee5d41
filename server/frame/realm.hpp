// What the topics of one server share.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "server/frame/clock.hpp"
#include "server/frame/database.hpp"
#include "server/frame/options.hpp"
#include "server/frame/peers.hpp"
#include "server/frame/router.hpp"
#include "server/frame/schema.hpp"
#include "server/frame/tables.hpp"

namespace Orvessa::Keepwright::Server {

/// Called in the order of adding. Unlike a `Signal` it lets an exception through, so that the
/// whole transaction is rolled back when one listener fails.
template <class... Args>
class Listeners {
public:
    void Add(std::function<void(Args...)> listener) { listeners_.push_back(std::move(listener)); }

    void Raise(Args... args) const {
        for (const auto& listener : listeners_) {
            listener(args...);
        }
    }

private:
    std::vector<std::function<void(Args...)>> listeners_;
};

struct Realm;

/// Named situations, each planted once in a database.
class Seeds {
public:
    explicit Seeds(Realm& realm) : realm_(realm) {}

    static void AddSchema(Schema& schema);

    /// Most seeds shape the player's account. One of the world is planted once, whoever plays.
    enum class Of { Player, World };

    void Add(const std::string& name, std::function<void(Realm&)> plant, Of whom = Of::Player);

    /// Does nothing when this database already has the seed, so one seed may plant another that it
    /// builds on. "partner:NAME" shapes the account of the seed "partner" instead of the player's.
    /// Throws for an unknown name.
    void Plant(const std::string& name);

    bool IsPlanted(const std::string& name) const;

    /// The seed of the account that is shaped now.
    const std::string& Player() const { return player_; }

private:
    struct Seed {
        std::function<void(Realm&)> plant;
        Of whom = Of::Player;
    };

    std::string KeyOf(const std::string& name) const;

    Realm& realm_;
    std::map<std::string, Seed> seeds_;
    std::string player_ = "player";
};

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

    /// Whether an account has a battle running, which its connection's end would settle.
    std::function<bool(AccountId)> isFighting = [](AccountId) { return false; };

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
            const int changesBefore = db.TotalChanges();
            clock.Tick();
            work();
            clock.Keep(db.TotalChanges() != changesBefore);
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

/// Calls `forget` once an account has no connection left. Whatever a player last looked at belongs
/// in here, or everybody who ever played would leave some of it in memory.
void ForgetWhenGone(Realm& realm, std::function<void(Realm&, AccountId)> forget);

/// What is kept with a connection's number is kept with this, too: another run of the server gives
/// the same numbers to others.
const std::string& NameOfRun(Realm& realm);

/// Runs `deletion` again and again, its values being the time of a month ago and the most rows that
/// it may look at, the oldest ones: there may be years of them when it first runs.
void KeepForAMonth(Realm& realm, Sql deletion);

/// Gives a realm a topic's schema, handlers, listeners, jobs and seeds.
using Topic = std::function<void(Realm&)>;

}  // namespace Orvessa::Keepwright::Server
