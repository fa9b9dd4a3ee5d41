/*
 * Moves each live trade whose guest is a computer player one step further per call: accept, put up
 * a counter, lock, confirm. The counter is worked out anew from the player's offer every time and
 * compared with what the trader already shows, so a changed offer is noticed without any stored
 * state. Locking and confirming are reached only while the two agree.
 */
#include "server/merchants/handshake.hpp"

#include <algorithm>

#include "server/battle/bots.hpp"
#include "server/hero/item_name.hpp"
#include "server/merchants/prices.hpp"
#include "server/trade/steps.hpp"
#include "server/trade/view.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// What a trader puts up against the player's side.
struct Counter {
    // Compared by IsUp in this order with the items on the trader's side.
    std::vector<std::int64_t> items;
    std::int64_t silver = 0;
    std::string wish;  ///< what the player must do to have it; empty once the deal is fair
};

/// The dearest that `worth` buys, or the cheapest of all when it buys none.
const OwnedItem* PickWare(Realm& realm, Hero& trader, std::int64_t worth) {
    // With asks of 50, 80 and 120, a worth of 100 picks the 80 and a worth of 40 falls back on the
    // 50. On a tie the first one stays, so the same bag in the same order gives the same ware at
    // the next step.
    const OwnedItem* best = nullptr;
    const OwnedItem* cheapest = nullptr;
    for (const OwnedItem& item : trader.items) {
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
    return best != nullptr ? best : cheapest;
}

/// For items alone it pays silver; money buys one of its wares.
Counter CounterTo(Realm& realm, AccountId trader, const Bundle& theirs) {
    std::int64_t worth = theirs.bac + SilverWorth({Currency::knb, theirs.knb});
    // Taken before the items are added; afterwards worth would be above 0 for items alone too.
    const bool hasMoney = worth > 0;
    for (const OwnedItem& item : theirs.items) {
        worth += BidFor(realm, item);
    }
    if (!theirs.items.empty() && !hasMoney) {
        return {.silver = worth};
    }
    // Kept in a local because ware points into its items until the end of the method.
    Hero hero = LoadHero(realm, trader);
    const OwnedItem* ware = PickWare(realm, hero, worth);
    if (ware == nullptr) {
        return {.wish = "Tôi hết hàng rồi, hãy đưa đồ để tôi mua."};
    }
    // With nothing offered yet, worth is 0, so the cheapest ware is shown with its full ask as the
    // wish.
    const Money missing{Currency::bac, AskFor(realm, *ware) - worth};
    return {.items = {ware->id},
            .wish = missing.amount <= 0 ? ""
                                        : fmt::format("Hãy đưa thêm {} để lấy {}.",
                                                      Written(missing), ItemName(realm, *ware))};
}

// Gems aren't compared: PutUp always packs 0 of them.
bool IsUp(const Bundle& offer, const Counter& counter) {
    return offer.bac == counter.silver &&
           std::ranges::equal(offer.items, counter.items, {}, &OwnedItem::id);
}

bool PutUp(Realm& realm, AccountId trader, const Counter& counter) {
    // Zero or less when the purse covers the silver, and then nothing is given.
    const std::int64_t missing = counter.silver - BalanceOf(realm, trader, Currency::bac);
    if (missing > 0) {
        Give(realm, trader, {Currency::bac, missing}, Cause::bots);
    }
    return OfferInTrade(realm, trader, PackBundle(realm, trader, counter.items, 0, counter.silver))
        .ok;
}

void Say(Realm& realm, AccountId player, std::string wish) {
    PushTrade(realm, player, Refused(std::move(wish)));
}

void Continue(Realm& realm, Trade& trade, AccountId trader) {
    // Accepting is a step of its own; the counter follows at the next call.
    if (!trade.open) {
        AcceptTrade(realm, trader);
        return;
    }
    const TradeSide& mine = trade.SideOf(trader);
    const TradeSide& theirs = trade.PartnerOf(trader);
    const Counter counter = CounterTo(realm, trader, theirs.offer);
    // Comes first, so a lock by the player never leads to a lock on an outdated counter. If
    // putting up fails, nothing is said and the next call tries again.
    if (!IsUp(mine.offer, counter)) {
        if (!PutUp(realm, trader, counter)) {
            return;
        }
        if (!counter.wish.empty()) {
            Say(realm, theirs.account, counter.wish);
        } else if (theirs.locked) {
            Say(realm, theirs.account, "Tôi đã đổi món đưa ra. Hãy xem rồi khoá lại.");
        }
    } else if (theirs.locked && !counter.wish.empty()) {
        LockTrade(realm, trader, /*lock=*/false);  // so that the player can add to his offer
        Say(realm, theirs.account, counter.wish);
    } else if (theirs.locked && !mine.locked) {
        LockTrade(realm, trader, /*lock=*/true);
    } else if (trade.AreBothLocked() && !mine.confirmed && SecondsToConfirm(realm, trade) <= 0.0) {
        // Both sides are locked and the wait has run out; until then the calls pass through
        // without effect.
        ConfirmTrade(realm, trader);
    }
}

}  // namespace

void ContinueTrades(Realm& realm) {
    for (Trade& trade : AllTrades(realm)) {
        if (IsBot(realm, trade.guest.account)) {
            Continue(realm, trade, trade.guest.account);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
