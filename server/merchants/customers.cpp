/*
 * Plays the computer players' side of the market, the mail, the ads and live trade. ServeCustomers
 * makes one round: it buys at most one listing, fills at most one request, then answers offers,
 * letters and ads in limited batches. Prices are weighed against BidFor when a bot buys and
 * against AskFor or LowestAsk when it sells, and a bot gets its silver just before it has to pay.
 * ContinueTrades moves live trades on by a step per call, working from the state of the trade
 * alone, so nothing has to be remembered between calls.
 */
#include "server/merchants/customers.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "server/ads/ads.hpp"
#include "server/battle/bots.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/luck.hpp"
#include "server/ledger/holds.hpp"
#include "server/mail/messages.hpp"
#include "server/mail/offers.hpp"
#include "server/market/deals.hpp"
#include "server/merchants/stock.hpp"
#include "server/trade/steps.hpp"
#include "server/trade/trades.hpp"

namespace Orvessa::Keepwright::Server {

// ---- Buying and answering

namespace {

// The least age of a listing, request or ad before a bot takes it up. Listings and requests wait
// up to 7 * 12 = 84 seconds longer.
constexpr double kSecondsToDecide = 30.0;
/// Some deals take longer than others: a multiple of this, by their number.
constexpr std::int64_t kTicksOfDoubt = 12 * TimeSpan::kTicksPerSecond;
// Offers and letters wait only this long, with no extra doubt.
constexpr double kSecondsToReply = 6.0;
/// Of each sort, in one look around: however much there is, the rooms must not stand still.
constexpr int kMostRows = 20;

// Loads the hero afresh, so goods taken earlier in the same round count.
bool HasRoom(Realm& realm, AccountId bot) {
    return !LoadHero(realm, bot).IsBagFull();
}

/// Nobody when the one who thought of it has a full bag. Another look will bring another one.
std::optional<AccountId> AnyBotWithRoom(Realm& realm) {
    // value() throws on an empty bots table, so there must be at least one bot before a round
    // runs.
    const AccountId bot = realm.db.FirstRow("SELECT account FROM bots ORDER BY random() LIMIT 1")
                              .value()
                              .Long("account");
    return HasRoom(realm, bot) ? std::optional(bot) : std::nullopt;
}

// Rows stamped at or before this moment are at least that many seconds old.
DateTime Ago(Realm& realm, double seconds) {
    return realm.clock.Now() - TimeSpan::FromSeconds(seconds);
}

/// Their purses are never the reason for a refusal.
void Fund(Realm& realm, AccountId bot, const Money& price) {
    // The whole price comes on top of what the bot has; its balance isn't looked at.
    Give(realm, bot, price, Cause::bots);
}

// The buyer is drawn before the search, so a draw with a full bag ends this step for the round.
// Only listings of people, priced in silver, are looked at.
void BuyAListing(Realm& realm) {
    const std::optional<AccountId> buyer = AnyBotWithRoom(realm);
    if (!buyer) {
        return;
    }
    // The hold's number spreads the deals out: hold 13 gives 13 % 8 = 5, so 60 seconds of doubt,
    // and the listing is taken up 90 seconds after it was listed. The random order keeps a block
    // of overpriced listings from filling the batch each time.
    for (const Row& row :
         realm.db.Rows(R"(
             SELECT hold FROM listings WHERE seller NOT IN (SELECT account FROM bots)
             AND currency = 'bac' AND listed + hold % 8 * ? <= ? AND expires > ?
             ORDER BY random() LIMIT ?)",
                       kTicksOfDoubt, Ago(realm, kSecondsToDecide), realm.clock.Now(), kMostRows)) {
        const Listing listing = FindListing(realm, row.Long("hold")).value();
        // The bid is for the whole stack. Three pieces with a shop price of 20 bid 3 * 60 = 180,
        // so a listing at 180 is bought and one at 181 is passed over.
        if (listing.price.amount <= BidFor(realm, HeldIn(realm, listing.id).item.value())) {
            Fund(realm, *buyer, listing.price);
            BuyListing(realm, *buyer, listing.id);
            // One purchase a round; the other rows wait for a later round and a new draw.
            return;
        }
    }
}

// Requests in either currency count, since the price is turned into silver before it is compared.
void FillARequest(Realm& realm) {
    const std::optional<AccountId> seller = AnyBotWithRoom(realm);
    if (!seller) {
        return;
    }
    for (const Row& row :
         realm.db.Rows(R"(
             SELECT hold FROM buy_requests WHERE buyer NOT IN (SELECT account FROM bots)
             AND posted + hold % 8 * ? <= ? AND expires > ? ORDER BY random() LIMIT ?)",
                       kTicksOfDoubt, Ago(realm, kSecondsToDecide), realm.clock.Now(), kMostRows)) {
        const BuyRequest request = FindBuyRequest(realm, row.Long("hold")).value();
        const ItemKind& kind = ItemKindOf(realm, request.itemKey);
        // The ware is made only after the price has passed, so a request that is too low leaves no
        // item behind. Two gems are worth 100 silver and meet a lowest ask of 78; one gem, worth
        // 50, doesn't.
        if (SilverWorth(request.price) >= LowestAsk(realm, kind)) {
            FillBuyRequest(realm, *seller, request.id,
                           GiveNew(realm, *seller, kind.key, Cause::bots).id);
            return;
        }
    }
}

