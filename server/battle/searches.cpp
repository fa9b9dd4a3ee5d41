#include "server/battle/searches.hpp"

#include <string>

#include <fmt/format.h>

#include "server/accounts/account.hpp"
#include "server/accounts/passwords.hpp"
#include "server/battle/encounter.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/state.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A connection's number means something only while the server runs.
struct ServerRun {
    std::string name = NewToken();
};

const std::string& NameOfRun(Realm& realm) {
    return realm.State<ServerRun>().name;
}

/// Also into full storages: they held it before he paid.
void GiveBack(Realm& realm, AccountId player, int gold) {
    EditTown(realm, player, [gold](Town& town) { town.stock.gold += gold; });
}

/// A restart voids a raid whole, and the player saw it begin.
void TellOfVoidRaid(Realm& realm, AccountId player, Initialization& /*initialization*/) {
    const int found =
        realm.db.Run("UPDATE raid_searches SET begun = 0 WHERE account = ? AND begun AND run != ?",
                     player, NameOfRun(realm));
    if (found > 0) {
        KeepForReturn(realm, player,
                      "Máy chủ khởi động lại giữa trận: trận cướp đó không được tính.");
    }
}

}  // namespace

void NoteSearch(const Request& request, AccountId town, int gold) {
    request.realm.db.Run("REPLACE INTO raid_searches VALUES (?, ?, ?, ?, ?, ?, 0)", request.account,
                         town, gold, NameOfRun(request.realm), request.peer,
                         request.realm.clock.Now());
}

std::optional<AccountId> TakeBackLostSearch(const Request& request) {
    Realm& realm = request.realm;
    const auto search = realm.db.FirstRow(
        "SELECT town, gold FROM raid_searches WHERE account = ? AND (run != ? OR peer != ?) "
        "AND time > ?",
        request.account, NameOfRun(realm), request.peer,
        realm.clock.Now().AddSeconds(-BattleRulesOf(realm).offerSeconds));
    if (!search) {
        return std::nullopt;
    }
    GiveBack(realm, request.account, search->Int("gold"));
    ForgetSearch(realm, request.account);
    return search->Long("town");
}

void RefundSearch(Realm& realm, AccountId player, std::string_view reason) {
    const auto search =
        realm.db.FirstRow("SELECT gold FROM raid_searches WHERE account = ?", player);
    if (!search) {
        return;
    }
    const int gold = search->Int("gold");
    GiveBack(realm, player, gold);
    ForgetSearch(realm, player);
    TellWithState(realm, player, fmt::format("{} Đã trả lại {} Vàng.", reason, Written(gold)));
}

void NoteRaidBegins(Realm& realm, AccountId player) {
    realm.db.Run("UPDATE raid_searches SET begun = 1 WHERE account = ?", player);
}

void ForgetSearch(Realm& realm, AccountId player) {
    realm.db.Run("DELETE FROM raid_searches WHERE account = ?", player);
}

void InstallSearches(Realm& realm) {
    realm.schema.Add("raid searches", {R"(CREATE TABLE raid_searches (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        town INTEGER NOT NULL,
        gold INTEGER NOT NULL,
        run TEXT NOT NULL,      -- of the server
        peer INTEGER NOT NULL,  -- the connection that asked
        time INTEGER NOT NULL,
        begun INTEGER NOT NULL  -- its raid has started
    ))"});
    realm.State<AccountEvents>().signingIn.Add(TellOfVoidRaid);
}

}  // namespace Orvessa::Keepwright::Server
