#include "server/accounts/install.hpp"

#include "core/files.hpp"
#include "server/accounts/account.hpp"
#include "server/accounts/handlers.hpp"
#include "server/accounts/passwords.hpp"
#include "server/accounts/rules.hpp"
#include "server/accounts/sessions.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr Sql kFirstStep = R"(
    CREATE TABLE IF NOT EXISTS accounts (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        name TEXT NOT NULL,
        lower_name TEXT NOT NULL,
        device_digest TEXT NOT NULL,  -- of the device that made it
        login TEXT UNIQUE,
        password_hash TEXT,
        wrong_tries INTEGER NOT NULL DEFAULT 0,
        locked_until INTEGER NOT NULL DEFAULT 0,
        email TEXT,
        email_verified INTEGER NOT NULL DEFAULT 0,
        banned INTEGER NOT NULL DEFAULT 0
    );
    CREATE TABLE IF NOT EXISTS sessions (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        token_digest TEXT NOT NULL UNIQUE,
        device_digest TEXT NOT NULL,
        label TEXT NOT NULL,
        last_seen INTEGER NOT NULL
    );
    CREATE TABLE IF NOT EXISTS mail_codes (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        purpose INTEGER NOT NULL,
        email TEXT NOT NULL,
        digest TEXT NOT NULL,
        sent INTEGER NOT NULL,
        wrong_tries INTEGER NOT NULL DEFAULT 0,
        PRIMARY KEY (account, purpose)
    );
)";

/// A row of server/tables/account_seeds.json: a seed that is one linked account.
struct AccountSeed {
    std::string seed;
    std::string login;
    std::string password;
    std::string name;
    std::string email;  ///< counts as verified
    bool banned = false;
};
RECORD(AccountSeed, seed, login, password, name, email, banned);

void Plant(Realm& realm, const AccountSeed& seed) {
    const AccountId account = CreateAccount(realm, seed.name);
    LinkAccount(realm, account, seed.login, seed.password);
    SetEmail(realm, account, seed.email, !seed.email.empty());
    SetBanned(realm, account, seed.banned);
}

/// Gives the seed `player` a session, so that a test client can start signed in to it.
void PlantSession(Realm& realm) {
    realm.seeds.Plant("player");
    const AccountId account = FindAccountByLogin(realm, "hero_99").value().id;
    const std::string file = realm.options.database.string() + ".token";
    if (!Files::WriteText(file, AddSession(realm, account, "ZARN_SLICE_TEST_01").token,
                          Files::Access::OwnerOnly)) {
        throw std::runtime_error("cannot write " + file);
    }
}

}  // namespace

void InstallAccounts(Realm& realm) {
    realm.schema.Add("accounts", {kFirstStep});
    AccountRulesOf(realm);  // a damaged table stops the start

    realm.router.On(RequestsID::VERSION, HandleVersion, Access::Anyone);
    realm.router.On(RequestsID::AUTH, HandleSignIn, Access::Anyone);
    realm.router.On(RequestsID::ACCOUNT, HandleAccountOperation, Access::Anyone);
    realm.router.On(RequestsID::SENDCODE, HandleSendCode, Access::Anyone);
    realm.router.On(RequestsID::CONFIRMCODE, HandleConfirmCode, Access::Anyone);
    realm.router.On(RequestsID::EMAILCODE, HandleEmailCode);
    realm.router.On(RequestsID::EMAILCONFIRM, HandleEmailConfirm);
    realm.router.On(RequestsID::LOGOUT, HandleLogOut, Access::EvenBanned);
    realm.router.On(RequestsID::RENAME, HandleRename);
    realm.router.isBanned = [&realm](AccountId account) {
        return FindAccount(realm, account).value().banned;
    };

    for (const AccountSeed& seed : realm.tables.Get<std::vector<AccountSeed>>("account_seeds")) {
        realm.seeds.Add(seed.seed, [&seed](Realm& seeded) { Plant(seeded, seed); });
    }
    realm.seeds.Add("signed_in", PlantSession);
}

}  // namespace Orvessa::Keepwright::Server
