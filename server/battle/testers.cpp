/*
 * Being a tester means having a row in `testers`; the seed's INSERT gives one to the accounts that
 * are already there and its trigger to those that come later.
 */
#include "server/battle/testers.hpp"

namespace Orvessa::Keepwright::Server {

bool IsTester(Realm& realm, AccountId account) {
    return realm.db.FirstRow("SELECT 1 FROM testers WHERE account = ?", account).has_value();
}

void InstallTesters(Realm& realm) {
    realm.schema.Add("testers", {R"(CREATE TABLE IF NOT EXISTS testers (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE))"});
    const auto everyAccountTests = [](Realm& seeded) {
        // OR IGNORE passes over accounts that have a row already, which would otherwise break the
        // primary key.
        seeded.db.RunScript(R"(
            INSERT OR IGNORE INTO testers SELECT id FROM accounts;
            CREATE TRIGGER every_account_tests AFTER INSERT ON accounts
            BEGIN INSERT INTO testers VALUES (NEW.id); END)");
    };
    realm.seeds.Add("testers", everyAccountTests, Seeds::Of::World);
}

}  // namespace Orvessa::Keepwright::Server
