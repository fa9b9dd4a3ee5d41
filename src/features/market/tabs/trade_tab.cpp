// A running trade: both sides, the player's own offer, and the steps to its end.
#include "core/unicode.hpp"
#include "features/market/market.hpp"
#include "features/market/parts/item_cells.hpp"
#include "features/market/parts/price_rows.hpp"
#include "features/market/parts/words.hpp"
#include "features/market/tabs/trade_views.hpp"
#include "features/parts/quote.hpp"

namespace Orvessa::Keepwright::MarketTabs {
namespace {

using namespace HeroParts;
using namespace MarketColors;

constexpr float kCountdownOver = 0.05f;

// The callbacks keep `amount` by reference and run long after this returns. Pass a field that
// outlives the widgets, as the desk's sums do; a local would dangle.
void AddMoneyRow(Handle<Node> root, const std::string& name, const char* caption, Color color,
                 float top, std::int64_t& amount) {
    // Holds the sum at zero or above: a step from 100 down to -400 stores 0. There is no upper
    // bound here. The rebuild then draws the page from the new sum.
    const auto set = [&amount](std::int64_t value) {
        amount = std::max<std::int64_t>(0, value);
        ZARN_Market::Rebuild();
    };
    AddLine(root, name + "l", caption, {90, top, 150, top + 46}, {.size = 20, .color = color});
    PriceRow(root, name, {160, top}, amount, set);
    // `set` is copied into the button, and the copy still refers to `amount` itself. Capturing it
    // by reference would leave the button with a local that has ended.
    AddButton(root, name + "0", "0", {970, top, 1040, top + 46}, {.size = 18, .primary = false},
              [set] { set(0); });
}

// Picks here change the desk and redraw the page; handing the offer on is left to the `TUp`
// button.
void AddOfferEditor(Handle<Node> root) {
    const int most = ZARN_Market::trade.MostItems();
    AddLine(root, "PickH", fmt::format("Bấm món trong hành trang để thêm / bỏ (tối đa {}):", most),
            {90, 560, 870, 590}, {.size = 18, .color = DIM});
    BagCells(
        root, {.prefix = "P", .view = {90, 594, 950, 784}, .cell = {92, 92}},
        [](const ZarnItem& item) { return ZARN_Market::trade.desk.Holds(item.id); },
        [most](const ZarnItem& item) {
            ZARN_Market::trade.desk.Toggle(item.id, most);
            ZARN_Market::Rebuild();
        });
    AddMoneyRows(root, "T", 800);
    AddButton(root, "TUp", "ĐƯA LÊN", {1100, 820, 1340, 880}, {.size = 24},
              [] { ZARN_Market::trade.SendOffer(); });
}

void AddConfirm(Handle<Node> root, const ZarnTradeState& state) {
    const bool bothLocked = state.myLocked && state.theirLocked;
    const bool ready = bothLocked && state.countdown <= kCountdownOver;
    std::string label = "XÁC NHẬN";
    if (state.myConfirmed) {
        label = "ĐÃ XÁC NHẬN";
    } else if (bothLocked && !ready) {
        label += fmt::format(" ({})", CeilToInt(state.countdown));
    }
    const bool usable = ready && !state.myConfirmed;
    AddButton(root, "TConf", label, {1600, 820, 1840, 880},
              {.size = 24, .primary = usable, .enabled = usable},
              [] { ZARN_Market::trade.TradeSend(TradeOperation::Confirm); });
}

// The guild's rule is added where a fee applies and dropped when the trade is free. The closing
// sentence about changed items follows in both cases.
std::string FeeText(const ZarnTradeState& state) {
    const std::string rule = state.guildRule.empty() ? "" : " (" + state.guildRule + ")";
    return (state.feeFree
                ? fmt::format("Cùng bang ≥{}h: tiền chuyển MIỄN PHÍ.", state.clanNeedHours)
                : fmt::format("Tiền chuyển qua giao dịch chịu phí {}%.{}", state.taxPct, rule)) +
           " Đồ đổi sau khi khoá sẽ tự mở khoá cả hai bên.";
}

}  // namespace

// Rows are 46 high and start 52 apart, so from 800 the second one runs from 852 to 898.
void AddMoneyRows(Handle<Node> root, const std::string& prefix, float top) {
    TradeDesk& desk = ZARN_Market::trade.desk;
    AddMoneyRow(root, prefix + "K", "KNB:", KNB, top, desk.trKnb);
    AddMoneyRow(root, prefix + "B", "Bạc:", BAC, top + 52, desk.trBac);
}

// The player's own side is drawn from `state`, not from the desk, so a pick in the editor does not
// show there until the state holds it.
void BuildRunning(Handle<Node> root, const ZarnTradeState& state) {
    Side(root, {.name = "Me",
                .title = ZARN_I18N::T("CỦA BẠN"),
                .items = state.myItems,
                .knb = state.myKnb,
                .bac = state.myBac,
                .locked = state.myLocked,
                .confirmed = state.myConfirmed,
                .left = 90,
                .right = 950});
    Side(root, {.name = "Th",
                .title = ZARN_I18N::T("CỦA") + " " + Literal(Unicode::ToUpper(state.partner)),
                .items = state.theirItems,
                .knb = state.theirKnb,
                .bac = state.theirBac,
                .locked = state.theirLocked,
                .confirmed = state.theirConfirmed,
                .left = 980,
                .right = 1840});
    if (!state.myLocked) {
        AddOfferEditor(root);
    }
    // The lock is captured by value, so that a click does what the label promised even if the
    // state has been replaced since the page was built. Unlocking is the Lock operation with "0".
    AddButton(root, "TLock", state.myLocked ? "MỞ KHOÁ" : "KHOÁ", {1380, 820, 1580, 880},
              {.size = 26, .primary = !state.myLocked}, [locked = state.myLocked] {
                  if (locked) {
                      ZARN_Market::trade.TradeSend(TradeOperation::Lock, "0");
                  } else {
                      ZARN_Market::trade.Lock();
                  }
              });
    AddConfirm(root, state);
    AddButton(root, "TCancel", "HUỶ GIAO DỊCH", {1600, 900, 1840, 950},
              {.size = 22, .primary = false},
              [] { ZARN_Market::trade.TradeSend(TradeOperation::Cancel); });
    AddText(root, "TTax", FeeText(state), {1100, 900, 1590, 950}, {.size = 17, .color = DIM});
}

// No state, or one with an empty status, means no trade is under way; then `giftTo` decides
// between gift and lobby. A status not named here falls through to the running view.
void BuildTrade(Handle<Node> root) {
    const auto& state = ZARN_Market::trade.state;
    if (!state || state->status.empty()) {
        return ZARN_Market::trade.desk.giftTo >= 1 ? BuildGift(root) : BuildLobby(root);
    }
    if (state->status == "invited") {
        return BuildInvited(root, *state);
    }
    if (state->status == "incoming") {
        return BuildIncoming(root, *state);
    }
    BuildRunning(root, *state);
}

}  // namespace Orvessa::Keepwright::MarketTabs