void AnswerOffers(Realm& realm) {
    for (const Row& row :
         realm.db.Rows(R"(
             SELECT id FROM offers WHERE seller IN (SELECT account FROM bots)
             AND status = ? AND made <= ? ORDER BY id LIMIT ?)",
                       OfferStatus::open, Ago(realm, kSecondsToReply), kMostRows)) {
        // Read again because the rows were chosen before the loop, and accepting one offer can
        // change the standing of a later one.
        const Offer offer = FindOffer(realm, row.Long("id")).value();
        if (offer.status != OfferStatus::open) {
            continue;  // an earlier one got the item
        }
        // There is no haggling: an offer equal to the ask is accepted, one silver less is
        // declined.
        if (SilverWorth(offer.price) >= AskFor(realm, offer.item)) {
            AcceptOffer(realm, offer.seller, offer.id);
        } else {
            DeclineOffer(realm, offer.seller, offer.id);
        }
    }
}

// The bot is the buyer here and bids its full BidFor for the stack at once.
void OfferFor(Realm& realm, AccountId bot, AccountId seller, const OwnedItem& item) {
    const Money price{Currency::bac, BidFor(realm, item)};
    Fund(realm, bot, price);
    MakeOffer(realm, bot, seller, item.id, price);
}

/// Whether the player came for something of the trader's, and did not bring him something.
bool CameToBuy(Realm& realm, AccountId trader, const std::vector<Message>& letters) {
    const auto isOfADeal = [](const Message& letter) { return letter.kind != MessageKind::phrase; };
    // Searched from the back, as the newest letter is last; phrases are skipped because they don't
    // tell who sells.
    const auto last = std::find_if(letters.rbegin(), letters.rend(), isOfADeal);
    if (last == letters.rend()) {
        return true;  // by an ad
    }
    // The offer's seller decides when the offer can be found. Otherwise only a letter of kind have
    // from the trader himself means that the player came to buy.
    const std::optional<Offer> offer = FindOffer(realm, last->offer);
    return offer ? offer->seller == trader
                 : last->kind == MessageKind::have && last->sender == trader;
}

