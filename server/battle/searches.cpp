#include "server/battle/searches.hpp"

#include <string>

#include <fmt/format.h>

#include "core/clock.hpp"
#include "server/accounts/account.hpp"
#include "server/battle/encounter.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/state.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Also into full storages: they held it before he paid.
void GiveBack(Realm& realm, AccountId player, int gold) {
    EditTown(realm, player, [gold](Town& town) { town.stock.gold += gold; });
}

/// Younger searches can still bring a town. This is the clock of the offers.
DateTime OldestOpen(Realm& realm) {
    return Clock::Steady().AddSeconds(-BattleRulesOf(realm).offerSeconds);
}

/// What the last connection was shown is lost to the player, and he may need the gold for his next
/// search, which finds the same town. A raid that runs is settled as usual, but a restart has
/// voided it whole, and he saw it begin.
void GiveBackLostSearch(Realm& realm, AccountId player, Initialization& /*initialization*/) {
    const auto search = realm.db.FirstRow(
        "SELECT gold, begun FROM raid_searches WHERE account = ? "
        "AND CASE WHEN begun THEN run != ? ELSE time > ? END",
        player, NameOfRun(realm), OldestOpen(realm));
    if (!search) {
        return;
    }
    GiveBack(realm, player, search->Int("gold"));
    realm.db.Run("UPDATE raid_searches SET gold = 0, begun = 0 WHERE account = ?", player);
    if (search->Bool("begun")) {
        KeepForReturn(realm, player,
                      "Máy chủ khởi động lại giữa trận: trận cướp đó không được tính.");
    }
}

}  // namespace

void NoteSearch(const Request& request, AccountId town, int gold) {
    request.realm.db.Run("REPLACE INTO raid_searches VALUES (?, ?, ?, ?, ?, ?, 0)", request.account,
                         town, gold, NameOfRun(request.realm), request.peer, Clock::Steady());
}

std::optional<AccountId> TakeBackLostSearch(const Request& request) {
    Realm& realm = request.realm;
    const auto search = realm.db.FirstRow(
        "SELECT town, gold FROM raid_searches WHERE account = ? AND (run != ? OR peer != ?) "
        "AND time > ?",
        request.account, NameOfRun(realm), request.peer, OldestOpen(realm));
    if (!search) {
        return std::nullopt;
    }
    GiveBack(realm, request.account, search->Int("gold"));
    ForgetSearch(realm, request.account);
    return search->Long("town");
}

std::string RefundSearch(Realm& realm, AccountId player) {
    const auto search =
        realm.db.FirstRow("SELECT gold FROM raid_searches WHERE account = ?", player);
    if (!search) {
        return "";
    }
    const int gold = search->Int("gold");
    GiveBack(realm, player, gold);
    ForgetSearch(realm, player);
    return fmt::format("Đã trả lại {} Vàng.", Written(gold));
}

bool BeginPaidRaid(Realm& realm, AccountId player) {
    return realm.db.Run("UPDATE raid_searches SET begun = 1 WHERE account = ? AND gold > 0",
                        player) > 0;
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
    realm.State<AccountEvents>().signingIn.Add(GiveBackLostSearch);
}

}  // namespace Orvessa::Keepwright::Server
