#include "features/market/market.hpp"

#include <algorithm>

#include "base/home/ui_main.hpp"
#include "base/upgrade/hooks.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/registry.hpp"
#include "features/market/parts/item_cells.hpp"
#include "features/market/rao_ticker.hpp"
#include "features/market/screen_frame.hpp"
#include "screens/hooks.hpp"
#include "services/audio/sfx.hpp"
#include "services/translation/i18n.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "stage/canvas_order.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kUsualPollSeconds = 15;

float PollSeconds(MarketTab tab) {
    switch (tab) {
        case MarketTab::Trade:
            return 1;
        case MarketTab::Mail:
            return 5;
        default:
            return kUsualPollSeconds;
    }
}

bool IsPointerDown() {
    const auto isDown = [](const Touch& touch) { return !touch.IsOver(); };
    return Input::Held(MouseButton::Left) || std::ranges::any_of(Input::Touches(), isDown);
}

void ShowHome(bool shown) {
    if (UI_Main::instanse && UI_Main::instanse->isActive() != shown) {
        UI_Main::instanse->SetStatus(shown);
    }
}

}  // namespace

void ZARN_Market::Boot() {
    if (!I) {
        CreatePersistent<ZARN_Market>("~ZARN_Market");
    }
}

void ZARN_Market::OnCreated() {
    I = this;
    const auto redrawIf = [this](MarketTab shown) {
        return [this, shown] {
            if (tab == shown) {
                Rebuild();
            }
        };
    };
    market.changed.Connect(this, [] { Rebuild(); });
    trade.changed.Connect(this, [] { Rebuild(); });  // the tab bar tells of invitations,
    pm.changed.Connect(this, [] { Rebuild(); });     // and of unread mail
    rao.changed.Connect(this, redrawIf(MarketTab::Ads));

    const auto pollIf = [this](MarketTab shown) {
        return [this, shown] {
            if (IsShowing(shown)) {
                Poll();
            }
        };
    };
    rao.tickerLine.Connect(this, [](const ZarnRaoState& line) {
        ZARN_RaoTicker::Show(line.ticker, line.push && line.push->featured);
    });
    rao.outdated.Connect(this, pollIf(MarketTab::Ads));
    pm.outdated.Connect(this, pollIf(MarketTab::Mail));
    ZARN_I18N::changed.Connect(this, [] { Rebuild(); });
    ZARN_SliceClient::StateChanged.Connect(this, [] {
        trade.desk.DropMissingItems();
        Rebuild();
    });
    search.submitted.Connect(this, [](const std::string& text) { rao.Search(text); });
    search.entered.Connect(this, [](const std::string& text) {
        if (text != rao.desk.raoQuery) {
            rao.Search(text);
        }
    });
    SessionEvents::accountChanged.Connect(this, [this] { search.SetText(""); });
}

bool ZARN_Market::IsOpen() {
    return I && I->canvas && I->canvas->GetNode()->ActiveSelf();
}

void ZARN_Market::Open(MarketTab tab) {
    if (!IsOpen()) {
        ZARN_Sfx::Ui("ui_open", 0.7f, 0.2f);
        ZARN_Sfx::Ui("mk_open", 0.35f, 30);
    }
    if (!I) {
        return;
    }
    if (!I->canvas) {
        I->canvas = Kit::MakeCanvas("~ZARN_MarketPanel", CanvasOrder::kMarket);
        I->canvas->GetNode()->SetParent(I->GetNode());
    }
    I->canvas->GetNode()->SetActive(true);
    MarketCounter::lastMessage.clear();
    ToastLine::MoveTo(ToastLine::Place::AboveMiddle);  // clear of the buttons that deal
    ShowHome(false);
    market.SendView();
    if (tab != MarketTab::Trade) {
        trade.TradeSend(TradeOperation::State);  // for the invitation that the tab bar shows
    }
    ShowTab(tab);
}

