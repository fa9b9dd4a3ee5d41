/*
 * Keeps the player's own offer, on the desk, in step with the one the server reports, and locks
 * only when the two agree. A lock may take two steps: the offer is sent, a copy of the desk is
 * remembered, and a later answer that shows this offer sets off the lock itself. Each answer goes
 * through `OnTradePacket`, which first adjusts the desk to the trade and then sees to a waiting
 * lock.
 */
#include "features/market/models/trade_model.hpp"

#include <algorithm>

#include <fmt/ranges.h>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "engine/text/rich_text.hpp"
#include "features/market/parts/words.hpp"
#include "services/audio/sfx.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kUsualMostItems = 6;

}  // namespace

bool TradeDesk::Holds(std::int64_t item) const {
    return Includes(trItems, item);
}

void TradeDesk::Toggle(std::int64_t item, int most) {
    // The erase runs first, so an item can be taken out of a full offer too. With `most` at 6 and
    // six items held, pressing one of them leaves five, and pressing a seventh changes nothing.
    if (std::erase(trItems, item) == 0 && Count(trItems) < most) {
        trItems.push_back(item);
    }
}

void TradeDesk::ClearOffer() {
    trItems.clear();
    trKnb = 0;
    trBac = 0;
}

void TradeDesk::DropMissingItems() {
    // Without a bag state every lookup would give null, and the whole offer would be thrown away.
    if (ZARN_SliceClient::state) {
        std::erase_if(trItems, [](std::int64_t item) { return FindInBag(item) == nullptr; });
    }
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

void TradeModel::Lock() {
    if (IsOfferUp()) {
        TradeSend(TradeOperation::Lock, "1");
    } else {
        SendOffer();
        // The whole desk is copied, so any later change to it can be noticed in `FinishLocking`.
        toLock_ = desk;
    }
}

bool TradeModel::IsOfferUp() const {
    // The order of the items counts: 5,7 on the desk does not match 7,5 from the server.
    return state && std::ranges::equal(state->myItems, desk.trItems, {}, &ZarnItem::id) &&
           state->myKnb == desk.trKnb && state->myBac == desk.trBac;
}

void TradeModel::FinishLocking() {
    if (!toLock_ || !state->hasResult) {
        return;
    }
    // A refusal, or a desk changed since the press, gives up the lock, so that nothing but what
    // the player saw when pressing is locked.
    const bool isWanted = state->ok && *toLock_ == desk;
    if (isWanted && IsOfferUp()) {
        TradeSend(TradeOperation::Lock, "1");
    }
    // An earlier offer may be answered first.
    if (!isWanted || IsOfferUp()) {
        // If offer A is answered while B waits for its lock, the server still shows A and the wish
        // stays; the answer that shows B sends the lock and ends the wish.
        toLock_.reset();
    }
}

void TradeModel::SendGift() {
    TradeSend(TradeOperation::Gift, std::to_string(desk.giftTo), desk.ItemList(),
              fmt::format("{}:{}", desk.trKnb, desk.trBac));
    desk.ClearOffer();
}

void TradeModel::OnTradePacket(ZarnTradeState answer) {
    // A copy, because `Status` gives a view into the state that `Accept` replaces.
    const std::string statusBefore(Status());
    Accept(std::move(answer));
    MarketCounter::knb = state->walletKnb;
    MarketCounter::silver = state->walletBac;
    if (state->hasResult && !state->ok && !state->message.empty()) {
        Toast(Untagged(state->message));
    }
    if (!state->gift.empty()) {
        ZARN_Sfx::Ui("eco_gift", 0.8f, 1);
        News(Untagged(state->gift));
        RefreshBelongings();
    }
    // Only the change to "incoming" is announced, not each further answer with the same status.
    if (state->status == "incoming" && statusBefore != "incoming") {
        ZARN_Sfx::Ui("ui_notify", 0.7f, 1);
        News(Literal(state->partner) + " mời bạn GIAO DỊCH — mở CHỢ · GIAO DỊCH để xem.");
    }
    // Goes before `FinishLocking`: it drops the waiting lock of a trade that is not open, and
    // items that it takes off the desk stop the lock as well.
    FollowTrade(statusBefore);
    FinishLocking();
    changed.Raise();
}

void TradeModel::FollowTrade(std::string_view statusBefore) {
    const bool hasJustOpened = state->status == "open" && statusBefore != "open";
    if (state->status != "open" || hasJustOpened) {
        toLock_.reset();
    }
    // An offer already prepared on the desk is kept; an empty desk takes over what the server has
    // for this side.
    if (hasJustOpened && desk.IsOfferEmpty()) {
        for (const ZarnItem& item : state->myItems) {
            desk.trItems.push_back(item.id);
        }
        desk.trKnb = state->myKnb;
        desk.trBac = state->myBac;
    }
    // Clears only when a trade has ended. With no trade before either, the desk may hold a gift in
    // the making.
    if (state->status.empty() && !statusBefore.empty()) {
        desk.ClearOffer();
    }
    desk.DropMissingItems();
}

}  // namespace Orvessa::Keepwright
