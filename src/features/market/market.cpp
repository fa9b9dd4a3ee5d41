/*
 * Runs the market's single screen, from opening and polling to drawing. InstallMarket hands the
 * server's answers to four static models, and their signals, like the player's choices, call
 * Rebuild, which only marks the screen as stale. Update then polls for the open tab and draws a
 * stale screen once no pointer is down. What a tab builds and asks for comes from one table, so
 * Poll and DrawMarket need no cases of their own. Boot has to make the component before Open can
 * show anything.
 */
#include "features/market/market.hpp"

#include <algorithm>

#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/registry.hpp"
#include "engine/text/rich_text.hpp"
#include "features/market/deal_parts.hpp"
#include "features/market/rao_ticker.hpp"
#include "features/market/tabs.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hooks.hpp"
#include "services/audio/sfx.hpp"
#include "services/language/i18n.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "stage/canvas_order.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
using namespace MarketColors;
namespace {

using enum TextAlign;

// One tab of the bar. `build` fills the page on every draw and so should only read and place
// things, while `refresh` is run by Poll. The default refresh asks for nothing.
struct TabRow {
    MarketTab tab;
    const char* key;
    const char* label;
    const char* icon;
    void (*build)(Handle<Node> root);
    /// When it opens, and then every so many seconds. The other tabs show what the market's opening
    /// and the player's deals have brought.
    void (*refresh)() = [] {};
    float seconds = 15;
};
// The order here is the order in the bar. Each MarketTab needs a row, because RowOf does not check
// whether it found one.
constexpr TabRow kTabs[] = {
    // The time until there are new goods runs down.
    {MarketTab::Buy, "buy", "MUA", "ui2_mk_mua", MarketTabs::BuildBuy, ZARN_Market::Rebuild},
    {MarketTab::Sell, "sell", "BÁN", "ui2_mk_ban", MarketTabs::BuildSell},
    {MarketTab::Request, "req", "CẦU MUA", "ui2_mk_caumua", MarketTabs::BuildReq},
    {MarketTab::Ads, "rao", "RAO", "ui2_mk_rao", MarketTabs::BuildRao,
     [] { ZARN_Market::rao.RaoList(); }},
    {MarketTab::Mail, "pm", "THƯ", "ui2_mk_thu", MarketTabs::BuildPm,
     [] { ZARN_Market::pm.SendOpen(); }, 5},
    {MarketTab::Trade, "trade", "GIAO DỊCH", "ui2_mk_giaodich", MarketTabs::BuildTrade,
     [] { ZARN_Market::trade.TradeSend(TradeOperation::State); }, 1},
};

const TabRow& RowOf(MarketTab tab) {
    return *std::ranges::find(kTabs, tab, &TabRow::tab);
}

// Calls SetStatus only for a real change, and does nothing while there is no home screen.
void ShowHome(bool shown) {
    if (UI_Main::instanse && UI_Main::instanse->isActive() != shown) {
        UI_Main::instanse->SetStatus(shown);
    }
}

}  // namespace

void ZARN_Market::Boot() {
    // `I` is set by OnCreated, so a second call makes no second market.
    if (!I) {
        CreatePersistent<ZARN_Market>("~ZARN_Market");
    }
}

void ZARN_Market::OnCreated() {
    // Comes first because Rebuild and IsOpen, which the handlers below use, work through `I`.
    I = this;
    // For a model that shows nothing in the tab bar: a change matters only while its own tab is
    // chosen.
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

    // Nothing is asked for while the tab is out of sight, since ShowTab polls when the player goes
    // there.
    const auto pollIf = [this](MarketTab shown) {
        return [this, shown] {
            if (IsShowing(shown)) {
                Poll();
            }
        };
    };
    // Not tied to the open tab, so the ticker runs while the market is closed too.
    rao.tickerLine.Connect(this, [](const ZarnRaoState& line) {
        ZARN_RaoTicker::Show(line.ticker, line.push && line.push->featured);
    });
    rao.outdated.Connect(this, pollIf(MarketTab::Ads));
    pm.outdated.Connect(this, pollIf(MarketTab::Mail));
    ZARN_I18N::changed.Connect(this, [] { Rebuild(); });
    ZARN_SliceClient::StateChanged.Connect(this, [] {
        // Items that are gone leave the trade's desk before the screen is marked, so the next draw
        // does not offer them.
        trade.DropMissingItems();
        Rebuild();
    });
    search.submitted.Connect(this, [](const std::string& text) { rao.Search(text); });
    search.entered.Connect(this, [](const std::string& text) {
        // Search writes the query to the desk, so a text that was just submitted is not asked for
        // a second time when it is also reported as entered.
        if (text != rao.desk.raoQuery) {
            rao.Search(text);
        }
    });
}

