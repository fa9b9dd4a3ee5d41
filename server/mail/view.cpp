/*
 * Builds what the mail screen shows to one player: the list of conversations, and the messages and
 * offers of one opened conversation. MailboxFor loads the player's hero, town and offers once,
 * then passes them to DescribeThreads for the list and, when a partner is chosen, to OpenThread
 * for the conversation. Both add to the same state, which MailboxFor returns. The Describe
 * overloads turn a single message or offer into its screen form, seen from the reader's side.
 */
#include "server/mail/view.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "server/accounts/account.hpp"
#include "server/hero/item_view.hpp"
#include "server/ledger/bundle.hpp"
#include "server/mail/messages.hpp"
#include "server/mail/offers.hpp"
#include "server/market/clan_mates.hpp"
#include "server/market/company.hpp"
#include "server/market/rules.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

int MinutesBetween(DateTime from, DateTime to) {
    // Clamped at zero: an offer that ran out five minutes ago has 0 minutes left, not -5.
    return std::max(0, FloorToInt((to - from).TotalMinutes()));
}

/// The one who looks, read once.
struct Reader {
    // Borrowed, so a Reader must not outlive the realm. The hero and town beside it are its own
    // copies and do not follow later changes.
    Realm& realm;
    Hero hero;
    Town town;
};

/// What the partner has to sell stays with the message only while it is still there.
ZarnPmMsg Describe(const Reader& reader, const Message& message) {
    ZarnPmMsg view{.id = message.id,
                   .mine = message.sender == reader.hero.account,
                   .kind = Data::ToString(message.kind),
                   .text = message.text,
                   .ageMin = MinutesBetween(message.sent, reader.realm.clock.Now()),
                   .offerId = message.offer};
    // Checked against what the sender has now, not at the time of sending. Once the item is gone,
    // itemId and item keep their defaults, while the text and offerId still go out.
    if (message.item && StillHas(reader.realm, message.sender, *message.item)) {
        view.itemId = message.item->id;
        view.item = ItemView(reader.hero, reader.town, *message.item);
    }
    return view;
}

ZarnOffer Describe(const Reader& reader, const Offer& offer) {
    Realm& realm = reader.realm;
    // The rate belongs to the pair, not to the reader, so buyer and seller see the same fee. Old
    // clan mates get 0, which also sets feeFree.
    const int feePercent = FeePercentBetween(realm, offer.buyer, offer.seller);
    return {.id = offer.id,
            .iAmBuyer = offer.buyer == reader.hero.account,
            .buyer = NameOf(realm, offer.buyer),
            .seller = NameOf(realm, offer.seller),
            .buyerAcc = offer.buyer,
            .sellerAcc = offer.seller,
            .status = Data::ToString(offer.status),
            .currency = Data::ToString(offer.price.currency),
            .price = offer.price.amount,
            .fee = FeeOn(offer.price.amount, feePercent),
            .feeFree = feePercent == 0,
            .leftMin = MinutesBetween(realm.clock.Now(), offer.expires),
            .item = ItemView(reader.hero, reader.town, offer.item)};
}

void DescribeThreads(const Reader& reader, const std::vector<Offer>& offers, ZarnPmState& state) {
    Realm& realm = reader.realm;
    for (const Thread& thread : ThreadsOf(realm, reader.hero.account)) {
        // Only open offers count for the list, while OpenThread shows the partner's offers
        // whatever their status.
        const auto isOpenHere = [&](const Offer& offer) {
            return offer.status == OfferStatus::open &&
                   offer.PartnerOf(reader.hero.account) == thread.partner;
        };
        state.unreadTotal += thread.unread;
        state.threads.push_back(
            {.partner = thread.partner,
             .name = NameOf(realm, thread.partner),
             .last = thread.last,
             .unread = thread.unread,
             .openOffers = static_cast<int>(std::ranges::count_if(offers, isOpenHere)),
             .ageMin = MinutesBetween(thread.time, realm.clock.Now()),
             .online = IsThere(realm, thread.partner)});
    }
    // The screen shows ten, so those that wait for the player come first.
    std::ranges::stable_partition(state.threads, [](const ZarnPmThread& thread) {
        // A stable partition keeps the order of ThreadsOf within both groups: quiet A, B with two
        // unread and C with an open offer come out as B, C, A.
        return thread.unread > 0 || thread.openOffers > 0;
    });
}

void OpenThread(const Reader& reader, const std::vector<Offer>& offers, AccountId partner,
                ZarnPmState& state) {
    Realm& realm = reader.realm;
    const AccountId player = reader.hero.account;
    state.partner = partner;
    state.partnerName = NameOf(realm, partner);
    state.partnerOnline = IsThere(realm, partner);
    state.feeFreeWithPartner = AreOldClanMates(realm, player, partner);
    for (const Message& message : MessagesBetween(realm, player, partner)) {
        state.messages.push_back(Describe(reader, message));
    }
    for (const Offer& offer : offers) {
        if (offer.PartnerOf(player) == partner) {
            state.offers.push_back(Describe(reader, offer));
        }
    }
}

}  // namespace

ZarnPmState MailboxFor(Realm& realm, AccountId player, AccountId partner) {
    const MailRules& rules = MailRulesOf(realm);
    const Reader reader{realm, LoadHero(realm, player), LoadTown(realm, player)};
    // Read once, because the counts per thread and the opened conversation both filter this list.
    const std::vector<Offer> offers = OffersOf(realm, player);
    ZarnPmState state{.phrases = rules.phrases,
                      .feePct = MarketRulesOf(realm).feePercent,
                      .guildRule = ClanRuleFor(realm, player),
                      .offerHours = rules.offerHours,
                      .silver = reader.hero.silver,
                      .knb = reader.town.stock.gems};
    DescribeThreads(reader, offers, state);
    // Players cannot open a conversation with themselves or with an unknown account. The list is
    // filled all the same, and the partner fields keep their defaults.
    if (partner != player && FindAccount(realm, partner)) {
        OpenThread(reader, offers, partner, state);
    }
    return state;
}

}  // namespace Orvessa::Keepwright::Server
