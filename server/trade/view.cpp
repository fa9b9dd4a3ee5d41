/*
 * Puts together what one player sees of trading, and sends it. TradeFor loads the player's hero
 * and town, lays down the rules and the wallet, and then lets three helpers fill in the current
 * trade, the clan mates and the other players there. The helpers write to different fields of the
 * same state and change nothing stored. PushTrade and PushGift both go through TradeFor, so a
 * pushed state is as complete as one that was asked for.
 */
#include "server/trade/view.hpp"

#include <algorithm>

#include "server/accounts/account.hpp"
#include "server/clan/clans.hpp"
#include "server/hero/item_view.hpp"
#include "server/market/clan_mates.hpp"
#include "server/market/company.hpp"
#include "server/market/rules.hpp"
#include "server/town/storage.hpp"
#include "server/trade/trades.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Keeps the order of the offer, so a view has the same index as its item.
std::vector<ZarnItem> ItemsOf(const Hero& hero, const Town& town, const Bundle& offer) {
    std::vector<ZarnItem> views;
    for (const OwnedItem& item : offer.items) {
        views.push_back(ItemView(hero, town, item));
    }
    return views;
}

// Everything is told from the viewer's side: the same trade gives the two partners swapped "my"
// and "their" fields.
void DescribeTrade(Realm& realm, const Hero& hero, const Town& town, ZarnTradeState& state) {
    std::optional<Trade> trade = FindTrade(realm, hero.account);
    // A player with no trade is the usual case, not an error; his fields for a trade stay at their
    // defaults.
    if (!trade) {
        return;
    }
    const TradeSide& mine = trade->SideOf(hero.account);
    const TradeSide& theirs = trade->PartnerOf(hero.account);
    // SideOf returns a reference into the trade, not a copy, so equal addresses mean that the
    // viewer is the host. The word counts just until the guest accepts.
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
    // Below 0 as long as one of the two has not locked; this is passed on as it is.
    state.countdown = static_cast<float>(SecondsToConfirm(realm, *trade));
    // One test decides both: partners who may send each other gifts also trade without a fee.
    state.feeFree = state.giftAllowed = AreOldClanMates(realm, hero.account, theirs.account);
    const auto clan = MembershipOf(realm, hero.account);
    const auto theirClan = MembershipOf(realm, theirs.account);
    // The order of the conditions matters: an empty membership must not be dereferenced.
    state.sameClan = clan && theirClan && clan->clan == theirClan->clan;
}

// `hours` describes the other player alone, while `ok` is about the pair.
ZarnTradePeer PeerOf(Realm& realm, AccountId player, AccountId other) {
    return {.acc = other,
            .name = NameOf(realm, other),
            .on = IsThere(realm, other),
            .hours = HoursInClan(realm, other),
            .ok = AreOldClanMates(realm, player, other)};
}

/// The screen shows nine, so those come first who can get a gift, and then those who are there.
void DescribeClan(Realm& realm, AccountId player, ZarnTradeState& state) {
    const std::optional<Membership> clan = MembershipOf(realm, player);
    // Without a clan, its name, rule and list of mates stay empty.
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
    // The key is a pair, sorted downwards: (true, true), (true, false), (false, true), (false,
    // false). A stable sort leaves mates with equal keys in the order they were listed.
    std::ranges::stable_sort(state.clanMates, std::greater(),
                             [](const ZarnTradePeer& mate) { return std::pair(mate.ok, mate.on); });
}

/// The screen shows eighteen, so those who are free to trade come first.
void DescribeOnline(Realm& realm, AccountId player, ZarnTradeState& state) {
    constexpr std::size_t kMostShown = 30;
    std::vector<AccountId> others = PlayersThere(realm);
    // The player is there himself and must not be offered as his own partner.
    std::erase(others, player);
    // A player with an invitation still open counts as busy too, since FindTrade finds those as
    // well.
    std::ranges::stable_partition(
        others, [&](AccountId other) { return !FindTrade(realm, other).has_value(); });
    // With 50 players there, 30 remain; with 4, the minimum keeps resize from adding empty
    // accounts. PeerOf runs after this, so its lookups are made for those shown and not for
    // everybody.
    others.resize(std::min(others.size(), kMostShown));
    for (const AccountId other : others) {
        state.online.push_back(PeerOf(realm, player, other));
    }
}

}  // namespace

ZarnTradeState TradeFor(Realm& realm, AccountId player, const std::optional<OrderResult>& outcome) {
    const MarketRules& rules = MarketRulesOf(realm);
    const Hero hero = LoadHero(realm, player);
    const Town town = LoadTown(realm, player);
    // The wallet is read from two places: gems belong to the town and silver to the hero.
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
    if (realm.peers.IsOnline(player)) {
        realm.peers.Push(player, MakeMessage(RequestsID::TRADE, TradeOperation::State,
                                             TradeFor(realm, player, outcome)));
    }
}

void PushGift(Realm& realm, AccountId player, std::string notice) {
    if (realm.peers.IsOnline(player)) {
        // No outcome is passed, as the player did not ask for anything; the notice is put in
        // afterwards.
        ZarnTradeState state = TradeFor(realm, player);
        state.gift = std::move(notice);
        realm.peers.Push(player, MakeMessage(RequestsID::TRADE, TradeOperation::State, state));
    }
}

}  // namespace Orvessa::Keepwright::Server
