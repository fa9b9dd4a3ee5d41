/*
 * Reads the texts in clients' orders, keeps the results of finished ones, and tells owners of
 * changes. Malformed ids and prices become 0 or nothing here instead of throwing. DoOnce in the
 * header looks with FindResult before it acts and calls KeepResult after a success, both on the
 * orders_done table. Apart from that, a belongingsChanged handler fills a set in the realm's
 * state, which TellingOwners empties into pushes once the work is done.
 */
#include "server/ledger/orders.hpp"

#include <set>
#include <stdexcept>

#include "core/format.hpp"
#include "core/strings.hpp"
#include "server/frame/realm.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/state.hpp"
#include "server/ledger/holds.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::size_t kLongestClientId = 64;

/// Earlier orders count as done when the server last ran.
constexpr Sql kWithTime = R"(
    ALTER TABLE orders_done ADD COLUMN time INTEGER NOT NULL DEFAULT 0;
    UPDATE orders_done SET time = (SELECT reading FROM clock);
    CREATE INDEX orders_by_time ON orders_done (time);
)";

constexpr std::string_view NameOf(Currency currency) {
    // The default takes in bac along with anything unlisted, so a new currency would read as Bạc
    // until it gets a case.
    switch (currency) {
        case Currency::knb:
            return "KNB";
        case Currency::vang:
            return "Vàng";
        default:
            return "Bạc";
    }
}

/// Filled while `TellingOwners` works. A rolled back request may leave some here: at worst they are
/// told once without need.
struct ChangedOwners {
    std::set<AccountId> accounts;
};

}  // namespace

std::vector<std::int64_t> IdsIn(std::string_view text) {
    std::vector<std::int64_t> ids;
    for (const std::string& word : Strings::Words(text, ",")) {
        // A word that is no number becomes 0 and stays in the list, instead of quietly shortening
        // it.
        ids.push_back(IdIn(word));
    }
    return ids;
}

std::pair<std::string_view, std::string_view> CutAtColon(std::string_view text) {
    // Without a colon, find gives npos, which is clamped to the length: the first part is then the
    // whole text and the second is empty. In "ban:12" the cut is at 3 and the second part starts
    // at 4. Both views point into the caller's text and must not outlive it.
    const std::size_t colon = std::min(text.find(':'), text.size());
    return {text.substr(0, colon), text.substr(std::min(colon + 1, text.size()))};
}

std::optional<Money> PriceIn(std::string_view currency, std::string_view amount) {
    const auto known = Data::ParseEnum<Currency>(currency);
    const std::int64_t price = Parse::Int64(amount).value_or(0);
    // An amount that is no number has become 0 and fails the lower bound. Vàng is a known
    // currency, but no price may be in it.
    if (!known || known == Currency::vang || price < 1 || price > kHighestPrice) {
        return std::nullopt;
    }
    return Money{*known, price};
}

std::optional<Money> PriceIn(std::string_view text) {
    const auto [currency, amount] = CutAtColon(text);
    return PriceIn(currency, amount);
}

std::string Written(const Money& money) {
    return fmt::format("{} {}", Written(money.amount), NameOf(money.currency));
}

std::optional<std::string> FindResult(const Request& request, std::string_view clientId) {
    const auto row = request.realm.db.FirstRow(
        "SELECT result FROM orders_done WHERE account = ? AND request = ? AND client_id = ?",
        request.account, request.id, clientId);
    return row ? std::optional(row->Text("result")) : std::nullopt;
}

void KeepResult(const Request& request, std::string_view clientId, std::string_view result) {
    if (clientId.size() > kLongestClientId) {
        throw std::length_error("the client's id of the order is too long");
    }
    if (!clientId.empty()) {
        // The values go by column order, with the time last because kWithTime adds that column
        // after the others. A second row with the same key would fail, so FindResult has to come
        // first.
        request.realm.db.Run("INSERT INTO orders_done VALUES (?, ?, ?, ?, ?)", request.account,
                             request.id, clientId, result, request.realm.clock.Now());
    }
}

void TellingOwners(Realm& realm, const std::function<void()>& work) {
    std::set<AccountId>& changed = realm.State<ChangedOwners>().accounts;
    // One may run inside another.
    const std::set<AccountId> outer = std::exchange(changed, {});
    work();
    // The outer run's owners are put back before the first push, so changes made here are told
    // here, and the others when the outer run ends.
    for (const AccountId account : std::exchange(changed, outer)) {
        if (realm.peers.IsOnline(account)) {
            PushState(realm, account);
        }
    }
}

Router::Handler Telling(void (*answer)(Request&)) {
    return [answer](Request& request) { TellingOwners(request.realm, [&] { answer(request); }); };
}

void InstallLedger(Realm& realm) {
    InstallJournal(realm);
    InstallHolds(realm);
    realm.schema.Add("orders", {R"(CREATE TABLE orders_done (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        request INTEGER NOT NULL,
        client_id TEXT NOT NULL,
        result TEXT NOT NULL,
        PRIMARY KEY (account, request, client_id)) WITHOUT ROWID)",
                                kWithTime});
    // A table WITHOUT ROWID has no rowid to pick a limited batch by, so the whole primary key does
    // it.
    KeepForAMonth(realm, R"(DELETE FROM orders_done WHERE (account, request, client_id) IN (
        SELECT account, request, client_id FROM orders_done WHERE time < ? LIMIT ?))");
    realm.State<HeroEvents>().belongingsChanged.Add([](Realm& changedRealm, AccountId account) {
        changedRealm.State<ChangedOwners>().accounts.insert(account);
    });
}

}  // namespace Orvessa::Keepwright::Server
