#include "features/shop/money_house.hpp"

#include "features/channel/belongings.hpp"
#include "features/parts/full_page.hpp"
#include "features/shop/money_page.hpp"
#include "screens/hero/hooks.hpp"
#include "screens/hero/parts/hero_art.hpp"
#include "session/player.hpp"
#include "stage/canvas_order.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

void ZARN_TienTrang::Install() {
    channel.Listen(OnAnswer);
    HeroHooks::bank.Fill([] { return HeroHooks::Feature{.icon = Icon(), .open = Open}; });
    SessionEvents::accountChanged.Connect([] {
        Close();
        amounts = {};
        pending = {};
    });
}

void ZARN_TienTrang::Open() {
    confirmKnb = 0;
    channel.Send(ExchangeOperation::State, 0, 0);
    Build();
}

void ZARN_TienTrang::Close() {
    FullPage::Discard(cv);
}

Ref<Sprite> ZARN_TienTrang::Icon() {
    return HeroArt::Picture("ZARN_BF/", "ev_tientrang");
}

void ZARN_TienTrang::Change(const std::function<void(ExchangeAmounts&)>& change) {
    change(amounts);
    Build();
}

void ZARN_TienTrang::Exchange(int card) {
    if (lock.IsOn()) {
        return;
    }
    if (card == kGemsToGold) {
        confirmKnb = amounts[card];
    } else {
        Send(kExchanges.at(card).operation, amounts[card], 0);
    }
    Build();
}

void ZARN_TienTrang::CancelKnb() {
    confirmKnb = 0;
    Build();
}

void ZARN_TienTrang::ConfirmKnb() {
    const int amount = std::exchange(confirmKnb, 0);
    if (amount > 0 && !lock.IsOn()) {
        Send(ExchangeOperation::GemsToGold, amount, pending.IdFor(amount));
    }
    Build();
}

void ZARN_TienTrang::Send(ExchangeOperation operation, int amount, int requestId) {
    if (lock.Take()) {
        channel.Send(operation, amount, requestId);
    }
}

void ZARN_TienTrang::OnAnswer(int operation, ZarnExchangeState answer) {
    lock.Answered();
    channel.Keep(std::move(answer));
    const ZarnExchangeState& state = *channel.state;
    ShowPremiumBalance(state.knb);
    if (operation == static_cast<int>(ExchangeOperation::GemsToGold)) {
        pending.Answered(state.reqId);
    }
    if (state.hasResult && !state.message.empty()) {
        Toast(state.message);
        Log::Info("[TIENTRANG] op {} {} | {}", operation, state.ok ? "OK" : "TU CHOI",
                  state.message);
    }
    if (state.hasResult && state.ok) {
        Player::RushSync();
    }
    if (IsOpen()) {
        Build();
    }
}

void ZARN_TienTrang::Build() {
    Close();
    cv = Kit::MakeCanvas("~ZARN_TienTrang", CanvasOrder::kFeature);
    MoneyPage::Build(cv);
    if (lock.IsOn()) {
        cv->Run([]() -> Steps {
            co_await Until([] { return !lock.IsOn(); });
            Build();
        });
    }
}

}  // namespace Orvessa::Keepwright
