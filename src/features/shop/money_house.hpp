// The money house, where gold, silver and the premium currency are changed.
#pragma once

#include "features/channel/feature_channel.hpp"
#include "features/channel/input_lock.hpp"
#include "features/shop/exchange_limits.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// A page that is built anew after every change. The premium currency asks before it goes.
class ZARN_TienTrang {
public:
    static inline FeatureChannel<ZarnExchangeState> channel{RequestsID::TIENTRANG};
    static inline InputLock lock{{.unanswered = 8}};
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
    static void Send(ExchangeOperation operation, int amount, int requestId);
    static void OnAnswer(int operation, ZarnExchangeState answer);
    static void Build();

    static inline Handle<Canvas> cv;
    static inline int confirmKnb = 0;

    static inline PendingExchange pending;
};

}  // namespace Orvessa::Keepwright
