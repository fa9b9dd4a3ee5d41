// What the player deals in at the market: a model for each of its four services.
#pragma once

#include <string>
#include <string_view>

#include "data/market_state.hpp"
#include "engine/text/rich_text.hpp"
#include "features/channel.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

/// What the tabs share: the lock of the buttons that deal, the outcome of the last deal, and the
/// wallet as the latest answer has it.
struct MarketCounter {
    static inline OrderLock lock{/*afterAnswer=*/0.6f};
    static inline bool lastOk = false;
    static inline std::string lastMessage;
    static inline std::int64_t knb = 0;
    static inline std::int64_t silver = 0;

    /// Whoever has closed the market since he pressed reads it wherever he is.
    static void Say(bool ok, std::string message);

    /// For the next account.
    static void Forget() {
        lastMessage.clear();
        knb = 0;
        silver = 0;
    }
};

/// A channel whose requests are an operation and three strings, and what the player has chosen on
/// its tab but not sent: his `Desk`, which is cleared when the account changes.
template <class State, class Desk>
class DealModel : public FeatureChannel<State> {
public:
    DealModel(RequestsID id, std::string_view tag)
        : FeatureChannel<State>(id, tag, &MarketCounter::lock) {
        SessionEvents::accountChanged.Connect(&subscriber_, [this] { desk = {}; });
    }

    Desk desk;

    Signal<> changed;   ///< there is something new to draw
    Signal<> outdated;  ///< whoever shows the state should ask for it again

protected:
    /// Keeps the answer. An outcome becomes the message line, and a good one brings the town and
    /// the bag up to date.
    void Accept(State answer) {
        this->Keep(std::move(answer));
        if (!this->state->hasResult) {
            return;
        }
        MarketCounter::Say(this->state->ok, this->state->message);
        if (this->state->ok) {
            RefreshBelongings();
        }
    }

private:
    Subscriber subscriber_;
};

// ---- Listings and buy requests

struct MarketDesk {
    std::string cat = "vukhi";  ///< the category on view

    std::int64_t selItem = 0;  ///< to sell: an item of the bag
    std::string sellCur = "bac";
    std::int64_t sellPrice = 100;

    std::string reqCat = "vukhi";  ///< to ask for: a kind from the catalogue
    std::string reqKey;
    std::string reqCur = "bac";
    std::int64_t reqPrice = 100;
    int reqPage = 0;
};

class MarketModel : public DealModel<ZarnMarketState, MarketDesk> {
public:
    MarketModel() : DealModel(RequestsID::MARKET, "[MARKET]") {}

    /// Each call is an order of its own; see `MarketOperation` for the three strings.
    void Send(MarketOperation operation, std::string_view a = "", std::string_view b = "",
              std::string_view c = "") const;
    /// Asks for the category on view, and for the catalogue if there is none yet.
    void SendView() const;
    void OnPacket(ZarnMarketState answer);

    /// Without a market building the player can neither buy, sell nor ask for anything.
    bool MayDeal() const { return !state || state->choLevel >= 1; }
    /// They run on between the answers.
    int SecondsToNewGoods() const;

    /// The key itself for a category without a name.
    std::string CatName(std::string_view category) const;
    /// The name of the category at that place of the list.
    std::string CatNameAt(std::size_t index) const;
    /// Null for a kind that is not in the catalogue.
    const ZarnCatalogEntry* FindKind(std::string_view key) const;
    /// All kinds, for an empty category.
    std::vector<ZarnCatalogEntry> KindsOf(std::string_view category) const;

private:
    float answeredAt_ = 0;  ///< in real seconds
};

// ---- The notice board, and the items that the player watches for

struct AdsDesk {
    std::string raoCat;  ///< empty for all
    std::string raoQuery;
    int raoPage = 0;

    // The ad being written.
    std::string rKind = "ban";  ///< "ban" sells `rItem`, "mua" wants `rKey`
    std::int64_t rItem = 0;
    std::string rKey;
    std::string rCur = "bac";
    std::int64_t rPrice = 100;
    int rPhrase = 0;  ///< 0 is none
    bool rFeatured = false;