/// The phrase with which a trader answers whatever the player says of a deal. None while he has
/// something to sell and waits for a bid: then it depends on what he is asked.
std::optional<int> StandOf(Realm& realm, AccountId trader, AccountId player) {
    // These are places in MailRules::phrases, so the list there can't be reordered without
    // changing them.
    constexpr int kThinking = 6;
    constexpr int kWaiting = 7;
    constexpr int kSold = 8;
    constexpr int kFarewell = 10;
    const std::vector<Offer> offers = OffersOf(realm, player);
    const auto hasBid = [&](AccountId buyer, AccountId seller) {
        return std::ranges::any_of(offers, [=](const Offer& offer) {
            return offer.status == OfferStatus::open && offer.buyer == buyer &&
                   offer.seller == seller;
        });
    };
    // Open bids are tested before letters and ads, and the player's own bid before the trader's,
    // so with both open the answer is kThinking.
    if (hasBid(player, trader)) {
        return kThinking;
    }
    if (hasBid(trader, player)) {
        return kWaiting;
    }
    const std::vector<Message> letters = MessagesBetween(realm, trader, player);
    const std::vector<Ad> ads = AdsBy(realm, trader);
    const auto stillSells = [&](const Message& letter) {
        return letter.sender == trader && letter.item && StillHas(realm, trader, *letter.item);
    };
    // The trader has something to sell: an ad of kind ban, or a ware he once wrote about and still
    // has. AnswerTo then falls back on the fixed answer.
    if (std::ranges::count(ads, AdKind::ban, &Ad::kind) > 0 ||
        std::ranges::any_of(letters, stillSells)) {
        return std::nullopt;
    }
    // Ads of kind ban have returned above, so what is left here is an ad of another kind.
    if (!ads.empty()) {
        return kWaiting;
    }
    return CameToBuy(realm, trader, letters) ? kSold : kFarewell;
}

/// Empty for what is no phrase.
std::string AnswerTo(Realm& realm, AccountId trader, AccountId player, std::string_view text) {
    constexpr int kFirstOfADeal = 2;
    constexpr int kLastOfADeal = 7;
    const MailRules& rules = MailRulesOf(realm);
    // A text that isn't in the list gets the index just past its end. That index must lie outside
    // tradersAnswers too for the answer to be empty.
    const auto phrase = std::ranges::find(rules.phrases, text) - rules.phrases.begin();
    if (phrase >= kFirstOfADeal && phrase <= kLastOfADeal) {
        // With no stand the code goes on to the answer at the phrase's own index: phrase 3 gets
        // tradersAnswers[3].
        if (const std::optional<int> stand = StandOf(realm, trader, player)) {
            return rules.phrases.at(*stand);
        }
    }
    return InRange(phrase, rules.tradersAnswers) ? rules.tradersAnswers[phrase] : "";
}

// The roles turn round: the receiver of the message is the bot, who now writes or bids to its
// sender.
void Reply(Realm& realm, const Message& message) {
    if (message.kind == MessageKind::have && message.item) {
        // The player may have parted with the item since he wrote; then the bot stays silent.
        if (!StillHas(realm, message.sender, *message.item)) {
            return;
        }
        OfferFor(realm, message.receiver, message.sender, *message.item);
    } else if (message.kind == MessageKind::phrase) {
        std::string answer = AnswerTo(realm, message.receiver, message.sender, message.text);
        if (!answer.empty() && !HasFullMailbox(realm, message.sender, message.receiver)) {
            SendMessage(realm, {.sender = message.receiver,
                                .receiver = message.sender,
                                .text = std::move(answer)});
        }
    }
}

