// What the topics of one server share.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "core/date_time.hpp"
#include "server/frame/database.hpp"
#include "server/frame/options.hpp"
#include "server/frame/peers.hpp"
#include "server/frame/router.hpp"
#include "server/frame/schema.hpp"
#include "server/frame/tables.hpp"
#include "server/frame/ticker.hpp"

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

/// The process's clock plus an offset that the database keeps, so that time which ran fast under
/// `--clock-rate` does not run back over a restart.
class ServerClock {
public:
    explicit ServerClock(Database& db) : db_(db) {}

    static void AddSchema(Schema& schema);
    /// Goes on from the time that the database has reached.
    void Resume();

    /// In UTC. It stands still during a transaction.
    DateTime Now() const { return now_; }

    /// Takes a new reading and stores it. Every transaction begins with this.
    void Tick();

    /// Jumps ahead, for seeds and tests. The process's clock is left alone.
    void Skip(double seconds);

private:
    Database& db_;
    TimeSpan offset_;
    /// By how much the machine's calendar was set back, until it is right again.
    TimeSpan machineLag_;
    DateTime now_;
};

struct Realm;

class Jobs {
public:
    /// Runs `work`, in a transaction of its own, whenever `seconds` of the clock have passed.
    /// Turns that were missed are not made up for: a job looks at the time and does what is due.
    void Every(double seconds, std::function<void(Realm&)> work);

    void RunDue(Realm& realm);

private:
    struct Job {
        double gap = 0.0;
        double dueAt = 0.0;
        std::function<void(Realm&)> work;
    };

    std::vector<Job> jobs_;
};

struct Realm;
class Schema;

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
