#include "server/trade/trades.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

Trade Read(const Row& row) {
    return {Data::FromJson<TradeRecord>(row.Text("record")), row.Long("id")};
}

}  // namespace

void Trade::Unlock() {
    for (TradeSide* side : {&host, &guest}) {
        side->locked = false;
        side->confirmed = false;
    }
}

const TradeRules& TradeRulesOf(Realm& realm) {
    return realm.tables.Get<TradeRules>("trade");
}

std::optional<Trade> FindTrade(Realm& realm, AccountId account) {
    const auto row =
        realm.db.FirstRow("SELECT * FROM trades WHERE host = ?1 OR guest = ?1", account);
    return row ? std::optional(Read(*row)) : std::nullopt;
}

std::vector<Trade> AllTrades(Realm& realm) {
    std::vector<Trade> trades;
    std::ranges::transform(realm.db.Rows("SELECT * FROM trades"), std::back_inserter(trades), Read);
    return trades;
}

void StoreTrade(Realm& realm, const Trade& trade) {
    realm.db.Run("UPDATE trades SET record = ? WHERE id = ?", Data::ToJson<TradeRecord>(trade),
                 trade.id);
}

void DeleteTrade(Realm& realm, const Trade& trade) {
    realm.db.Run("DELETE FROM trades WHERE id = ?", trade.id);
}

void AddTrade(Realm& realm, AccountId host, AccountId guest) {
    const TradeRecord record{
        .host = {.account = host}, .guest = {.account = guest}, .invited = realm.clock.Now()};
    realm.db.Run("INSERT INTO trades (host, guest, record) VALUES (?, ?, ?)", host, guest,
                 Data::ToJson(record));
}

void DeleteInvitation(Realm& realm, const Trade& invitation) {
    DeleteTrade(realm, invitation);
    const DateTime now = realm.clock.Now();
    realm.db.Run("DELETE FROM vain_invitations WHERE until <= ?", now);
    realm.db.Run("REPLACE INTO vain_invitations VALUES (?, ?, ?)", invitation.host.account,
                 invitation.guest.account, now.AddSeconds(TradeRulesOf(realm).inviteAgainSeconds));
}

int SecondsToInvite(Realm& realm, AccountId host, AccountId guest) {
    const auto row = realm.db.FirstRow(
        "SELECT until FROM vain_invitations WHERE host = ? AND guest = ?", host, guest);
    return row ? std::max(0, CeilToInt((row->Time("until") - realm.clock.Now()).TotalSeconds()))
               : 0;
}

void AllowInvitations(Realm& realm, const Trade& accepted) {
    realm.db.Run(R"(DELETE FROM vain_invitations
                    WHERE host = ?1 AND guest = ?2 OR host = ?2 AND guest = ?1)",
                 accepted.host.account, accepted.guest.account);
}

double SecondsToConfirm(Realm& realm, const Trade& trade) {
    if (!trade.AreBothLocked()) {
        return -1.0;
    }
    const double passed = (realm.clock.Now() - trade.locked).TotalSeconds();
    return std::max(0.0, TradeRulesOf(realm).countdownSeconds - passed);
}

void AddTradeSchema(Realm& realm) {
    realm.schema.Add("trades", {R"(CREATE TABLE trades (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        host INTEGER NOT NULL UNIQUE REFERENCES accounts ON DELETE CASCADE,
        guest INTEGER NOT NULL UNIQUE REFERENCES accounts ON DELETE CASCADE,
        record TEXT NOT NULL))",
                                R"(CREATE TABLE vain_invitations (
        host INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        guest INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        until INTEGER NOT NULL,  -- when the host may invite the guest again
        PRIMARY KEY (host, guest)) WITHOUT ROWID)"});
}

}  // namespace Orvessa::Keepwright::Server
