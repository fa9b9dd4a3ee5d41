// The bag, the form that puts one of its items on sale, and what is on sale already.
#include "data/market_state.hpp"
#include "features/market/deal_parts.hpp"
#include "features/market/item_cells.hpp"
#include "features/market/market.hpp"
#include "features/market/tabs.hpp"
#include "services/language/i18n.hpp"

namespace Orvessa::Keepwright::MarketTabs {
namespace {

using namespace HeroParts;
using namespace MarketColors;
using namespace MarketWords;
using enum TextAlign;

/// What the screen says before the first state has come.
ZarnMarketState StateOrUsual() {
    // These three values count only while there is no state at all; a state that has come is used
    // whole and never mixed with them. The result is a copy, so nothing that outlives the drawing
    // may point into it.
    ZarnMarketState usual;
    usual.taxPct = 3;
    usual.listHours = 24;
    usual.maxListings = 8;
    return ZARN_Market::market.state.value_or(usual);
}

// Starts a fresh draft for the item: the currency goes back to "bac" and the price to the proposed
// one, so a price set for the item before is not carried over. The redraw comes last because it
// reads the desk.
void Select(const ZarnItem& item) {
    MarketDesk& desk = ZARN_Market::market.desk;
    desk.selItem = item.id;
    desk.sellCur = "bac";
    desk.sellPrice = MarketGoods::ProposedPrice(item);
    ZARN_Market::Rebuild();
}

void AddBag(Handle<Node> root) {
    AddHeading(root, "BH", "HÀNH TRANG — chọn món muốn bán (đồ đang mặc phải tháo ra trước)",
               {90, 196, 960, 236}, 22);
    if (MarketGoods::Bag().empty()) {
        AddText(root, "BE", "Hành trang chưa có món nào bán được.", {90, 400, 920, 440},
                {.size = 24, .color = DIM, .align = Center});
    }
    // The first function tells which cell shows as chosen, by comparing ids with the desk; Select
    // is what a pick runs.
    BagCells(
        root,
        {.prefix = "B",
         .view = {90, 240, 930, 980},
         .cell = {132, 132},
         .gap = 8,
         .stripe = 5,
         .nameHeight = 40,
         .glows = true},
        [](const ZarnItem& item) { return item.id == ZARN_Market::market.desk.selItem; }, Select);
}

// Tells what the seller keeps: a price of 1000 with a fee of 30 gives 970. For an item marked
// sellable it adds the merchant's price in Bạc, so that the two ways to sell can be compared.
std::string Proceeds(const ZarnItem& item, int taxPct) {
    const MarketDesk& desk = ZARN_Market::market.desk;
    const std::int64_t fee = FeeOn(desk.sellPrice, taxPct);
    const std::string text =
        fmt::format("Bán được bạn nhận {} (phí {})", Price(desk.sellPrice - fee, desk.sellCur),
                    WrittenNumber(fee));
    return !item.sellable
               ? text
               : fmt::format("{} · Thương Nhân trả {} Bạc", text, WrittenNumber(item.sellPrice));
}

void AddForm(Handle<Node> root, const ZarnItem& item, const ZarnMarketState& state) {
    // The callbacks below use this reference without capturing it. That works only because it is
    // bound to an object that lives as long as the program; a local copy here would not compile in
    // them.
    MarketDesk& desk = ZARN_Market::market.desk;
    ItemCard(root, "Sel", item, {960, 240, 1840, 400}, /*selected=*/true);
    AddLine(root, "SC", "Bán bằng:", {960, 414, 1100, 460}, {.size = 22, .color = INK});
    CurToggle(root, "SCt", {1100, 414}, desk.sellCur, [](const char* currency) {
        desk.sellCur = currency;
        ZARN_Market::Rebuild();
    });
    AddLine(root, "SPl", "Giá:", {960, 470, 1040, 516}, {.size = 22, .color = INK});
    PriceRow(root, "SP", {960, 520}, desk.sellPrice);
    AddLine(root, "STx", Proceeds(item, state.taxPct), {960, 574, 1840, 608},
            {.size = 20, .color = DIM});
    // Only the id is fixed when the button is drawn. Currency and price are read from the desk at
    // the press, so they are the ones last set there.
    AddDealButton(root, "SBtn", fmt::format("ĐĂNG BÁN {} GIỜ", state.listHours),
                  {960, 616, 1320, 676}, {.size = 26}, [id = item.id] {
                      ZARN_Market::market.Send(MarketOperation::List, std::to_string(id),
                                               desk.sellCur, std::to_string(desk.sellPrice));
                      // Zero stands for no selection. The id sent above is the callback's own copy
                      // and does not depend on this field.
                      desk.selItem = 0;
                  });
}

void AddOwnListing(Handle<Node> list, const Edges& row, const ZarnMarketListing& listing,
                   const std::string& number) {
    AddPanel(list, "M" + number, row, CARD);
    AddLine(list, "MN" + number,
            fmt::format("{}  ·  {}  ·  còn {}", ItemName(listing.item),
                        Price(listing.price, listing.currency), Time2(listing.expiresSec)),
            {12, row.t, 730, row.b}, {.size = 20, .color = INK});
    // The callback copies the id, because the listing belongs to the state copy in BuildSell,
    // which is gone by the time of a press.
    AddDealButton(list, "MB" + number, "GỠ TIN", {740, row.t + 6, 874, row.b - 6},
                  {.size = 20, .primary = false}, [id = listing.id] {
                      ZARN_Market::market.Send(MarketOperation::Withdraw, std::to_string(id));
                  });
}

void AddOwnListings(Handle<Node> root, const ZarnMarketState& state) {
    const int count = Count(state.mine);
    AddHeading(root, "MH",
               ZARN_Market::market.MayDeal()
                   ? fmt::format("ĐANG BÁN ({}/{})  ·  Chợ cấp {}", count, state.maxListings,
                                 state.choLevel)
                   : fmt::format("ĐANG BÁN ({})  ·  <color=#E07050>Chưa có CHỢ — xây ở Cửa hàng để "
                                 "mua bán</color>",
                                 count),
               {960, 700, 1840, 736}, 22);
    // The function holds the state by reference, so it may be called only while this method runs.
    // The index picks the listing and also makes the node names of its row distinct.
    AddOwnRows(root, {.list = "M", .more = "MMore"}, {960, 740, 1840, 796}, count,
               [&](Handle<Node> list, const Edges& row, int index) {
                   AddOwnListing(list, row, state.mine[index], std::to_string(index));
               });
}

}  // namespace

void BuildSell(Handle<Node> root) {
    const ZarnMarketState state = StateOrUsual();
    AddBag(root);
    // The selection is kept as an id and looked up anew at each drawing. When the lookup finds
    // nothing, the hint takes the form's place, so AddForm can rely on a real item.
    if (const ZarnItem* selected = MarketGoods::FindInBag(ZARN_Market::market.desk.selItem)) {
        AddForm(root, *selected, state);
    } else {
        AddText(root, "SH", "← Chọn một món trong hành trang để đăng bán.", {960, 300, 1840, 360},
                {.size = 24, .color = DIM, .align = Center});
    }
    AddOwnListings(root, state);
}

}  // namespace Orvessa::Keepwright::MarketTabs
