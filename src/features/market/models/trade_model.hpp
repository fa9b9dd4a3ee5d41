// Live trades and gifts.
#pragma once

#include "data/market/trade_state.hpp"
#include "features/market/models/deal_model.hpp"

namespace Orvessa::Keepwright {

struct TradeDesk {
    // What the player means to put up, or to give.
    std::vector<std::int64_t> trItems;
    std::int64_t trKnb = 0;
    std::int64_t trBac = 0;

    std::int64_t giftTo = 0;  ///< the account that the gift is for; 0 while none is being made
    std::string giftName;

    bool IsOfferEmpty() const { return trItems.empty() && trKnb == 0 && trBac == 0; }
    bool Holds(std::int64_t item) const;
    /// Takes the item out, or puts it in if there are fewer than `most`.
    void Toggle(std::int64_t item, int most);
    void ClearOffer();
    /// Takes out what has left the bag, for which the server would refuse the whole offer.
    void DropMissingItems();
    /// The ids with commas between.
    std::string ItemList() const;

    bool operator==(const TradeDesk&) const = default;
};

class TradeModel : public DealModel<ZarnTradeState, TradeDesk> {
public:
    TradeModel() : DealModel(RequestsID::TRADE, "[TRADE]") {}

    void TradeSend(TradeOperation operation, std::string_view a = "", std::string_view b = "",
                   std::string_view c = "") const {
        Send(operation, a, b, c);
    }
    /// Puts up the offer on the desk.
    void SendOffer() const;
    /// Locks what is on the desk: whatever of it is not up yet goes there first.
    void Lock();
    /// Sends the offer on the desk as a gift, and clears it.
    void SendGift();
    void OnTradePacket(ZarnTradeState answer);

    /// Empty, "invited", "incoming" or "open".
    std::string_view Status() const { return state ? std::string_view(state->status) : ""; }
    /// The most items that one side may put up.
    int MostItems() const;

private:
    /// The server shows to both what is on the desk.
    bool IsOfferUp() const;
    void FinishLocking();
    /// Keeps the offer on the desk in step with the trade.
    void FollowTrade(std::string_view statusBefore);

    std::optional<TradeDesk> toLock_;  ///< the offer to lock once the server shows it
};

}  // namespace Orvessa::Keepwright
