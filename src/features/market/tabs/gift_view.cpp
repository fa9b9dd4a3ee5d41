// A gift to a clan mate: what of the bag, and how much money.
#include "core/unicode.hpp"
#include "features/market/market.hpp"
#include "features/market/parts/deal_button.hpp"
#include "features/market/parts/item_cells.hpp"
#include "features/market/parts/words.hpp"
#include "features/market/tabs/trade_views.hpp"
#include "features/parts/quote.hpp"

namespace Orvessa::Keepwright::MarketTabs {
namespace {

using namespace HeroParts;
using namespace MarketColors;

void AddTitle(Handle<Node> root, const TradeModel& trade) {
    // Without a state the hours are those of a default ZarnTradeState, so the title can be drawn
    // before one has come.
    const int hours = trade.state.value_or(ZarnTradeState()).clanNeedHours;
    // Only the fixed words go through the translation, and the name stays out of it. The name is
    // put in upper case before Literal, so that the change touches the bare name alone. The hours
    // are filled in before the translation, which therefore gets a text with the number already in
    // it.
    AddQuote(root, "GH",
             fmt::format("{} {} {}", ZARN_I18N::T("TẶNG CHO"),
                         Literal(Unicode::ToUpper(trade.desk.giftName)),
                         ZARN_I18N::T(fmt::format(
                             "(cùng bang ≥{}h · miễn phí · gửi thẳng vào hành trang)", hours))),
             {90, 196, 1500, 236}, {.size = 24, .color = Kit::GOLD, .bold = true});
    AddButton(root, "GBack", "◀ QUAY LẠI", {1600, 192, 1840, 238}, {.size = 20, .primary = false},
              [] {
                  // Zero means that no one is to get a gift. The chosen items are left on the
                  // desk.
                  ZARN_Market::trade.desk.giftTo = 0;
                  ZARN_Market::Rebuild();
              });
}

void AddChoice(Handle<Node> root, TradeDesk& desk, int most) {
    AddLine(root, "GPick",
            fmt::format("Bấm món để chọn / bỏ (tối đa {}). Đã chọn {}.", most, desk.trItems.size()),
            {90, 244, 1840, 272}, {.size = 18, .color = DIM});
    // The callbacks refer to the desk, which belongs to the lasting trade model, and so stay valid
    // after this method returns. The limit is copied, so a press uses the one that the line above
    // displays.
    BagCells(
        root, {.prefix = "G", .view = {90, 278, 1840, 572}, .cell = {110, 144}, .nameHeight = 52},
        [&desk](const ZarnItem& item) { return desk.Holds(item.id); },
        [&desk, most](const ZarnItem& item) {
            desk.Toggle(item.id, most);
            ZARN_Market::Rebuild();
        });
}

}  // namespace

void BuildGift(Handle<Node> root) {
    // The send callback below uses this reference without a capture, which the language allows
    // because the model lives for the whole run.
    TradeModel& trade = ZARN_Market::trade;
    AddTitle(root, trade);
    AddChoice(root, trade.desk, trade.MostItems());
    AddLine(root, "GKnote", "Tặng Kim Nguyên Bảo đang MỞ (chờ duyệt chính sách kinh tế)",
            {160, 578, 960, 600}, {.size = 13, .color = DIM});
    AddMoneyRows(root, "G", 600);
    // Stays disabled while the offer on the desk is empty. A press sends first and redraws after
    // it, so the new drawing shows the desk as SendGift left it.
    Kit::BtnIcon(AddDealButton(root, "GSend", "TẶNG (MIỄN PHÍ)", {1100, 620, 1440, 690},
                               {.size = 26, .enabled = !trade.desk.IsOfferEmpty()},
                               [] {
                                   trade.SendGift();
                                   ZARN_Market::Rebuild();
                               }),
                 ZARN_Art::U("ui2_mk_tang"), 4);
    AddText(root, "GNote",
            "Tặng là cho luôn, không lấy lại được. Mọi lần tặng đều ghi nhật ký (mã món, người "
            "nhận, giờ).",
            {1100, 700, 1840, 740}, {.size = 18, .color = DIM});
}

}  // namespace Orvessa::Keepwright::MarketTabs
