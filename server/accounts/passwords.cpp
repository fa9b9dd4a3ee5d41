#include "server/accounts/passwords.hpp"

#include "core/numbers.hpp"
#include "server/accounts/rules.hpp"
#include "server/accounts/secrets.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

void SetTries(Realm& realm, AccountId id, int wrongTries, DateTime lockedUntil = {}) {
    realm.db.Run("UPDATE accounts SET wrong_tries = ?, locked_until = ? WHERE id = ?", wrongTries,
                 lockedUntil, id);
}

}  // namespace

void LinkAccount(Realm& realm, AccountId id, std::string_view login, std::string_view password) {
    realm.db.Run("UPDATE accounts SET login = ? WHERE id = ?", login, id);
    SetPassword(realm, id, password);
}

void SetPassword(Realm& realm, AccountId id, std::string_view password) {
    realm.db.Run("UPDATE accounts SET password_hash = ? WHERE id = ?",
                 HashPassword(password, AccountRulesOf(realm).scryptCost), id);
    SetTries(realm, id, 0);
}

PasswordVerdict TryPassword(Realm& realm, AccountId id, std::string_view password) {
    const Row row = realm.db.FirstRow("SELECT * FROM accounts WHERE id = ?", id).value();
    const DateTime now = realm.clock.Now();
    if (row.Time("locked_until") > now) {
        return {.lockSeconds = CeilToInt((row.Time("locked_until") - now).TotalSeconds())};
    }
    if (PasswordMatches(password, row.Text("password_hash"))) {
        SetTries(realm, id, 0);
        return {.right = true};
    }

    const AccountRules& rules = AccountRulesOf(realm);
    const int wrongTries = row.Int("wrong_tries") + 1;
    if (wrongTries < rules.passwordTries) {
        SetTries(realm, id, wrongTries);
        return {};
    }
    SetTries(realm, id, 0, now.AddSeconds(rules.lockSeconds));
    return {.lockSeconds = rules.lockSeconds};
}

}  // namespace Orvessa::Keepwright::Server
