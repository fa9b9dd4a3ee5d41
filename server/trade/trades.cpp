/*
 * Keeps each trade as one database row whose JSON record holds both sides, and builds from it the
 * state that a player is shown. A change works on a copy: FindTrade reads it, the caller alters
 * it, and StoreTrade must write it back or the change is lost. An invitation is the same row with
 * `open` still false. When one comes to nothing, DeleteInvitation removes the row and notes the
 * pair in vain_invitations, from which SecondsToInvite later works out the wait. TradeFor gathers
 * trade, clan and players into one state, which the two push functions send to players online.
 */
#include "server/trade/trades.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "server/accounts/account.hpp"
#include "server/clan/clans.hpp"
#include "server/hero/item_view.hpp"
#include "server/market/partners.hpp"
#include "server/market/rules.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// The JSON does not hold the id, so it is joined to the record from its own column.
Trade Read(const Row& row) {
    return {Data::FromJson<TradeRecord>(row.Text("record")), row.Long("id")};
}

// DescribeTrade passes the viewer's hero and town for both offers, also for the partner's goods.
std::vector<ZarnItem> ItemsOf(const Hero& hero, const Town& town, const Bundle& offer) {
    std::vector<ZarnItem> views;
    for (const OwnedItem& item : offer.items) {
        views.push_back(ItemView(hero, town, item));
    }
    return views;
}

// Without a trade, the state keeps its defaults and the rest of the screen is still filled.
void DescribeTrade(Realm& realm, const Hero& hero, const Town& town, ZarnTradeState& state) {
    std::optional<Trade> trade = FindTrade(realm, hero.account);
    if (!trade) {
        return;
    }
    // SideOf takes whoever is not the host for the guest, so it depends on FindTrade having
    // matched this account. Both references point into the local `trade`.
    const TradeSide& mine = trade->SideOf(hero.account);
    const TradeSide& theirs = trade->PartnerOf(hero.account);
    // Comparing addresses tells the role, since SideOf returns a reference to one of the two
    // members. If 7 has invited 9, then 7 reads "invited" and 9 reads "incoming"; once the guest
    // accepts, both read "open".
    const char* invitation = &mine == &trade->host ? "invited" : "incoming";
    state.sessionId = static_cast<int>(trade->id);
    state.status = trade->open ? "open" : invitation;
    state.partner = NameOf(realm, theirs.account);
    state.partnerAcc = theirs.account;
    state.myItems = ItemsOf(hero, town, mine.offer);
    state.theirItems = ItemsOf(hero, town, theirs.offer);
    state.myKnb = mine.offer.knb;
    state.myBac = mine.offer.bac;
    state.theirKnb = theirs.offer.knb;
    state.theirBac = theirs.offer.bac;
    state.myLocked = mine.locked;
    state.theirLocked = theirs.locked;
    state.myConfirmed = mine.confirmed;
    state.theirConfirmed = theirs.confirmed;
    state.countdown = static_cast<float>(SecondsToConfirm(realm, *trade));
    state.feeFree = state.giftAllowed = AreOldClanMates(realm, hero.account, theirs.account);
    const auto clan = MembershipOf(realm, hero.account);
    const auto theirClan = MembershipOf(realm, theirs.account);
    // Both memberships are checked before they are read, so two players without a clan do not
    // count as clan mates.
    state.sameClan = clan && theirClan && clan->clan == theirClan->clan;
}

ZarnTradePeer PeerOf(Realm& realm, AccountId player, AccountId other) {
    return {.acc = other,
            .name = NameOf(realm, other),
            .on = IsThere(realm, other),
            .hours = HoursInClan(realm, other),
            .ok = AreOldClanMates(realm, player, other)};
}

/// Those come first who can get a gift, and then those who are there.
void DescribeClan(Realm& realm, AccountId player, ZarnTradeState& state) {
    const std::optional<Membership> clan = MembershipOf(realm, player);
    if (!clan) {
        return;
    }
    state.clanName = NameOfClan(realm, clan->clan);
    state.clanHours = HoursInClan(realm, player);
    state.guildRule = ClanRuleFor(realm, player);
    for (const AccountId member : MembersOf(realm, clan->clan)) {
        if (member != player) {
            state.clanMates.push_back(PeerOf(realm, player, member));
        }
    }
    // Pairs compare `ok` first, and std::greater puts true before false: an absent mate who can
    // get a gift precedes a present one who cannot. Equals keep the order of MembersOf.
    std::ranges::stable_sort(state.clanMates, std::greater(),
                             [](const ZarnTradePeer& mate) { return std::pair(mate.ok, mate.on); });
}

/// Those who are free to trade come first.
void DescribeOnline(Realm& realm, AccountId player, ZarnTradeState& state) {
    constexpr std::size_t kMostShown = 30;
    std::vector<AccountId> others = PlayersThere(realm);
    std::erase(others, player);
    // This has to come before the cut, so that busy players are dropped first. Of 40 others with
    // 12 busy, the list keeps the 28 free ones and 2 busy ones. It costs one query for each player
    // there.
    std::ranges::stable_partition(
        others, [&](AccountId other) { return !FindTrade(realm, other).has_value(); });
    // Without the minimum, resize would fill up a short list with accounts of id 0.
    others.resize(std::min(others.size(), kMostShown));
    for (const AccountId other : others) {
        state.online.push_back(PeerOf(realm, player, other));
    }
}

}  // namespace

// Changes the copy in memory, so StoreTrade has to follow. The time in TradeRecord::locked stays,
// but SecondsToConfirm does not read it until both have locked again.
void Trade::Unlock() {
    for (TradeSide* side : {&host, &guest}) {
        side->locked = false;
        side->confirmed = false;
    }
}

