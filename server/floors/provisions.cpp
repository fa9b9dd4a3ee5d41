/*
 * Keeps a player's bottle counts in one database row per account. The table must exist before Load
 * or Store runs. A player without a row starts with the counts from the rules, and Load does not
 * write them down.
 */
#include "server/floors/provisions.hpp"

namespace Orvessa::Keepwright::Server {

void Provisions::AddSchema(Realm& realm) {
    realm.schema.Add("floors", {R"(CREATE TABLE tower_provisions (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        potions INTEGER NOT NULL,
        mana INTEGER NOT NULL
    ))"});
}

Provisions Provisions::Load(Realm& realm, AccountId account, const TowerFightRules& rules) {
    const auto row =
        realm.db.FirstRow("SELECT potions, mana FROM tower_provisions WHERE account = ?", account);
    return row ? Provisions{.potions = row->Int("potions"), .mana = row->Int("mana")}
               : Provisions{.potions = rules.potion.atFirst, .mana = rules.mana.atFirst};
}

void Provisions::Store(Realm& realm, AccountId account) const {
    // The account is the primary key, so a second Store overwrites the row.
    realm.db.Run("REPLACE INTO tower_provisions VALUES (?, ?, ?)", account, potions, mana);
}

}  // namespace Orvessa::Keepwright::Server