// DISTINCT makes one row of a conversation, so three unread letters from one player bring one
// reply, to the latest.
void AnswerLetters(Realm& realm) {
    for (const Row& row : realm.db.Rows(R"(
             SELECT DISTINCT sender, receiver FROM messages
             WHERE receiver IN (SELECT account FROM bots) AND NOT read AND sent <= ?
             ORDER BY random() LIMIT ?)",
                                        Ago(realm, kSecondsToReply), kMostRows)) {
        const AccountId bot = row.Long("receiver");
        const AccountId player = row.Long("sender");
        const Message latest = MessagesBetween(realm, bot, player).back();
        // Skipped before MarkRead, so the letter stays unread and comes up again in a later round.
        if (latest.kind == MessageKind::have && !HasRoom(realm, bot)) {
            continue;  // it answers once it has sold something
        }
        // Marked even when no reply follows; otherwise the same conversation would come back every
        // round and take up room in the batch.
        MarkRead(realm, bot, player);
        // No reply when the bot wrote last, nor to another bot, or two of them could go on
        // answering each other.
        if (latest.receiver == bot && !IsBot(realm, player)) {
            Reply(realm, latest);
        }
    }
}

// A letter from any bot since the ad was posted counts, whatever it was about.
bool HasHeardFromABot(Realm& realm, const Ad& ad) {
    return realm.db
        .FirstRow(R"(SELECT 1 FROM messages WHERE receiver = ? AND sent >= ?
                     AND sender IN (SELECT account FROM bots))",
                  ad.account, ad.posted)
        .has_value();
}

/// A fair ad brings one letter.
void AnswerAds(Realm& realm) {
    for (const Ad& ad : DrawAdsOfPeople(realm, Ago(realm, kSecondsToDecide), kMostRows)) {
        // A new bot is drawn for each ad, so a full bag costs only this one ad.
        const std::optional<AccountId> bot = AnyBotWithRoom(realm);
        if (!bot || HasHeardFromABot(realm, ad) || HasFullMailbox(realm, ad.account, *bot)) {
            continue;
        }
        const ItemKind& kind = ItemKindOf(realm, ad.itemKey);
        // An ad with an item sells, and the bot offers exactly the price asked, not its higher
        // bid. An ad without one seeks a kind, and the ware is made once the price reaches
        // LowestAsk.
        if (ad.item && ad.price.currency == Currency::bac &&
            ad.price.amount <= BidFor(realm, *ad.item)) {
            Fund(realm, *bot, ad.price);
            MakeOffer(realm, *bot, ad.account, ad.item->id, ad.price);
        } else if (!ad.item && SilverWorth(ad.price) >= LowestAsk(realm, kind)) {
            SendHave(realm, *bot, ad.account, GiveNew(realm, *bot, kind.key, Cause::bots).id);
        }
    }
}

}  // namespace

// Offers come before letters, so a phrase about a bid that was just settled is answered by the new
// state of things.
void ServeCustomers(Realm& realm) {
    BuyAListing(realm);
    FillARequest(realm);
    AnswerOffers(realm);
    AnswerLetters(realm);
    AnswerAds(realm);
}

// ---- Live trade