    bool Sells() const { return rKind == "ban"; }
    /// False too once the item to sell has left the bag.
    bool HasTarget() const;
    void Write(std::string_view kind);
};

/// The seconds until the player may post his next ad, and his next featured one.
struct AdWaits {
    int any = 0;
    int featured = 0;

    bool operator==(const AdWaits&) const = default;
};

class AdsModel : public DealModel<ZarnRaoState, AdsDesk> {
public:
    AdsModel() : DealModel(RequestsID::RAO, "[RAO]") {}

    void RaoSend(AdsOperation operation, std::string_view a = "", std::string_view b = "",
                 std::string_view c = "") const {
        Send(operation, a, b, c);
    }
    /// Asks for the page on the desk.
    void RaoList() const;
    /// Looks for these words from the first page on.
    void Search(std::string_view query);
    /// Sends the ad on the desk.
    void Post() const;
    void OnRaoPacket(AdsOperation operation, ZarnRaoState answer);

    bool Watches(std::string_view itemKey) const;
    /// They run on between the answers.
    AdWaits Waits() const;

    int raoPushWatch = 0;  ///< ads pushed for a watched item
    int raoPushBoard = 0;  ///< ads pushed for another reason
    OfAccount<ZarnRaoPost> lastPush;

    Signal<const ZarnRaoState&> tickerLine;

private:
    void TakePush(const ZarnRaoState& answer);

    float answeredAt_ = 0;  ///< in real seconds
};

// ---- Messages and price offers between two players

struct MailDesk {
    std::int64_t pmPartner = 0;  ///< whose conversation to show; 0 for none
    int pmUnread = 0;            ///< letters

    // The offer being written.
    CheckedOptional<ZarnItem> ofItem;
    std::int64_t ofSeller = 0;
    std::string ofCur = "bac";
    std::int64_t ofPrice = 100;
};

class MailModel : public DealModel<ZarnPmState, MailDesk> {
public:
    MailModel() : DealModel(RequestsID::PM, "[THU]") {}

    void PmSend(MailOperation operation, std::string_view a = "", std::string_view b = "",
                std::string_view c = "") const {
        Send(operation, a, b, c);
    }
    /// Asks for the conversation on the desk, or for the list of all.
    void SendOpen() const;
    /// Shows a conversation that the player has picked.
    void Pick(std::int64_t partner);
    /// Begins an offer for an item of the partner's, or for none.
    void WriteOffer(std::int64_t partner, std::optional<ZarnItem> item);
    /// Sends the offer on the desk, and clears it.
    void SendOffer();
    void OnPmPacket(ZarnPmState answer);
};

// ---- Live trades and gifts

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
    /// The ids with commas between.
    std::string ItemList() const;

    bool operator==(const TradeDesk&) const = default;
};

class TradeModel : public DealModel<ZarnTradeState, TradeDesk> {
public:
    TradeModel() : DealModel(RequestsID::TRADE, "[TRADE]") {
        SessionEvents::signedIn.Connect(&subscriber_, [this] { Forget(); });
    }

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
    /// Takes off the desk what has left the bag, for which the server would refuse the whole offer.
    /// What is up already may lie with the server until the trade ends.
    void DropMissingItems();

    /// Empty, "invited", "incoming" or "open".
    std::string_view Status() const { return state ? std::string_view(state->status) : ""; }
    /// The most items that one side may put up.
    int MostItems() const;

private:
    /// An invitation or a trade may have ended while there was no connection to say so.
    void Forget();
    /// The server shows to both what is on the desk.
    bool IsOfferUp() const;
    void FinishLocking();
    /// Keeps the offer on the desk in step with the trade.
    void FollowTrade(std::string_view statusBefore);

    std::optional<TradeDesk> toLock_;  ///< the offer to lock once the server shows it
    Subscriber subscriber_;
};

}  // namespace Orvessa::Keepwright
