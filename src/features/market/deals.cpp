/*
 * Turns what the player has set on a tab's desk into requests, and the server's answers into state
 * that the tabs can draw. Operations go out as short strings, with compound values joined by
 * colons. A full answer passes through `Accept`, which replaces `state` and reports any outcome.
 * Only then is the wallet copied to `MarketCounter` and `changed` raised, so listeners find
 * everything up to date. Whatever is needed from the old state must therefore be taken before
 * `Accept`.
 */
#include "features/market/deals.hpp"

#include <algorithm>

#include <fmt/ranges.h>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "engine/text/rich_text.hpp"
#include "features/market/deal_parts.hpp"
#include "features/market/market.hpp"
#include "services/audio/sfx.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::size_t kRequestIdDigits = 20;
// Stands in while there is no trade state, or while the state gives a limit below 1.
constexpr int kUsualMostItems = 6;

}  // namespace

void MarketCounter::Say(bool ok, std::string message) {
    if (!ZARN_Market::IsOpen() && !message.empty()) {
        Toast(Untagged(message));
    }
    // An empty message replaces the old one too, so a line never outlives the deal it belongs to.
    lastOk = ok;
    lastMessage = std::move(message);
}

void MarketModel::Send(MarketOperation operation, std::string_view a, std::string_view b,
                       std::string_view c) const {
    // Qualified because this class's own `Send` hides the channel's. The fresh id makes two calls
    // with equal strings two separate orders.
    FeatureChannel::Send(operation, a, b, c, NewRequestId(kRequestIdDigits));
}

void MarketModel::SendView() const {
    // The catalogue is asked for only until one is held; `OnPacket` carries it over from answer to
    // answer.
    const bool hasCatalogue = state && !state->catalog.empty();
    Send(MarketOperation::View, desk.cat, "", hasCatalogue ? "" : "catalog");
}

void MarketModel::OnPacket(ZarnMarketState answer) {
    // An answer without a catalogue inherits the one already held. This has to come before
    // `Accept`, which replaces the state it is taken from.
    if (answer.catalog.empty() && state) {
        answer.catalog = std::move(state->catalog);
    }
    Accept(std::move(answer));
    answeredAt_ = Time::Unscaled();
    ShowPremiumBalance(state->knb);
    MarketCounter::knb = state->knb;
    MarketCounter::silver = state->silver;
    changed.Raise();
}

int MarketModel::SecondsToNewGoods() const {
    // Whole seconds since the answer are subtracted: with 90 to go and 30.6 passed, 60 are left.
    // From 90 on, the result stays at 0.
    const int passed = FloorToInt(Time::Unscaled() - answeredAt_);
    return state ? std::max(0, state->nextRefreshSec - passed) : 0;
}

std::string MarketModel::CatNameAt(std::size_t index) const {
    // There may be fewer names than categories: with 5 keys and 3 names, index 4 yields the key.
    // Needs a state, which `CatName` checks before it calls this.
    return InRange(static_cast<std::int64_t>(index), state->categoryNames)
               ? state->categoryNames[index]
               : state->categories.at(index);
}

std::string MarketModel::CatName(std::string_view category) const {
    if (state) {
        const auto found = std::ranges::find(state->categories, category);
        if (found != state->categories.end()) {
            return CatNameAt(static_cast<std::size_t>(found - state->categories.begin()));
        }
    }
    return std::string(category);
}

// The result points into the catalogue of the current state, so look it up again after an answer
// rather than keeping it.
const ZarnCatalogEntry* MarketModel::FindKind(std::string_view key) const {
    if (!state) {
        return nullptr;
    }
    return FindIn(state->catalog, key, &ZarnCatalogEntry::key);
}

std::vector<ZarnCatalogEntry> MarketModel::KindsOf(std::string_view category) const {
    if (!state) {
        return {};
    }
    // Filters a copy, so the catalogue in the state stays whole and the kinds keep their order.
    std::vector<ZarnCatalogEntry> kinds = state->catalog;
    std::erase_if(kinds, [category](const ZarnCatalogEntry& kind) {
        return !category.empty() && kind.category != category;
    });
    return kinds;
}

bool AdsDesk::HasTarget() const {
    // An item is looked up in the bag on each call, while a wanted kind only has to be chosen.
    return Sells() ? MarketGoods::FindInBag(rItem) != nullptr : !rKey.empty();
}

// Clears the target of the other kind of ad, so that no stale choice is left behind. Price,
// currency and phrase stay.
void AdsDesk::Write(std::string_view kind) {
    rKind = kind;
    if (Sells()) {
        rKey.clear();
    } else {
        rItem = 0;
    }
}

void AdsModel::RaoList() const {
    RaoSend(AdsOperation::List, desk.raoCat, desk.raoQuery, std::to_string(desk.raoPage));
}

void AdsModel::Search(std::string_view query) {
    desk.raoQuery = query;
    desk.raoPage = 0;
    RaoList();
}