const TradeRules& TradeRulesOf(Realm& realm) {
    return realm.tables.Get<TradeRules>("trade");
}

// ?1 is bound once and serves both columns, so the player is found in either role.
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

// Writes the JSON alone. The host and guest columns keep what AddTrade put there, and FindTrade
// searches by them, so the accounts in the record must not change.
void StoreTrade(Realm& realm, const Trade& trade) {
    realm.db.Run("UPDATE trades SET record = ? WHERE id = ?", Data::ToJson<TradeRecord>(trade),
                 trade.id);
}

void DeleteTrade(Realm& realm, const Trade& trade) {
    realm.db.Run("DELETE FROM trades WHERE id = ?", trade.id);
}

// Both sides start with no goods and no locks. The table refuses a second row with the same host
// or the same guest, but not an account that is host in one row and guest in another, so both
// players must be free beforehand.
void AddTrade(Realm& realm, AccountId host, AccountId guest) {
    const TradeRecord record{
        .host = {.account = host}, .guest = {.account = guest}, .invited = realm.clock.Now()};
    realm.db.Run("INSERT INTO trades (host, guest, record) VALUES (?, ?, ?)", host, guest,
                 Data::ToJson(record));
}

void DeleteInvitation(Realm& realm, const Trade& invitation, bool isTakenBack) {
    constexpr int kMistakeSeconds = 10;
    DeleteTrade(realm, invitation);
    const AccountId host = invitation.host.account;
    const AccountId guest = invitation.guest.account;
    const DateTime now = realm.clock.Now();
    const int usual = TradeRulesOf(realm).inviteAgainSeconds;
    // Entries outlive their wait by another `usual` seconds, so that a repeated change of mind is
    // noticed. With 60 seconds, one that ran until 100 goes at 160; a host who takes back a new
    // invitation at 120 is no longer a first-timer. This must run before the lookup below, or an
    // old entry would count against him.
    realm.db.Run("DELETE FROM vain_invitations WHERE until <= ?", now.AddSeconds(-usual));
    // Has to be read before the REPLACE, after which the pair would always have an entry.
    const bool isFirst = !realm.db.FirstRow(
        "SELECT until FROM vain_invitations WHERE host = ? AND guest = ?", host, guest);
    // The primary key is the pair in this direction, so REPLACE leaves one entry for it, with the
    // new time.
    realm.db.Run("REPLACE INTO vain_invitations VALUES (?, ?, ?)", host, guest,
                 now.AddSeconds(isTakenBack && isFirst ? kMistakeSeconds : usual));
}

int SecondsToInvite(Realm& realm, AccountId host, AccountId guest) {
    const auto row = realm.db.FirstRow(
        "SELECT until FROM vain_invitations WHERE host = ? AND guest = ?", host, guest);
    // Rounds up, so that 0.2 seconds left show as 1 and 0 means that the wait is over. Entries
    // stay for a while after their time, which makes the difference negative; the maximum turns
    // that into 0.
    return row ? std::max(0, CeilToInt((row->Time("until") - realm.clock.Now()).TotalSeconds()))
               : 0;
}

// Clears both directions. As the entries are gone, the next invitation that either takes back
// counts as a first one again.
void AllowInvitations(Realm& realm, const Trade& accepted) {
    realm.db.Run(R"(DELETE FROM vain_invitations
                    WHERE host = ?1 AND guest = ?2 OR host = ?2 AND guest = ?1)",
                 accepted.host.account, accepted.guest.account);
}

// The -1 tells a countdown that has not begun from one that is over. With a countdown of 5
// seconds, 3 seconds after the second lock give 2.0, and 8 seconds give 0.0.
double SecondsToConfirm(Realm& realm, const Trade& trade) {
    if (!trade.AreBothLocked()) {
        return -1.0;
    }
    const double passed = (realm.clock.Now() - trade.locked).TotalSeconds();
    return std::max(0.0, TradeRulesOf(realm).countdownSeconds - passed);
}

void AddTradeSchema(Realm& realm) {
    // When an account is deleted, its trades and waits go with it, whichever side it was on.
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

ZarnTradeState TradeFor(Realm& realm, AccountId player, const std::optional<OrderResult>& outcome) {
    const MarketRules& rules = MarketRulesOf(realm);
    // Hero and town are loaded once, for the wallet as well as for the item views. Gems come from
    // the town's stock, silver from the hero.
    const Hero hero = LoadHero(realm, player);
    const Town town = LoadTown(realm, player);
    ZarnTradeState state{.countdownTotal = TradeRulesOf(realm).countdownSeconds,
                         .taxPct = rules.feePercent,
                         .maxItems = kBiggestBundle,
                         .walletKnb = town.stock.gems,
                         .walletBac = hero.silver,
                         .clanNeedHours = rules.clanHours};
    DescribeTrade(realm, hero, town, state);
    DescribeClan(realm, player, state);
    DescribeOnline(realm, player, state);
    Report(outcome, state);
    return state;
}

void PushTrade(Realm& realm, AccountId player, const std::optional<OrderResult>& outcome) {
    // Asked first, so that no state is put together for somebody who is offline.
    if (realm.peers.IsOnline(player)) {
        realm.peers.Push(player, MakeMessage(RequestsID::TRADE, TradeOperation::State,
                                             TradeFor(realm, player, outcome)));
    }
}

void PushGift(Realm& realm, AccountId player, std::string notice) {
    if (realm.peers.IsOnline(player)) {
        ZarnTradeState state = TradeFor(realm, player);
        state.gift = std::move(notice);
        realm.peers.Push(player, MakeMessage(RequestsID::TRADE, TradeOperation::State, state));
    }
}

}  // namespace Orvessa::Keepwright::Server
