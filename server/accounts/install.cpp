/*
 * Connects the accounts topic to the realm at the start. It adds the topic's tables to the schema,
 * loads the rules, registers a handler for each request and gives the router its test for bans.
 * The tables hold digests of tokens, devices and mail codes and a hash of the password, not the
 * plain values. Seeds are added last.
 */
#include "server/accounts/account.hpp"
#include "server/accounts/handlers.hpp"
#include "server/accounts/rules.hpp"
#include "server/accounts/seeds.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// `login` is empty until an account is linked; SQLite lets many rows share NULL in a UNIQUE
// column. The key of `mail_codes` allows one code per account and purpose, which `SendCode` relies
// on when it replaces a row.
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

}  // namespace

void InstallAccounts(Realm& realm) {
    // Later steps alter the tables of earlier ones, so their order matters. They also fix the
    // column order of `mail_codes`, which `SendCode` fills by position: six columns from the first
    // step, then `tries_since`, then the three of the last step. Another column there needs
    // another value in that statement. `own_devices` starts with the devices that have a session;
    // `OR IGNORE` merges several sessions on one device.
    realm.schema.Add(
        "accounts",
        {kFirstStep, "ALTER TABLE mail_codes ADD COLUMN tries_since INTEGER NOT NULL DEFAULT 0", R"(
        CREATE INDEX accounts_by_name ON accounts (lower_name);
        CREATE INDEX accounts_by_device ON accounts (device_digest);
        CREATE INDEX accounts_by_email ON accounts (email);
    )",
         R"(
        ALTER TABLE accounts ADD COLUMN own_wrong_tries INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE accounts ADD COLUMN own_locked_until INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE mail_codes ADD COLUMN own_wrong_tries INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE mail_codes ADD COLUMN own_tries_since INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE mail_codes ADD COLUMN for_owner INTEGER NOT NULL DEFAULT 0;
        CREATE TABLE own_devices (
            account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
            device_digest TEXT NOT NULL,
            PRIMARY KEY (account, device_digest)
        ) WITHOUT ROWID;
        INSERT OR IGNORE INTO own_devices SELECT account, device_digest FROM sessions;
    )"});
    AccountRulesOf(realm);  // a damaged table stops the start

    realm.router.On(RequestsID::VERSION, HandleVersion, Access::Anyone);
    realm.router.On(RequestsID::AUTH, HandleSignIn, Access::Anyone);
    // Open to anyone because it includes registering and logging in. The operations that need a
    // sign-in are checked one by one in the handler.
    realm.router.On(RequestsID::ACCOUNT, HandleAccountOperation, Access::Anyone);
    realm.router.On(RequestsID::SENDCODE, HandleSendCode, Access::Anyone);
    realm.router.On(RequestsID::CONFIRMCODE, HandleConfirmCode, Access::Anyone);
    realm.router.On(RequestsID::EMAILCODE, HandleEmailCode);
    realm.router.On(RequestsID::EMAILCONFIRM, HandleEmailConfirm);
    // A banned player can still leave the account.
    realm.router.On(RequestsID::LOGOUT, HandleLogOut, Access::EvenBanned);
    realm.router.On(RequestsID::RENAME, HandleRename);
    // Reads the account at each call, so a ban takes effect without a new sign-in. An account that
    // does not exist makes `value()` throw.
    realm.router.isBanned = [&realm](AccountId account) {
        return FindAccount(realm, account).value().banned;
    };

    AddAccountSeeds(realm);
}

}  // namespace Orvessa::Keepwright::Server