void AdsModel::Post() const {
    // The player's tick counts only while the latest state allows featured ads. Selling item 42
    // for 100 silver, featured and without a phrase, goes out as "ban:42", "bac:100" and "0:1".
    const bool featured = desk.rFeatured && state && state->featuredEnabled;
    RaoSend(AdsOperation::Post,
            desk.Sells() ? fmt::format("ban:{}", desk.rItem) : "mua:" + desk.rKey,
            fmt::format("{}:{}", desk.rCur, desk.rPrice),
            fmt::format("{}:{}", desk.rPhrase, featured ? 1 : 0));
}

bool AdsModel::Watches(std::string_view itemKey) const {
    return state && Includes(state->watch, itemKey);
}

AdWaits AdsModel::Waits() const {
    if (!state) {
        return {};
    }
    // Both waits run from the same answer: 30 and 300 seconds become 0 and 255 after 45.2 seconds.
    // Without a state both are 0.
    const int passed = FloorToInt(Time::Unscaled() - answeredAt_);
    return {.any = std::max(0, state->cooldownLeft - passed),
            .featured = std::max(0, state->featuredCooldownLeft - passed)};
}

// Pushes and ticker lines return before `Accept`, so they leave the board on show, the wallet and
// the desk's page alone.
void AdsModel::OnRaoPacket(AdsOperation operation, ZarnRaoState answer) {
    if (operation == AdsOperation::Pushed) {
        TakePush(answer);
        outdated.Raise();
        return;
    }
    if (operation == AdsOperation::Ticker) {
        tickerLine.Raise(answer);
        return;
    }
    Accept(std::move(answer));
    answeredAt_ = Time::Unscaled();
    MarketCounter::silver = state->silver;
    if (state->hasResult && state->ok) {
        outdated.Raise();  // the page on show is asked for again
    } else {
        desk.raoPage = state->page;  // the board may have fewer pages by now
    }
    changed.Raise();
}

void AdsModel::TakePush(const ZarnRaoState& answer) {
    const bool watched = answer.pushReason == "watch";
    // Counted before the check for an ad, so a push that carries none counts as well.
    ++(watched ? raoPushWatch : raoPushBoard);
    const std::string about =
        answer.push ? fmt::format("{} {}", answer.push->id, answer.push->itemKey) : "?";
    Log::Info("[RAO] day {} tin {}", answer.pushReason, about);
    if (!answer.push) {
        return;
    }
    lastPush = *answer.push;
    if (watched) {
        Toast(fmt::format("[THEO DÕI] {} {} {} — {}", Literal(lastPush->seller),
                          lastPush->kind == "ban" ? "rao bán" : "cần mua",
                          Untagged(lastPush->itemName),
                          MarketWords::Price(lastPush->price, lastPush->currency)));
    }
}

// Partner 0 means that no conversation is chosen, and the list is asked for instead.
void MailModel::SendOpen() const {
    if (desk.pmPartner >= 1) {
        PmSend(MailOperation::Open, std::to_string(desk.pmPartner));
    } else {
        PmSend(MailOperation::List);
    }
}

void MailModel::Pick(std::int64_t partner) {
    desk.pmPartner = partner;
    // A half-written offer concerns the previous partner's item, so it does not follow into
    // another conversation.
    desk.ofItem.reset();
    SendOpen();
}

void MailModel::WriteOffer(std::int64_t partner, std::optional<ZarnItem> item) {
    desk.ofSeller = item ? partner : 0;
    desk.ofItem = std::move(item);
}

// Needs an item on the desk, put there by `WriteOffer`. The item is reset only after its id has
// gone into the request; currency and price remain for the next offer.
void MailModel::SendOffer() {
    PmSend(MailOperation::Offer, std::to_string(desk.ofSeller), std::to_string(desk.ofItem->id),
           fmt::format("{}:{}", desk.ofCur, desk.ofPrice));
    desk.ofItem.reset();
}

void MailModel::OnPmPacket(ZarnPmState answer) {
    // A notice only updates the unread count and keeps the state. With 3 unread, a notice without
    // a total makes 4, and one with a total of 7 makes 7.
    if (!answer.notify.empty()) {
        Toast("[THƯ] " + Untagged(answer.notify));
        // The notice at sign-in stands for all letters that wait, and says how many.
        desk.pmUnread = answer.unreadTotal > 0 ? answer.unreadTotal : desk.pmUnread + 1;
        outdated.Raise();
    } else {
        desk.pmUnread = answer.unreadTotal;
        Accept(std::move(answer));
        MarketCounter::knb = state->knb;
        MarketCounter::silver = state->silver;
    }
    changed.Raise();
}

bool TradeDesk::Holds(std::int64_t item) const {
    return Includes(trItems, item);
}

void TradeDesk::Toggle(std::int64_t item, int most) {
    // Removal is tried first, so an item can be taken out of a full offer. With 6 of 6 chosen, a
    // new id is ignored.
    if (std::erase(trItems, item) == 0 && Count(trItems) < most) {
        trItems.push_back(item);
    }
}

// The recipient of a gift stays chosen.
void TradeDesk::ClearOffer() {
    trItems.clear();
    trKnb = 0;
    trBac = 0;
}