void ZARN_Market::Close() {
    if (IsOpen()) {
        ZARN_Sfx::Ui("ui_close", 0.6f, 0.2f);
        I->canvas->GetNode()->SetActive(false);
        ToastLine::MoveTo(ToastLine::Place::NearBottom);
        ShowHome(true);
    }
}

void ZARN_Market::ShowTab(MarketTab tab) {
    I->tab = tab;
    I->Poll();
    Rebuild();
}

void ZARN_Market::SelectForSale(std::int64_t id, std::int64_t price) {
    market.desk.selItem = id;
    market.desk.sellCur = "bac";
    market.desk.sellPrice = price;
    ShowTab(MarketTab::Sell);
}

void ZARN_Market::StartGift(std::int64_t account, std::string_view name, std::int64_t item,
                            std::int64_t silver) {
    trade.desk.ClearOffer();
    trade.desk.giftTo = account;
    trade.desk.giftName = name;
    trade.desk.trBac = silver;
    if (item > 0) {
        trade.desk.trItems = {item};
    }
    ShowTab(MarketTab::Trade);
}

void ZARN_Market::OpenThread(std::int64_t partner, std::optional<ZarnItem> item, std::int64_t price,
                             std::string_view currency) {
    pm.desk.pmPartner = partner;
    pm.WriteOffer(partner, std::move(item));
    pm.desk.ofPrice = price > 0 ? price : pm.desk.ofPrice;
    pm.desk.ofCur = currency;
    ShowTab(MarketTab::Mail);
}

void ZARN_Market::Poll() {
    switch (tab) {
        case MarketTab::Trade:
            trade.TradeSend(TradeOperation::State);
            break;
        case MarketTab::Ads:
            rao.RaoList();
            break;
        case MarketTab::Mail:
            pm.SendOpen();
            break;
        default:
            break;  // the goods are asked for by category
    }
    pollAt = Time::Unscaled() + PollSeconds(tab);
}

void ZARN_Market::Update() {
    if (!IsOpen()) {
        return;
    }
    if (Time::Unscaled() >= pollAt) {
        Poll();
    }
    if (MarketCounter::lock.HasJustEnded()) {
        Rebuild();  // the buttons can be used again
    }
    if (stale_ && !IsPointerDown()) {
        Draw();
    }
}

void ZARN_Market::Rebuild() {
    if (I) {
        I->stale_ = true;
    }
}

void ZARN_Market::Draw() {
    stale_ = false;
    search.Rescue(canvas);
    KeptField::ClearAround(canvas);
    const Handle<Node> old = std::exchange(root_, DrawMarket(canvas, tab));
    if (old && std::exchange(drawn_, tab) == tab) {
        KeepBagScroll(old, root_);
    }
}

void InstallMarket() {
    ZARN_Market::market.Listen([](int /*operation*/, ZarnMarketState answer) {
        ZARN_Market::market.OnPacket(std::move(answer));
    });
    ZARN_Market::trade.Listen([](int /*operation*/, ZarnTradeState answer) {
        ZARN_Market::trade.OnTradePacket(std::move(answer));
    });
    ZARN_Market::rao.Listen([](int operation, ZarnRaoState answer) {
        ZARN_Market::rao.OnRaoPacket(AdsOperation{operation}, std::move(answer));
    });
    ZARN_Market::pm.Listen([](int /*operation*/, ZarnPmState answer) {
        ZARN_Market::pm.OnPmPacket(std::move(answer));
    });
    SessionEvents::signedIn.Connect([] { ZARN_Market::pm.CountUnread(); });
    SessionEvents::ended.Connect([] {
        ZARN_Market::Close();
        ZARN_Market::pm.desk.pmUnread = 0;
    });
    SessionEvents::accountChanged.Connect(MarketCounter::Forget);
    Application::started.Connect(ZARN_Market::Boot);
    Application::started.Connect(ZARN_RaoTicker::Boot);

    UpgradeHooks::openMarket.Fill([] { ZARN_Market::Open(MarketTab::Buy); });
    HeroHooks::marketIsOpen.Fill(ZARN_Market::IsOpen);
}

}  // namespace Orvessa::Keepwright
