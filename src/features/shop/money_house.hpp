// The money house, where gold, silver and the premium currency are changed.
#pragma once

#include <array>

#include "data/premium_state.hpp"
#include "features/channel.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// One card of the money house. Amounts are of what `unit` says.
struct ExchangeCard {
    const char* title = "";
    ExchangeOperation operation{};
    std::array<int, 3> steps{};  ///< what the buttons add; the first is also the least amount
    float left = 0;              ///< of the card on the page
};

inline constexpr int kExchangeCards = 3;
enum ExchangeCardIndex { kGoldToSilver, kSilverToGold, kGemsToGold };

inline constexpr std::array<ExchangeCard, kExchangeCards> kExchanges{{
    {"VÀNG  →  BẠC", ExchangeOperation::GoldToSilver, {10, 100, 1000}, 60},
    {"BẠC  →  VÀNG", ExchangeOperation::SilverToGold, {10, 50, 100}, 680},
    {"KIM NGUYÊN BẢO  →  VÀNG", ExchangeOperation::GemsToGold, {1, 10, 100}, 1300},
}};

/// What the day's limit still allows, in gold. There is none for the premium currency.
int LeftToday(const ZarnExchangeState& state, int card);

/// The most that his money and the day allow. The server looks after the room in the stores.
int MostNow(const ZarnExchangeState& state, int card);

/// The exchange of premium currency that has not been answered. Asked for again, the same amount
/// goes out under the same id, by which the server knows a repetition.
class PendingExchange {
public:
    int IdFor(int amount);
    void Answered(int id);

private:
    int pendReq = 0;
    int pendAmt = 0;
};

/// The amounts that the player has chosen, a card each: gold paid, gold to get, and premium
/// currency paid.
class ExchangeAmounts {
public:
    int operator[](int card) const { return amt.at(card); }

    void Add(int card, int step);
    void Subtract(int card);
    void SetMost(const ZarnExchangeState& state, int card);
    /// Brings an amount down to what is possible. With nothing possible it stays, and the server
    /// says why.
    void Limit(const ZarnExchangeState& state, int card);

private:
    std::array<int, kExchangeCards> amt{100, 10, 1};
};

/// A page that is built anew after every change. The premium currency asks before it goes.
class ZARN_TienTrang {
public:
    static inline OrderLock lock{/*afterAnswer=*/0, /*afterLateAnswer=*/0.6f};
    static inline FeatureChannel<ZarnExchangeState> channel{RequestsID::TIENTRANG, "", &lock};
    static inline ExchangeAmounts amounts;

    static void Install();

    static void Open();
    static void Close();
    static bool IsOpen() { return bool(cv); }
    static Ref<Sprite> Icon();

    /// Changes the amounts, and shows them.
    static void Change(const std::function<void(ExchangeAmounts&)>& change);
    /// The button of a card. For the premium currency it opens the confirmation.
    static void Exchange(int card);
    static void ConfirmKnb();
    static void CancelKnb();
    /// The premium currency that waits for a confirmation; 0 when there is none.
    static int AwaitingConfirmation() { return confirmKnb; }

private:
    static void AskState();
    static void Send(ExchangeOperation operation, int amount, int requestId);
    static void OnAnswer(int operation, ZarnExchangeState answer);
    static void Build();

    static inline Handle<Canvas> cv;
    static inline int confirmKnb = 0;

    static inline PendingExchange pending;
};

}  // namespace Orvessa::Keepwright
