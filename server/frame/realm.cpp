/*
 * Plants named seeds, clears what is held for accounts that have gone, and deletes old rows in
 * small batches. Seeds are remembered in a table of the database, while the name of the run lives
 * in the realm's memory. The clean-up hangs on the realm's listeners, the deletion on its jobs.
 */
#include "server/frame/realm.hpp"

#include <stdexcept>

#include <fmt/format.h>

#include "core/digest.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

struct ServerRun {
    static constexpr int kNameBytes = 16;
    std::string name = ToHex(Digest::SecureRandom(kNameBytes));
};

}  // namespace

void Seeds::AddSchema(Schema& schema) {
    schema.Add("seeds", {"CREATE TABLE IF NOT EXISTS planted_seeds (name TEXT PRIMARY KEY)"});
}

void Seeds::Add(const std::string& name, std::function<void(Realm&)> plant, Of whom) {
    if (!seeds_.emplace(name, Seed{std::move(plant), whom}).second) {
        throw std::logic_error(fmt::format("two seeds are named '{}'", name));
    }
}

void Seeds::Plant(const std::string& name) {
    if (const std::size_t colon = name.find(':'); colon != std::string::npos) {
        // For "partner:NAME", `player_` is "partner" while NAME is planted, so seeds that NAME
        // plants in turn shape the same account.
        const std::string before = std::exchange(player_, name.substr(0, colon));
        Plant(name.substr(colon + 1));
        player_ = before;
        return;
    }
    if (!seeds_.contains(name)) {
        std::string known;
        for (const auto& entry : seeds_) {
            known += " " + entry.first;
        }
        throw std::runtime_error(fmt::format("no seed is named '{}'; there are:{}", name, known));
    }
    // The insert is test and mark in one: it changes no row if the key exists. As it comes before
    // the planting, a seed that leads back to itself stops here.
    if (realm_.db.Run("INSERT OR IGNORE INTO planted_seeds VALUES (?)", KeyOf(name)) > 0) {
        seeds_.at(name).plant(realm_);
    }
}

bool Seeds::IsPlanted(const std::string& name) const {
    return realm_.db.FirstRow("SELECT 1 FROM planted_seeds WHERE name = ?", name).has_value();
}

std::string Seeds::KeyOf(const std::string& name) const {
    // For "partner", a player's seed NAME is kept as "partner:NAME", but a seed of the world stays
    // NAME, whoever plants it.
    const bool isAnothers = player_ != "player" && seeds_.at(name).whom == Of::Player;
    return isAnothers ? player_ + ":" + name : name;
}

void ForgetWhenGone(Realm& realm, std::function<void(Realm&, AccountId)> forget) {
    // Only the commit takes the connection that signs out off the account.
    const auto listener = [forget = std::move(forget)](Realm& left, const Peer& peer) {
        // The account is copied now, because after a sign-out the peer already holds its new
        // sign-in when this runs.
        left.db.AfterCommit([&left, forget, account = peer.signIn.account] {
            if (account != 0 && !left.peers.IsOnline(account)) {
                forget(left, account);
            }
        });
    };
    realm.peerLeft.Add(listener);
    realm.signedOut.Add(listener);
}

const std::string& NameOfRun(Realm& realm) {
    return realm.State<ServerRun>().name;
}

void KeepForAMonth(Realm& realm, Sql deletion) {
    constexpr double kSecondsBetweenRuns = 60.0;
    static constexpr TimeSpan kMonth{30 * TimeSpan::kTicksPerDay};
    static constexpr int kMostAtOnce = 500;
    // Shared, because each job holds its own copy of `run` and both must see one flag.
    const auto mayBeMore = std::make_shared<bool>(false);
    const auto run = [deletion, mayBeMore](Realm& now) {
        *mayBeMore = now.db.Run(deletion, now.clock.Now() - kMonth, kMostAtOnce) == kMostAtOnce;
    };
    realm.jobs.Every(kSecondsBetweenRuns, run);
    // A full batch sets the flag, and this job goes on without waiting for the next minute: 1,200
    // old rows go as 500, 500 and 200, and the last run clears the flag.
    realm.jobs.Every(1.0, [run, mayBeMore](Realm& now) {
        if (*mayBeMore) {
            run(now);
        }
    });
}

}  // namespace Orvessa::Keepwright::Server