std::string TradeDesk::ItemList() const {
    return fmt::format("{}", fmt::join(trItems, ","));
}

int TradeModel::MostItems() const {
    return state && state->maxItems >= 1 ? state->maxItems : kUsualMostItems;
}

void TradeModel::SendOffer() const {
    TradeSend(TradeOperation::Offer, desk.ItemList(), std::to_string(desk.trKnb),
              std::to_string(desk.trBac));
}

// Locking may take two steps. If the server already shows this offer, the lock goes out at once.
// Otherwise the offer is sent and a copy of the desk kept, and `FinishLocking` sends the lock when
// an answer shows it.
void TradeModel::Lock() {
    if (IsOfferUp()) {
        TradeSend(TradeOperation::Lock, "1");
    } else {
        SendOffer();
        toLock_ = desk;
    }
}

bool TradeModel::IsOfferUp() const {
    // Items are compared by id in any order, so 3,8 matches 8,3; both amounts must be equal too.
    return state && std::ranges::is_permutation(state->myItems, desk.trItems, {}, &ZarnItem::id) &&
           state->myKnb == desk.trKnb && state->myBac == desk.trBac;
}

void TradeModel::FinishLocking() {
    if (!toLock_ || !state->hasResult) {
        return;
    }
    // A refusal, or any change to the desk since the press, gives up the lock, so the player never
    // locks something other than what he saw. The comparison covers the gift fields as well.
    const bool isWanted = state->ok && *toLock_ == desk;
    if (isWanted && IsOfferUp()) {
        TradeSend(TradeOperation::Lock, "1");
        // Or the next press would meet "MỞ KHOÁ" in its place.
        MarketCounter::lock.WaitFor({RequestsID::TRADE, static_cast<int>(TradeOperation::Lock)});
    }
    // An earlier offer may be answered first.
    if (!isWanted || IsOfferUp()) {
        toLock_.reset();
    }
}

void TradeModel::SendGift() {
    TradeSend(TradeOperation::Gift, std::to_string(desk.giftTo), desk.ItemList(),
              fmt::format("{}:{}", desk.trKnb, desk.trBac));
    desk.ClearOffer();
}

void TradeModel::OnTradePacket(ZarnTradeState answer) {
    // Copied into a string, because `Status` returns a view into the state that `Accept` replaces.
    const std::string statusBefore(Status());
    Accept(std::move(answer));
    MarketCounter::knb = state->walletKnb;
    MarketCounter::silver = state->walletBac;
    if (state->hasResult && !state->ok && !state->message.empty()) {
        Toast(Untagged(state->message));
    }
    // A gift can arrive without an outcome, in which case `Accept` has not refreshed the
    // belongings.
    if (!state->gift.empty()) {
        ZARN_Sfx::Ui("eco_gift", 0.8f, 1);
        Toast(Untagged(state->gift));
        RefreshBelongings();
    }
    // Only the change to "incoming" is announced; further answers with that status stay silent.
    if (state->status == "incoming" && statusBefore != "incoming") {
        ZARN_Sfx::Ui("ui_notify", 0.7f, 1);
        Toast(Literal(state->partner) + " mời bạn GIAO DỊCH — mở CHỢ · GIAO DỊCH để xem.");
    }
    // Comes before `FinishLocking`, since it drops a pending lock that belongs to no open trade or
    // to an earlier one.
    FollowTrade(statusBefore);
    FinishLocking();
    changed.Raise();
}

void TradeModel::Forget() {
    // Must be read before the state is reset. An offer prepared outside a trade, such as a gift,
    // survives.
    if (!Status().empty()) {
        desk.ClearOffer();
    }
    toLock_.reset();
    state.reset();
    changed.Raise();
}

void TradeModel::FollowTrade(std::string_view statusBefore) {
    const bool hasJustOpened = state->status == "open" && statusBefore != "open";
    if (state->status != "open" || hasJustOpened) {
        toLock_.reset();
    }
    // Fills an empty desk with what the server already holds. After `Forget` the old status is
    // empty, so a trade still open counts as just opened and its offer comes back. Anything the
    // player has prepared is not overwritten.
    if (hasJustOpened && desk.IsOfferEmpty()) {
        for (const ZarnItem& item : state->myItems) {
            desk.trItems.push_back(item.id);
        }
        desk.trKnb = state->myKnb;
        desk.trBac = state->myBac;
    }
    // Clears only when a trade or invitation ends; an empty status that was empty before leaves a
    // gift in preparation alone.
    if (state->status.empty() && !statusBefore.empty()) {
        desk.ClearOffer();
    }
    DropMissingItems();
}

void TradeModel::DropMissingItems() {
    // Without a client state the bag cannot be judged, so nothing is dropped.
    if (ZARN_SliceClient::state) {
        std::erase_if(desk.trItems, [this](std::int64_t item) {
            const bool isUp = state && FindById(state->myItems, item) != nullptr;
            return !isUp && MarketGoods::FindInBag(item) == nullptr;
        });
    }
}

}  // namespace Orvessa::Keepwright
