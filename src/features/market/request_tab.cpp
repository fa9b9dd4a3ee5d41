// What others want to buy, what the player wants, and the form to ask for it.
#include "features/market/deal_parts.hpp"
#include "features/market/market.hpp"
#include "features/market/tabs.hpp"
#include "features/page_parts.hpp"
#include "screens/hero/hero_words.hpp"

namespace Orvessa::Keepwright::MarketTabs {
namespace {

using namespace HeroParts;
using namespace MarketColors;
using namespace MarketWords;
using enum TextAlign;

constexpr int kMostRequests = 9;
// Two columns of four rows. The fourth row ends at 288 + 3 * 52 + 46 = 490, just above the pager
// at 500; a fifth would run into it.
constexpr int kKindsOnAPage = 8;

std::string KindName(std::string_view name, std::string_view rarity) {
    return Tinted(name, Items::RarityColor(rarity));
}

// Draws one request of another player, with a button to fill it from the bag. The item's name and
// the price are translated together as one text, while the buyer's name goes through `Literal` and
// stays out of the translation.
void AddRequest(Handle<Node> root, const ZarnBuyReq& request, int index) {
    const std::string number = std::to_string(index);
    const Edges row = Edges{90, 240, 940, 298}.Row(index, 6);
    AddPanel(root, "Q" + number, row, CARD);
    AddQuote(
        root, "QN" + number,
        fmt::format("{}\n<size=75%><color=#B0A48C>{}{}</color></size>",
                    ZARN_I18N::T(fmt::format(
                        "{}  ·  {}", KindName(request.itemName, request.rarity),
                        Tinted(Price(request.price, request.currency), CurCol(request.currency)))),
                    Literal(request.buyer), ZARN_I18N::T(" · còn " + Time2(request.expiresSec))),
        {104, row.t, 760, row.b}, {.size = 20, .color = INK});
    // The answer itself names the item that would fill the request; without an id above 0 the
    // button is off and carries the word and the reason from `WhyNone`.
    const bool hasIt = request.myItemId > 0;
    const MarketGoods::NoneOfIt none = MarketGoods::WhyNone(request.itemKey);
    // Both ids are copied into the action, because the request belongs to a state that a later
    // answer may replace before the press.
    AddDealButton(
        root, "QB" + number, hasIt ? "BÁN CHO HỌ" : none.word, {770, row.t + 6, 934, row.b - 6},
        {.size = 18, .primary = hasIt, .enabled = hasIt, .whyNot = std::string(none.reason)},
        [id = request.id, item = request.myItemId] {
            ZARN_Market::market.Send(MarketOperation::Fill, std::to_string(id),
                                     std::to_string(item));
        });
}

void AddRequests(Handle<Node> root, const std::vector<ZarnBuyReq>& requests) {
    AddHeading(root, "RH",
               "NGƯỜI KHÁC CẦN MUA — bạn có món thì bấm BÁN CHO HỌ (tiền họ đã ký gửi sẵn)",
               {90, 196, 940, 236}, 22);
    if (requests.empty()) {
        AddText(root, "RE", "Chưa có ai đăng cầu mua.", {90, 300, 940, 340},
                {.size = 22, .color = DIM, .align = Center});
    }
    // Requests past the ninth are left out, with no sign that there are more. An empty list draws
    // no rows, only the text above.
    for (int i = 0; i < std::min(Count(requests), kMostRequests); ++i) {
        AddRequest(root, requests[i], i);
    }
}

// One button for each category of the state, which has to be there. The buttons are 116 wide and
// 122 apart, which leaves a gap of 6.
void AddCategories(Handle<Node> root) {
    const MarketModel& market = ZARN_Market::market;
    Edges edges{980, 240, 1096, 280};
    for (std::size_t i = 0; i < market.state->categories.size(); ++i) {
        const std::string& key = market.state->categories[i];
        // The action captures `key` by copy, although it is a reference here, so it does not
        // depend on the state that is drawn now.
        AddButton(root, "RC" + key, market.CatNameAt(i), edges,
                  {.size = 17, .primary = key == market.desk.reqCat}, [key] {
                      ZARN_Market::market.desk.reqCat = key;
                      // Another category may have fewer pages, so the view goes back to the first.
                      // The chosen kind is left alone.
                      ZARN_Market::market.desk.reqPage = 0;
                      ZARN_Market::Rebuild();
                  });
        edges = edges.Moved(122, 0);
    }
}

// Draws the two turning buttons and the page number between them. `page` counts from 0 and is
// shown from 1, so page 0 of 3 reads "1/3".
void AddPager(Handle<Node> root, int page, int pages) {
    const auto addTurn = [&](const char* name, const char* label, const Edges& edges, int by) {
        AddButton(root, name, label, edges, {.size = 20, .primary = false, .repeats = true},
                  [by, last = pages - 1] {
                      int& shown = ZARN_Market::market.desk.reqPage;
                      // The clamp makes a press at either end harmless: going back from page 0
                      // stays at 0, and going on from the last page stays there. This matters as
                      // the buttons repeat.
                      shown = Clamp(shown + by, 0, last);
                      ZARN_Market::Rebuild();
                  });
    };
    addTurn("RPp", "◀", {980, 500, 1040, 540}, -1);
    AddLine(root, "RPt", fmt::format("{}/{}", page + 1, pages), {1044, 500, 1120, 540},
            {.size = 18, .color = DIM, .align = Center});
    addTurn("RPn", "▶", {1124, 500, 1184, 540}, 1);
}

// Draws one page of the kinds in the chosen category, the pager if there is more than one page,
// and the line that names the choice.
void AddCatalogue(Handle<Node> root) {
    MarketDesk& desk = ZARN_Market::market.desk;
    const std::vector<ZarnCatalogEntry> kinds = ZARN_Market::market.KindsOf(desk.reqCat);
    // Rounds up: 16 kinds give 23 / 8 = 2 pages and 17 give 24 / 8 = 3. An empty category still
    // counts as one page, so that the clamp below has the valid range 0 to 0.
    const int pages = std::max(1, (Count(kinds) + kKindsOnAPage - 1) / kKindsOnAPage);
    const int page = Clamp(desk.reqPage, 0, pages - 1);
    const int first = page * kKindsOnAPage;
    for (int i = first; i < std::min(first + kKindsOnAPage, Count(kinds)); ++i) {
        // Cells fill from left to right, then down. On the second page, kind 11 is cell 3, in the
        // right column of the second row, so its button starts at 980 + 432 = 1412 and 288 + 52 =
        // 340.
        const int cell = i - first;
        const Edges edges = Edges{980, 288, 1404, 334}.Moved(432 * static_cast<float>(cell % 2),
                                                             52 * static_cast<float>(cell / 2));
        // The kind is copied into the action, for `kinds` is a local list that is gone by the time
        // of a press.
        AddButton(root, "RK" + std::to_string(i), kinds[i].name, edges,
                  {.size = 18, .primary = kinds[i].key == desk.reqKey}, [kind = kinds[i]] {
                      desk.reqKey = kind.key;
                      MarketGoods::Propose(kind, desk.reqCur, desk.reqPrice);
                      ZARN_Market::Rebuild();
                  });
    }
    if (pages > 1) {
        AddPager(root, page, pages);
    }
    // Searched for in the whole catalogue rather than in `kinds`, so the choice is still named
    // while another category is on view.
    const ZarnCatalogEntry* chosen = ZARN_Market::market.FindKind(desk.reqKey);
    AddLine(root, "RSel",
            chosen != nullptr ? "Cần mua: " + KindName(chosen->name, chosen->rarity)
                              : "Chọn món cần mua ở trên.",
            {1200, 500, 1840, 540}, {.size = 22, .color = INK});
}

// Sets the currency and the price, and posts the request. All of it is kept on the desk, which is
// why the form can be rebuilt at a press without losing anything.
void AddForm(Handle<Node> root) {
    MarketDesk& desk = ZARN_Market::market.desk;
    CurToggle(root, "RCt", {980, 552}, desk.reqCur, [](const char* currency) {
        desk.reqCur = currency;
        ZARN_Market::Rebuild();
    });
    PriceRow(root, "RP", {980, 606}, desk.reqPrice);
    // The action reads the desk when it is pressed, not when the button is drawn, so it sends the
    // latest kind, currency and price. Sending does not clear the desk, and the same request can
    // be posted again.
    AddDealButton(
        root, "RNew", "ĐĂNG CẦU MUA", {980, 662, 1280, 716},
        {.size = 24, .enabled = !desk.reqKey.empty(), .whyNot = "Chọn món cần mua ở trên."}, [] {
            ZARN_Market::market.Send(MarketOperation::Request, desk.reqKey, desk.reqCur,
                                     std::to_string(desk.reqPrice));
        });
}

// One row of the player's own requests, with a button to withdraw it. The horizontal places count
// from the left of `list`, not from the page as in `AddRequest`.
void AddOwnRequest(Handle<Node> list, const Edges& row, const ZarnBuyReq& request,
                   const std::string& number) {
    AddPanel(list, "MQ" + number, row, CARD);
    AddLine(list, "MQN" + number,
            fmt::format("{} · {} · còn {}", request.itemName,
                        Price(request.price, request.currency), Time2(request.expiresSec)),
            {12, row.t, 710, row.b}, {.size = 19, .color = INK});
    AddDealButton(list, "MQB" + number, "HUỶ", {720, row.t + 4, 854, row.b - 4},
                  {.size = 18, .primary = false}, [id = request.id] {
                      ZARN_Market::market.Send(MarketOperation::CancelRequest, std::to_string(id));
                  });
}

void AddOwnRequests(Handle<Node> root, const ZarnMarketState& state) {
    AddHeading(root, "MyH",
               fmt::format("CẦU MUA CỦA BẠN ({}/{})", state.myRequests.size(), state.maxRequests),
               {980, 730, 1840, 766}, 22);
    // The callback captures `state` by reference, so it is good only for this drawing and must not
    // be kept for later.
    AddOwnRows(root, {.list = "MQ", .more = "MQMore"}, {980, 770, 1840, 818},
               Count(state.myRequests), [&](Handle<Node> list, const Edges& row, int index) {
                   AddOwnRequest(list, row, state.myRequests[index], std::to_string(index));
               });
}

}  // namespace

// Everything below the check reads the state without testing it again, so a new part of the tab
// has to go after the early return.
void BuildReq(Handle<Node> root) {
    const auto& state = ZARN_Market::market.state;
    if (!state) {
        AddText(root, "Wait", "Đang tải…", {80, 400, 1840, 460},
                {.size = 28, .color = DIM, .align = Center});
        return;
    }
    AddRequests(root, state->requests);
    AddHeading(root, "NH",
               fmt::format("BẠN CẦN MUA GÌ? (tiền ký gửi ngay, {} giờ, hết hạn tự hoàn)",
                           state->listHours),
               {980, 196, 1840, 236}, 22);
    AddCategories(root);
    AddCatalogue(root);
    AddForm(root);
    AddOwnRequests(root, *state);
}

}  // namespace Orvessa::Keepwright::MarketTabs