// The canvas is made by the first Open and from then on only switched on and off, so having one
// does not mean that the market is open.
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
        I->canvas = Kit::MakePage("~ZARN_MarketPanel", CanvasOrder::kMarket, Close);
        I->canvas->GetNode()->SetParent(I->GetNode());
    }
    I->canvas->GetNode()->SetActive(true);
    ShowHome(false);
    market.SendView();
    // On the trade tab, ShowTab's own poll sends the same request, and without this test it would
    // go out twice.
    if (tab != MarketTab::Trade) {
        trade.TradeSend(TradeOperation::State);  // for the invitation that the tab bar shows
    }
    ShowTab(tab);
}

void ZARN_Market::Close() {
    // The end of a session calls this too, and with the market already closed there must be no
    // sound and no change to the home screen.
    if (IsOpen()) {
        ZARN_Sfx::Ui("ui_close", 0.6f, 0.2f);
        I->canvas->GetNode()->SetActive(false);
        ShowHome(true);
    }
}

void ZARN_Market::ShowTab(MarketTab tab) {
    // Set before Poll, which looks up the tab's row by it. Polling at once also replaces the old
    // tab's waiting time, such as 15 seconds when going on to trade, which wants 1.
    I->tab = tab;
    MarketCounter::lastMessage.clear();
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
    // Clears first, so that nothing from an earlier offer goes along with the gift; the fields
    // below are then filled in.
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
    // The whole desk is written before ShowTab, because its poll sends the mailbox request at
    // once.
    pm.desk.pmPartner = partner;
    pm.WriteOffer(partner, std::move(item));
    // With 250 on the desk, a price of 0 keeps 250 and a price of 400 replaces it. The currency is
    // replaced either way.
    pm.desk.ofPrice = price > 0 ? price : pm.desk.ofPrice;
    pm.desk.ofCur = currency;
    ShowTab(MarketTab::Mail);
}

void ZARN_Market::Poll() {
    const TabRow& row = RowOf(tab);
    row.refresh();
    // Counted from this request, so a poll caused by a signal also puts off the regular one. Mail
    // asked for at second 100 is due again at 105.
    pollAt = Time::Unscaled() + row.seconds;
}

void ZARN_Market::Update() {
    if (!IsOpen()) {
        return;
    }
    if (Time::Unscaled() >= pollAt) {
        Poll();
    }
    // The exchange stands before the test of the tab, so `waits_` is kept up to date on the other
    // tabs as well.
    if (const AdWaits waits = rao.Waits();
        std::exchange(waits_, waits) != waits && tab == MarketTab::Ads) {
        Rebuild();
    }
    if (const bool waits = MarketCounter::lock.IsOn(); std::exchange(isLocked_, waits) != waits) {
        Rebuild();  // the buttons turn grey, or can be used again
    }
    // Stands last, so that changes noticed above are drawn in this same frame. However many
    // Rebuild calls came before, they cost one draw.
    if (stale_ && !Input::IsPointerDown()) {
        Draw();
    }
}

// Only sets a mark. On a closed market the mark stays until Update runs with the screen open
// again.
void ZARN_Market::Rebuild() {
    if (I) {
        I->stale_ = true;
    }
}

// ---- The page

namespace {

constexpr Color kDim{0, 0, 0, 0.7f};
constexpr Color kGround{0.09f, 0.07f, 0.055f, 0.98f};

/// What waits for the player on a tab that he may not be looking at.
std::string Reminder(MarketTab tab) {
    if (tab == MarketTab::Mail && ZARN_Market::pm.desk.pmUnread > 0) {
        return fmt::format(" ({})", ZARN_Market::pm.desk.pmUnread);
    }
    return tab == MarketTab::Trade && ZARN_Market::trade.Status() == "incoming" ? " (!)" : "";
}

/// For the market's own button: the unread letters, or that an invitation waits.
std::string Calls() {
    const MailModel& pm = ZARN_Market::pm;
    // There is room for one sign only, and unread letters go before an invitation.
    if (pm.desk.pmUnread > 0) {
        return std::to_string(pm.desk.pmUnread);
    }
    return ZARN_Market::trade.Status() == "incoming" ? "!" : "";
}

std::string WalletText() {
    using namespace MarketWords;
    return Tinted("Kim Nguyên Bảo: " + WrittenNumber(MarketCounter::knb), KNB) + "     " +
           Tinted("Bạc: " + WrittenNumber(MarketCounter::silver), BAC);
}

void AddHeader(Handle<Node> root) {
    const Ref<Sprite> icon = ZARN_Art::U("ui2_mk_cho");
    AddIcon(root, "TitleIc", icon, {78, 50, 144, 116});
    // Without the icon the title moves left into its place.
    AddHeading(root, "Title", "CHỢ PHIÊN", {icon ? 152.0f : 90.0f, 56, 660, 116}, 48);
    AddLine(root, "Wallet", WalletText(), {760, 62, 1700, 112},
            {.size = 28, .color = INK, .align = Right, .bold = true});
    AddButton(root, "Close", "X", {1730, 58, 1840, 114}, {.size = 32}, ZARN_Market::Close);
}

void AddTabs(Handle<Node> root, MarketTab open) {
    // Tabs are 186 wide and 196 apart, so the sixth ends at 1256, just before the rule's text at
    // 1270. A seventh would cover it.
    Edges edges{90, 128, 276, 184};
    for (const TabRow& row : kTabs) {
        const auto show = [tab = row.tab] {
            // A press on the bar gives up the item picked for sale. SelectForSale goes straight to
            // ShowTab and so keeps the one it has just set.
            ZARN_Market::market.desk.selItem = 0;
            ZARN_Market::ShowTab(tab);
        };
        const Handle<Button> button =
            AddButton(root, std::string("Tab") + row.key, row.label + Reminder(row.tab), edges,
                      {.size = 22, .primary = row.tab == open}, show);
        Kit::BtnIcon(button, ZARN_Art::U(row.icon), 3);
        edges = edges.Moved(196, 0);
    }
}

void AddRule(Handle<Node> root) {
    if (const auto& state = ZARN_Market::market.state) {
        AddText(root, "Rule",
                fmt::format("Phí {}% · tin chợ {} giờ rồi tự về hành trang · mỗi món có mã riêng, "
                            "mọi giao dịch đều ghi nhật ký",
                            state->taxPct, state->listHours),
                {1270, 130, 1840, 184}, {.size = 16, .color = DIM, .align = Right});
    }
}

/// The lists of a new screen are still where the player had scrolled to on the old one.
void KeepScrolls(Handle<Node> old, Handle<Node> fresh) {
    for (const Handle<Node>& child : fresh->Find("Page")->Children()) {
        // Lists are matched by name, so a list keeps its place only if its tab gives it the same
        // name in each build.
        const Handle<Node> before = old->Find("Page")->Find(child->Name());
        if (const Handle<ScrollView> list = child->Get<ScrollView>(); list && before) {
            KeepScroll(before->Get<ScrollView>(), list);
        }
    }
}

}  // namespace

