/*
 * Answers the PM request, the mailbox where players write to each other and haggle over items, and
 * sends letters that nobody asked for. A request is read as an Order; Act carries it out,
 * PartnerIn settles whose conversation is shown, and MailboxFor then builds the whole state anew,
 * into which Report puts the result. OpenThreads remembers between requests which partner a player
 * has open. Besides, signing in brings a notice of unread letters, market deals become messages
 * between the two sides, and a timed job expires offers.
 */
#include <algorithm>

#include "core/numbers.hpp"
#include "data/market_state.hpp"
#include "server/accounts/account.hpp"
#include "server/clan/clans.hpp"
#include "server/frame/realm.hpp"
#include "server/hero/item_view.hpp"
#include "server/ledger/holds.hpp"
#include "server/mail/messages.hpp"
#include "server/mail/offers.hpp"
#include "server/market/deals.hpp"
#include "server/market/partners.hpp"
#include "server/market/rules.hpp"
#include "server/topics.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// ---- The mailbox as its owner sees it

int MinutesBetween(DateTime from, DateTime to) {
    // Part minutes are dropped, so 90 seconds count as 1. A time that has already passed gives 0,
    // as for an offer that is due but not yet expired.
    return std::max(0, FloorToInt((to - from).TotalMinutes()));
}

/// The one who looks, read once.
struct Reader {
    // The realm is shared, but hero and town are copies from the start of the answer, so
    // describing many items does not load them again. A change made after that does not show in
    // them.
    Realm& realm;
    Hero hero;
    Town town;
};

/// What the partner has to sell stays with the message only while it is still there.
ZarnPmMsg Describe(const Reader& reader, const Message& message) {
    ZarnPmMsg view{.id = message.id,
                   .mine = message.sender == reader.hero.account,
                   .kind = Data::ToString(message.kind),
                   .text = TextFor(message, reader.hero.account),
                   .ageMin = MinutesBetween(message.sent, reader.realm.clock.Now()),
                   .offerId = message.offer};
    // It is the sender who must still have the item, also when the reader is the sender. Otherwise
    // the item fields stay at their defaults, and the text is shown alone.
    if (message.item && StillHas(reader.realm, message.sender, *message.item)) {
        view.itemId = message.item->id;
        view.item = ItemView(reader.hero, reader.town, *message.item);
    }
    return view;
}

ZarnOffer Describe(const Reader& reader, const Offer& offer) {
    Realm& realm = reader.realm;
    // The percentage depends on the pair, not on the offer, and is looked up now: a change between
    // the two shows in offers already made.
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
        const auto isOpenHere = [&](const Offer& offer) {
            // Offers of all partners come in one list, so both the partner and the status are
            // compared. Closed offers do not count.
            return offer.status == OfferStatus::open &&
                   offer.PartnerOf(reader.hero.account) == thread.partner;
        };
        // Summed over all conversations, also those that find no place on the screen.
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
        // Stable, so both groups keep the order in which ThreadsOf gave them. Of A with nothing
        // waiting, B with 2 unread and C with an open offer, the result is B, C, A.
        return thread.unread > 0 || thread.openOffers > 0;
    });
}

// The caller has made sure that the partner exists and is not the player himself.
void OpenThread(const Reader& reader, const std::vector<Offer>& offers, AccountId partner,
                ZarnPmState& state) {
    Realm& realm = reader.realm;
    const AccountId player = reader.hero.account;
    state.partner = partner;
    state.partnerName = NameOf(realm, partner);
    state.partnerOnline = IsThere(realm, partner);
    state.feeFreeWithPartner = AreOldClanMates(realm, player, partner);
    // The clan's rule is shown to all clan mates, while freedom from the fee has its own test
    // above, so neither may be derived from the other.
    if (AreClanMates(realm, player, partner)) {
        state.guildRule = ClanRuleFor(realm, player);
    }
    for (const Message& message : MessagesBetween(realm, player, partner)) {
        state.messages.push_back(Describe(reader, message));
    }
    for (const Offer& offer : offers) {
        // Unlike the count in the list of conversations, this takes offers of whatever status
        // OffersOf returned.
        if (offer.PartnerOf(player) == partner) {
            state.offers.push_back(Describe(reader, offer));
        }
    }
}

/// `partner` 0 opens none.
ZarnPmState MailboxFor(Realm& realm, AccountId player, AccountId partner) {
    const MailRules& rules = MailRulesOf(realm);
    const Reader reader{realm, LoadHero(realm, player), LoadTown(realm, player)};
    const std::vector<Offer> offers = OffersOf(realm, player);
    ZarnPmState state{.phrases = rules.phrases,
                      .feePct = MarketRulesOf(realm).feePercent,
                      .offerHours = rules.offerHours,
                      .silver = reader.hero.silver,
                      .knb = reader.town.stock.gems};
    DescribeThreads(reader, offers, state);
    // For 0, an unknown id or the player's own, the conversation part stays unfilled and the list
    // alone is sent.
    if (partner != player && FindAccount(realm, partner)) {
        OpenThread(reader, offers, partner, state);
    }
    return state;
}

// ---- The request `PM`

/// The conversation that each player has open: the answers to other orders show it again.
struct OpenThreads {
    std::map<AccountId, AccountId> byPlayer;
};

