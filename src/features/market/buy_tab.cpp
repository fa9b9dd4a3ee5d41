// Other players' listings, a category at a time.
#include "core/unicode.hpp"
#include "features/market/deal_parts.hpp"
#include "features/market/item_cells.hpp"
#include "features/market/market.hpp"
#include "features/market/tabs.hpp"
#include "features/page_parts.hpp"

namespace Orvessa::Keepwright::MarketTabs {
namespace {

using namespace HeroParts;
using namespace MarketColors;
using namespace MarketWords;
using enum TextAlign;

// Two columns of five rows, 144 apart: the last row begins at 258 + 4 * 144 = 834 and ends at 970.
constexpr int kMostShown = 10;

// Reads the categories from the state, so it may only be called once that has come. Each button is
// 160 wide and the next begins 168 further right.
void AddCategories(Handle<Node> root) {
    const MarketModel& market = ZARN_Market::market;
    Edges edges{90, 196, 250, 244};
    for (std::size_t i = 0; i < market.state->categories.size(); ++i) {
        const std::string& key = market.state->categories[i];
        // The desk remembers the category for later orders, and the order asks for its goods. The
        // page is not rebuilt here.
        const auto show = [key] {
            ZARN_Market::market.desk.cat = key;
            ZARN_Market::market.Send(MarketOperation::View, key);
        };
        const Handle<Button> button =
            AddButton(root, "Cat" + key, market.CatNameAt(i), edges,
                      {.size = 20, .primary = key == market.desk.cat}, show);
        Kit::BtnIcon(button, ZARN_Art::U("ui2_mk_cat_" + key), 2);
        edges = edges.Moved(168, 0);
    }
}

void AddRefresh(Handle<Node> root, const ZarnMarketState& state) {
    AddText(root, "Refr",
            fmt::format("Hàng mới sau {} · mỗi lần xem tối đa {} món / loại",
                        Time2(ZARN_Market::market.SecondsToNewGoods()), state.viewPerCat),
            {1280, 196, 1600, 244}, {.size = 20, .color = DIM, .align = Right});
    AddDealButton(root, "RefrB", fmt::format("LÀM MỚI ({})", Price(state.refreshCost, "knb")),
                  {1610, 196, 1840, 244}, {.size = 20, .primary = false}, [] {
                      // The first argument is empty because no single listing is meant; the
                      // category goes in the second, as it does when buying. It is read at the
                      // press, so it is the one chosen by then.
                      ZARN_Market::market.Send(MarketOperation::Refresh, "",
                                               ZARN_Market::market.desk.cat);
                  });
}

void AddListing(Handle<Node> root, const ZarnMarketListing& listing, int index) {
    const std::string number = std::to_string(index);
    // Even indexes go left and odd ones right: index 3 is in column 1 and row 1, so its left edge
    // is 90 + 880 = 970 and its top 258 + 144 = 402. The last 230 units of the width are kept for
    // the price and the button.
    const Edges row = Edges{90, 258, 950, 394}.Moved(880 * static_cast<float>(index % 2),
                                                     144 * static_cast<float>(index / 2));
    const Edges price{row.r - 230, row.t, row.r, row.b};
    ItemCard(root, "V" + number, listing.item, {row.l, row.t, price.l, row.b});
    AddBox(root, "VP" + number, price, CARD);
    AddLine(root, "VPr" + number, Price(listing.price, listing.currency),
            {price.l + 4, price.t + 6, price.r - 4, price.t + 44},
            {.size = 26, .color = CurCol(listing.currency), .align = Center, .bold = true});
    // Sold, taken down or expired.
    const bool isGone = listing.expiresSec < 0 && OrderLock::ServerNamesOrders();
    AddQuote(
        root, "VSe" + number,
        Literal(listing.seller) +
            (listing.expiresSec < 1 ? "" : ZARN_I18N::T(" · còn " + Time2(listing.expiresSec))),
        {price.l + 4, price.t + 44, price.r - 4, price.t + 70},
        {.size = 15, .color = DIM, .align = Center})
        ->SetWrap(false);
    // Only the id is captured, since the listing is a reference into the state. The category goes
    // along with the order.
    AddDealButton(root, "VB" + number, isGone ? "HẾT HÀNG" : "MUA",
                  {price.l + 30, price.t + 76, price.r - 30, price.b - 10},
                  {.size = 24, .primary = !isGone, .enabled = !isGone}, [id = listing.id] {
                      ZARN_Market::market.Send(MarketOperation::Buy, std::to_string(id),
                                               ZARN_Market::market.desk.cat);
                  });
}

}  // namespace

// Without a state only the waiting text is drawn, because the categories, the refresh line and the
// goods are all read from it.
void BuildBuy(Handle<Node> root) {
    const MarketModel& market = ZARN_Market::market;
    if (!market.state) {
        AddText(root, "Wait", "Đang tải chợ…", {80, 400, 1840, 460},
                {.size = 28, .color = DIM, .align = Center});
        return;
    }
    AddCategories(root);
    AddRefresh(root, *market.state);
    const std::vector<ZarnMarketListing>& view = market.state->view;
    if (view.empty()) {
        // The category is translated before it is made lower case, so that the lookup gets the
        // name as it is written and the result fits into the middle of a sentence.
        const std::string kind = ZARN_I18N::T(market.CatName(market.desk.cat));
        AddQuote(
            root, "Empty",
            fmt::format("{} {} {}", ZARN_I18N::T("Chưa có ai bán"), Unicode::ToLower(kind),
                        ZARN_I18N::T("lúc này. Thử loại khác, chờ hàng mới, hoặc đăng CẦU MUA.")),
            {80, 480, 1840, 540}, {.size = 26, .color = DIM, .align = Center});
    }
    for (int i = 0; i < std::min(Count(view), kMostShown); ++i) {
        AddListing(root, view[i], i);
    }
}

}  // namespace Orvessa::Keepwright::MarketTabs