Handle<Node> DrawMarket(Handle<Node> canvas, MarketTab tab) {
    Kit::Veil(canvas, "Dim", kDim);
    const Handle<Node> screen = AddRect(canvas, "Root");
    ZARN_NoTheme::Mark(screen);
    const Handle<Node> root = AddRect(screen, "Page", Centered(kReferenceSize));
    AddEdgedCard(root, {60, 40, 1860, 1040}, kGround);
    AddHeader(root);
    AddTabs(root, tab);
    AddRule(root);
    RowOf(tab).build(root);
    AddLine(root, "Msg", Untagged(MarketCounter::lastMessage), {80, 990, 1840, 1032},
            {.size = 24, .color = MarketCounter::lastOk ? OK : NO, .align = Center})
        ->GetNode()
        ->Add<AfterToast>();
    return screen;
}

void ZARN_Market::Draw() {
    // Cleared before the build, so a Rebuild called while drawing is not lost but leads to another
    // draw.
    stale_ = false;
    // The search field outlives the builds, so it is rescued before the canvas is cleared around
    // it.
    search.Rescue(canvas);
    KeptField::ClearAround(canvas);
    const Handle<Node> old = std::exchange(root_, DrawMarket(canvas, tab));
    // KeepScrolls still reads the old screen, so its nodes have to last until this call is over.
    // Another tab's positions would mean nothing here.
    if (old && std::exchange(drawn_, tab) == tab) {
        KeepScrolls(old, root_);
    }
}

void InstallMarket() {
    ZARN_Market::market.Listen([](int /*operation*/, ZarnMarketState answer) {
        ZARN_Market::market.OnPacket(std::move(answer));
    });
    ZARN_Market::trade.Listen([](int /*operation*/, ZarnTradeState answer) {
        ZARN_Market::trade.OnTradePacket(std::move(answer));
    });
    // The board alone needs the operation, for its pushes and ticker lines come the same way as
    // its answers.
    ZARN_Market::rao.Listen([](int operation, ZarnRaoState answer) {
        ZARN_Market::rao.OnRaoPacket(AdsOperation{operation}, std::move(answer));
    });
    ZARN_Market::pm.Listen([](int /*operation*/, ZarnPmState answer) {
        ZARN_Market::pm.OnPmPacket(std::move(answer));
    });
    SessionEvents::ended.Connect([] {
        ZARN_Market::Close();
        // The market's button shows this count, which must not carry over into the next session.
        ZARN_Market::pm.desk.pmUnread = 0;
    });
    SessionEvents::accountChanged.Connect(MarketCounter::Forget);
    Application::started.Connect(ZARN_Market::Boot);
    Application::started.Connect(ZARN_RaoTicker::Boot);

    UpgradeHooks::openMarket.Fill([] { ZARN_Market::Open(MarketTab::Buy); });
    HeroHooks::marketIsOpen.Fill(ZARN_Market::IsOpen);
    HeroHooks::marketCalls.Fill(Calls);
}

}  // namespace Orvessa::Keepwright