AccountId PartnerIn(Realm& realm, AccountId player, const Order& order) {
    // A player without an entry gets one with 0, so accepting an offer before any conversation was
    // opened shows none. The reference lets the cases below store and return the partner in one
    // step.
    AccountId& open = realm.State<OpenThreads>().byPlayer[player];
    switch (static_cast<MailOperation>(order.operation)) {
        case MailOperation::List:
            return open = 0;
        case MailOperation::Open:
        case MailOperation::Phrase:
        case MailOperation::Have:
        case MailOperation::Offer:
            // In these operations the first string names the partner. In the others it is the
            // number of an offer and must not replace him: after Open with "12", Accept with "7"
            // still shows the conversation with 12.
            return open = IdIn(order.a);
        default:
            return open;
    }
}

/// Nothing for a look.
std::optional<OrderResult> Act(Realm& realm, AccountId player, const Order& order) {
    // A partner or an offer, depending on the operation. A text that is no number gives 0.
    const std::int64_t id = IdIn(order.a);
    switch (static_cast<MailOperation>(order.operation)) {
        case MailOperation::List:
            return std::nullopt;
        case MailOperation::Open:
            MarkRead(realm, player, id);
            return std::nullopt;
        case MailOperation::Phrase:
            return SendPhrase(realm, player, id, Parse::Int(order.b).value_or(0));
        case MailOperation::Have:
            return SendHave(realm, player, id, IdIn(order.b));
        case MailOperation::Offer:
            // A price that PriceIn turns down is passed on as nothing, so MakeOffer has to deal
            // with its absence.
            return MakeOffer(realm, player, id, IdIn(order.b), PriceIn(order.c));
        case MailOperation::Accept:
            return AcceptOffer(realm, player, id);
        case MailOperation::Decline:
            return DeclineOffer(realm, player, id);
        case MailOperation::Withdraw:
            return WithdrawOffer(realm, player, id);
    }
    // Reached by a number outside the enumeration, since the cast of the client's value checks
    // nothing and the switch has no default.
    return Refused("Yêu cầu không hợp lệ.");
}

void AnswerMail(Request& request) {
    const Order order = Order::ReadFrom(request.packet);
    // Acting comes before the state is built, so that the answer already shows the new message,
    // the changed offer or the letters just marked as read.
    const std::optional<OrderResult> outcome = Act(request.realm, request.account, order);
    const AccountId partner = PartnerIn(request.realm, request.account, order);
    ZarnPmState state = MailboxFor(request.realm, request.account, partner);
    Report(outcome, state);
    request.Answer(order.operation, state);
}

// ---- What comes unasked

/// The client asks for its letters only when the player looks at them.
void TellOfWaitingLetters(Realm& realm, AccountId player) {
    // Nothing is pushed when all is read. The notice uses the form of a List answer but carries
    // only the count and the sentence, no conversations.
    if (const int unread = CountUnread(realm, player); unread > 0) {
        const ZarnPmState notice{
            .unreadTotal = unread,
            .notify = fmt::format("{} thư chưa đọc — mở CHỢ · THƯ để xem.", unread)};
        realm.peers.Push(player, MakeMessage(RequestsID::PM, MailOperation::List, notice));
    }
}

/// A player who is away finds out what the market has sold and bought for him. Only the seller gets
/// money, and so each of the two reads a sentence of his own, under the other's name.
void ReportSales(MarketEvents& market) {
    // The message goes from buyer to seller, so it lands in the conversation of these two. For a
    // filled request below, the roles are reversed and the buyer is the receiver.
    market.sold.Add([](Realm& realm, const Sale& sale) {
        SendMessage(realm, {.sender = sale.buyer,
                            .receiver = sale.seller,
                            .kind = MessageKind::system,
                            .text = fmt::format("Đã mua {} ở chợ, người bán nhận {}.", sale.item,
                                                Written(sale.received)),
                            .textToReceiver = fmt::format("Đã mua {} của bạn ở chợ, bạn nhận {}.",
                                                          sale.item, Written(sale.received))});
    });
    market.filled.Add([](Realm& realm, const Sale& sale) {
        // The sale's note is added only to the buyer's sentence; the seller's own copy leaves it
        // out.
        SendMessage(realm,
                    {.sender = sale.seller,
                     .receiver = sale.buyer,
                     .kind = MessageKind::system,
                     .text = fmt::format("Đã bán {} theo tin cầu mua, bạn nhận {}.", sale.item,
                                         Written(sale.received)),
                     .textToReceiver = fmt::format("Đã bán {} cho bạn theo tin cầu mua, nhận {}.{}",
                                                   sale.item, Written(sale.received), sale.note)});
    });
}

}  // namespace

void InstallMail(Realm& realm) {
    constexpr double kSecondsBetweenExpiries = 10.0;
    MailRulesOf(realm);  // a damaged table stops the start
    AddMessageSchema(realm);
    InstallOffers(realm);
    ReportSales(realm.State<MarketEvents>());
    realm.State<AccountEvents>().signedIn.Add(TellOfWaitingLetters);
    // The wrapper sends fresh state to online owners whose goods an order moved, such as the other
    // side of an accepted offer, after the answer itself.
    realm.router.On(RequestsID::PM, Telling(AnswerMail));
    // Without this the map would keep an entry for everyone who ever used the mailbox, and an old
    // conversation would still count as open later.
    ForgetWhenGone(realm, [](Realm& left, AccountId player) {
        left.State<OpenThreads>().byPlayer.erase(player);
    });
    // An offer may keep its open status for some seconds after its time, shown with 0 minutes left
    // until the job comes round.
    realm.jobs.Every(kSecondsBetweenExpiries, ExpireOffers);
}

}  // namespace Orvessa::Keepwright::Server
