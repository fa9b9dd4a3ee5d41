/*
 * Draws the frame that the market's tabs share and hands the space below the tab strip to the
 * builder of the open tab. The kTabs table drives both the strip and the choice of builder, so a
 * button and its content come from the same row. DrawMarket lays down the veil and the page card
 * first, then the header, the strip and the rule text, then the tab's content and last the message
 * line. A press on a tab clears the selected item before it asks ZARN_Market to show the other
 * tab.
 */
#include "features/market/screen_frame.hpp"

#include "core/format.hpp"
#include "engine/text/rich_text.hpp"
#include "features/market/parts/words.hpp"
#include "features/market/tabs/tabs.hpp"
#include "screens/hero/panel_parts.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;
using namespace MarketColors;
using enum TextAlign;

constexpr Color kDim{0, 0, 0, 0.7f};
constexpr Color kGround{0.09f, 0.07f, 0.055f, 0.98f};

struct TabRow {
    MarketTab tab;
    const char* key;
    const char* label;
    const char* icon;
    void (*build)(Handle<Node> root);
};
// The order of the rows is the order of the buttons from left to right. The key ends up in the
// button's node name, as in "Tabbuy", so keys must differ from each other.
constexpr TabRow kTabs[] = {
    {MarketTab::Buy, "buy", "MUA", "ui2_mk_mua", MarketTabs::BuildBuy},
    {MarketTab::Sell, "sell", "BÁN", "ui2_mk_ban", MarketTabs::BuildSell},
    {MarketTab::Request, "req", "CẦU MUA", "ui2_mk_caumua", MarketTabs::BuildReq},
    {MarketTab::Ads, "rao", "RAO", "ui2_mk_rao", MarketTabs::BuildRao},
    {MarketTab::Mail, "pm", "THƯ", "ui2_mk_thu", MarketTabs::BuildPm},
    {MarketTab::Trade, "trade", "GIAO DỊCH", "ui2_mk_giaodich", MarketTabs::BuildTrade},
};

/// What waits for the player on a tab that he may not be looking at.
std::string Reminder(MarketTab tab) {
    if (tab == MarketTab::Mail && ZARN_Market::pm.desk.pmUnread > 0) {
        return fmt::format(" ({})", ZARN_Market::pm.desk.pmUnread);
    }
    return tab == MarketTab::Trade && ZARN_Market::trade.Status() == "incoming" ? " (!)" : "";
}

std::string WalletText() {
    using namespace MarketWords;
    return Tinted("Kim Nguyên Bảo: " + Grouped(MarketCounter::knb), KNB) + "     " +
           Tinted("Bạc: " + Grouped(MarketCounter::silver), BAC);
}

void AddHeader(Handle<Node> root) {
    const Ref<Sprite> icon = ZARN_Art::U("ui2_mk_cho");
    AddIcon(root, "TitleIc", icon, {78, 50, 144, 116});
    // Without the icon the title moves left, from 152 to 90, to fill the gap.
    AddHeading(root, "Title", "CHỢ PHIÊN", {icon ? 152.0f : 90.0f, 56, 660, 116}, 48);
    AddLine(root, "Wallet", WalletText(), {760, 62, 1700, 112},
            {.size = 28, .color = INK, .align = Right, .bold = true});
    AddButton(root, "Close", "X", {1730, 58, 1840, 114}, {.size = 32}, ZARN_Market::Close);
}

void AddTabs(Handle<Node> root, MarketTab open) {
    // Each button is 186 wide and the step is 196, which leaves a gap of 10. The sixth runs from
    // 1070 to 1256 and so ends just before the rule text at 1270; a seventh would run into it.
    Edges edges{90, 128, 276, 184};
    for (const TabRow& row : kTabs) {
        const auto show = [tab = row.tab] {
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
    // The fee and the hours come from the state, so nothing is drawn until there is one.
    if (const auto& state = ZARN_Market::market.state) {
        AddText(root, "Rule",
                fmt::format("Phí {}% · tin chợ {} giờ rồi tự về hành trang · mỗi món có mã riêng, "
                            "mọi giao dịch đều ghi nhật ký",
                            state->taxPct, state->listHours),
                {1270, 130, 1840, 184}, {.size = 16, .color = DIM, .align = Right});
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
    for (const TabRow& row : kTabs) {
        if (row.tab == tab) {
            row.build(root);
        }
    }
    AddLine(root, "Msg", Untagged(MarketCounter::lastMessage), {80, 990, 1840, 1032},
            {.size = 24, .color = MarketCounter::lastOk ? OK : NO, .align = Center});
    return screen;
}

}  // namespace Orvessa::Keepwright
