/*
 * Registers the accounts of a seed table, and a further seed that signs the present player in.
 * Each table row becomes a seed that runs Plant; PlantSession goes through PlantPlayer, so the
 * account exists before it gets a session and a token file. The present player is the row whose
 * seed name realm.seeds gives.
 */
#include "server/accounts/seeds.hpp"

#include <algorithm>

#include "core/files.hpp"
#include "server/accounts/account.hpp"
#include "server/accounts/passwords.hpp"
#include "server/accounts/sessions.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A row of server/tables/account_seeds.json: a seed that is one linked account.
struct AccountSeed {
    std::string seed;
    std::string login;
    std::string password;
    std::string name;
    std::string email;   ///< counts as verified
    std::string device;  ///< on which `signed_in` signs it in
    bool banned = false;
};
RECORD(AccountSeed, seed, login, password, name, email, device, banned);

const std::vector<AccountSeed>& AccountSeeds(Realm& realm) {
    return realm.tables.Get<std::vector<AccountSeed>>("account_seeds");
}

const AccountSeed& PlayersSeed(Realm& realm) {
    const std::string& name = realm.seeds.Player();
    const auto seed = std::ranges::find(AccountSeeds(realm), name, &AccountSeed::seed);
    if (seed == AccountSeeds(realm).end()) {
        throw std::runtime_error(fmt::format("account_seeds.json has no seed '{}'", name));
    }
    return *seed;
}

void Plant(Realm& realm, const AccountSeed& seed) {
    const AccountId account = CreateAccount(realm, seed.name);
    LinkAccount(realm, account, seed.login, seed.password);
    // A row without an address gets an empty one that does not count as verified.
    SetEmail(realm, account, seed.email, !seed.email.empty());
    SetBanned(realm, account, seed.banned);
}

/// Gives the player a session, so that a test client can start signed in to it.
void PlantSession(Realm& realm) {
    const AccountId account = PlantPlayer(realm);
    const AccountSeed& player = PlayersSeed(realm);
    // With a database at "game.db" and a seed "rich" this is "game.db.rich.token". Access is for
    // the owner only, since the token alone is enough to sign in.
    const std::string file =
        fmt::format("{}.{}.token", realm.options.database.string(), player.seed);
    if (!Files::WriteText(file, AddSession(realm, account, player.device).token,
                          Files::Access::OwnerOnly)) {
        throw std::runtime_error("cannot write " + file);
    }
}

}  // namespace

void AddAccountSeeds(Realm& realm) {
    for (const AccountSeed& seed : AccountSeeds(realm)) {
        // The seed may be planted after this loop has ended, so the captured row must be the
        // table's own element, not a local copy.
        const auto plant = [&seed](Realm& seeded) { Plant(seeded, seed); };
        realm.seeds.Add(seed.seed, plant, Seeds::Of::World);
    }
    realm.seeds.Add("signed_in", PlantSession);
}

AccountId PlantPlayer(Realm& realm) {
    const AccountSeed& player = PlayersSeed(realm);
    realm.seeds.Plant(player.seed);
    return FindAccountByLogin(realm, player.login).value().id;
}

}  // namespace Orvessa::Keepwright::Server