namespace {

/// What a trader puts up against the player's side.
struct Counter {
    // Ids of the trader's own wares; CounterTo puts in one at most.
    std::vector<std::int64_t> items;
    // Above 0 only when the player gives items and no money.
    std::int64_t silver = 0;
    std::string wish;  ///< what the player must do to have it; empty once the deal is fair
};

/// The dearest that `worth` buys, or the cheapest of all when it buys none.
const OwnedItem* PickWare(Realm& realm, Hero& trader, std::int64_t worth) {
    const OwnedItem* best = nullptr;
    const OwnedItem* cheapest = nullptr;
    for (const OwnedItem& item : trader.items) {
        // What can't be moved can't be traded, so it is neither best nor cheapest.
        if (FindMovable(trader, item.id) == nullptr) {
            continue;
        }
        const std::int64_t ask = AskFor(realm, item);
        if (ask <= worth && (best == nullptr || ask > AskFor(realm, *best))) {
            best = &item;
        }
        if (cheapest == nullptr || ask < AskFor(realm, *cheapest)) {
            cheapest = &item;
        }
    }
    // Points into trader.items, so the hero must outlive it. Null when nothing can be moved.
    return best != nullptr ? best : cheapest;
}

/// For items alone it pays silver; money buys one of its wares.
Counter CounterTo(Realm& realm, AccountId trader, const Bundle& theirs) {
    // Gems count at their silver worth. Whether there is money is settled before the items are
    // added, since that alone decides between paying silver and giving a ware.
    std::int64_t worth = theirs.bac + SilverWorth({Currency::knb, theirs.knb});
    const bool hasMoney = worth > 0;
    for (const OwnedItem& item : theirs.items) {
        worth += BidFor(realm, item);
    }
    if (!theirs.items.empty() && !hasMoney) {
        return {.silver = worth};
    }
    Hero hero = LoadHero(realm, trader);
    const OwnedItem* ware = PickWare(realm, hero, worth);
    if (ware == nullptr) {
        return {.wish = "Tôi hết hàng rồi, hãy đưa đồ để tôi mua."};
    }
    // A ware asked at 130 against a worth of 100 leaves 30 missing: it is put up all the same,
    // with a wish for the 30. At 0 or below the wish is empty, and no change is given.
    const Money missing{Currency::bac, AskFor(realm, *ware) - worth};
    return {.items = {ware->id},
            .wish = missing.amount <= 0 ? ""
                                        : fmt::format("Hãy đưa thêm {} để lấy {}.",
                                                      Written(missing), ItemName(realm, *ware))};
}

bool IsUp(const Bundle& offer, const Counter& counter) {
    return offer.bac == counter.silver &&
           std::ranges::equal(offer.items, counter.items, {}, &OwnedItem::id);
}

// Only the gap is given: for 500 with 200 in the purse, 300.
bool PutUp(Realm& realm, AccountId trader, const Counter& counter) {
    const std::int64_t missing = counter.silver - BalanceOf(realm, trader, Currency::bac);
    if (missing > 0) {
        Fund(realm, trader, {Currency::bac, missing});
    }
    return OfferInTrade(realm, trader, PackBundle(realm, trader, counter.items, 0, counter.silver))
        .ok;
}

void Say(Realm& realm, AccountId player, std::string wish) {
    PushTrade(realm, player, Refused(std::move(wish)));
}

// Takes at most one step a call, chosen from what both sides show now, so a player who changes his
// offer halfway simply leads to another branch next time.
void Continue(Realm& realm, Trade& trade, AccountId trader) {
    if (!trade.open) {
        AcceptTrade(realm, trader);
        return;
    }
    const TradeSide& mine = trade.SideOf(trader);
    const TradeSide& theirs = trade.PartnerOf(trader);
    const Counter counter = CounterTo(realm, trader, theirs.offer);
    if (!IsUp(mine.offer, counter)) {
        if (!PutUp(realm, trader, counter)) {
            return;
        }
        // Said only when the counter has just changed, so the player doesn't hear the same wish at
        // each step.
        if (!counter.wish.empty()) {
            Say(realm, theirs.account, counter.wish);
        } else if (theirs.locked) {
            Say(realm, theirs.account, "Tôi đã đổi món đưa ra. Hãy xem rồi khoá lại.");
        }
    } else if (theirs.locked && !counter.wish.empty()) {
        LockTrade(realm, trader, /*lock=*/false);  // so that the player can add to his offer
        Say(realm, theirs.account, counter.wish);
    } else if (theirs.locked && !mine.locked) {
        // Reached only when the counter is up and has no wish, so the trader never locks on an
        // unfair deal.
        LockTrade(realm, trader, /*lock=*/true);
    } else if (trade.AreBothLocked() && !mine.confirmed && SecondsToConfirm(realm, trade) <= 0.0) {
        ConfirmTrade(realm, trader);
    }
}

}  // namespace

// Only the guest's side is tested for a bot; the host is taken as the other party.
void ContinueTrades(Realm& realm) {
    for (Trade& trade : AllTrades(realm)) {
        if (IsBot(realm, trade.guest.account)) {
            Continue(realm, trade, trade.guest.account);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
