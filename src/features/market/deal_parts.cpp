/*
 * Holds what the market's tabs share: the wording of prices and times, the choice of items that
 * may be traded, and the controls for a price and its currency. The price controls write into a
 * number that the caller owns, keep it within limits and then rebuild the market page, so the
 * caller needs no action of its own. The currency controls only report the choice through a
 * callback. The item functions read the player's state and return nothing when it has not come
 * yet.
 */
#include "features/market/deal_parts.hpp"

#include <algorithm>
#include <cstdlib>

#include "core/numbers.hpp"
#include "core/unicode.hpp"
#include "data/item_rules.hpp"
#include "data/market_state.hpp"
#include "features/market/market.hpp"
#include "screens/hero/hero_words.hpp"
#include "services/language/i18n.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
namespace {

// Two separate bars: a worn item must first be taken off, while the rule on the key holds for
// every item of that kind.
bool MayLeaveTheBag(const ZarnItem& item) {
    return !item.equipped && MayChangeHands(item.key);
}

// ---- The controls of a price

constexpr float kStepPitch = 64;
constexpr float kStepWidth = 60;
// Largest first, while kUpSteps runs smallest first, so the steps grow outwards from the value in
// the middle. PriceRowS relies on this order to leave out the steps of 1.
constexpr std::int64_t kDownSteps[] = {-1000, -100, -10, -1};
constexpr std::int64_t kLeastProposed = 10;
constexpr std::int64_t kUpSteps[] = {1, 10, 100, 1000};

/// Within what a deal may cost, whatever it was before.
std::int64_t Within(std::int64_t least, std::int64_t value) {
    return Clamp(value, least, kHighestPrice);
}

// Only 1000 is shortened, so -1000 gives "−1K" and 100 gives "+100". The sign is written apart
// from the size, which is why the absolute value is taken.
std::string StepLabel(std::int64_t step) {
    const std::int64_t size = std::abs(step);
    return (step < 0 ? "−" : "+") + (size == 1000 ? "1K" : std::to_string(size));
}

/// One editor, whose buttons are all alike.
struct Editor {
    Handle<Node> parent;
    // Name and price are references, so an Editor may only live as long as the call that builds
    // the row.
    const std::string& name;
    Vec2 at;
    std::int64_t& price;
    float height;
    float textSize;

    /// `change` gets the price as it is when the button is pressed, which may be twice before the
    /// page is drawn again.
    void AddButtonAt(const std::string& suffix, std::string_view label, float left, float width,
                     std::function<std::int64_t(std::int64_t)> change) const {
        AddButton(parent, name + suffix, label, Edges::Sized(at.x + left, at.y, width, height),
                  {.size = textSize, .primary = false, .repeats = true},
                  [&price = price, change = std::move(change)] {
                      const std::int64_t from = Within(0, price);
                      // Only a sum that begins with nothing may stay so.
                      price = Within(std::min<std::int64_t>(from, 1), change(from));
                      ZARN_Market::Rebuild();
                  });
    }
    void AddStep(const std::string& suffix, float left, std::int64_t step) const {
        AddButtonAt(suffix, StepLabel(step), left, kStepWidth,
                    [step](std::int64_t from) { return from + step; });
    }
    void AddValue(float left, float right, float size) const {
        const Edges box = Edges{left, 0, right, height}.Moved(at.x, at.y);
        AddBox(parent, name + "V", box, MarketColors::kWell);
        AddLine(
            parent, name + "VT", WrittenNumber(price), box,
            {.size = size, .color = MarketColors::KNB, .align = TextAlign::Center, .bold = true});
    }
};

}  // namespace

namespace MarketWords {

std::string Cur(std::string_view currency) {
    // A word without an accent is not recognised within a line.
    return currency == "knb" ? ZARN_I18N::T("KNB") : "Bạc";
}

Color CurCol(std::string_view currency) {
    return currency == "knb" ? MarketColors::KNB : MarketColors::BAC;
}

std::string Price(std::int64_t price, std::string_view currency) {
    // A single KNB is looked up as one whole phrase, so a translation can word it apart from the
    // other sums.
    return price == 1 && currency == "knb" ? ZARN_I18N::T("1 KNB")
                                           : WrittenNumber(price) + " " + Cur(currency);
}

// Seconds are cut off and not rounded: 3900 gives "1 giờ 5 phút" and 59 gives "0 phút". Zero and
// negative times give "0 phút" too.
std::string Time2(int seconds) {
    const int hours = seconds / 3600;
    const int minutes = seconds % 3600 / 60;
    if (seconds < 1) {
        return "0 phút";
    }
    return hours == 0 ? fmt::format("{} phút", minutes)
                      : fmt::format("{} giờ {} phút", hours, minutes);
}

std::string ItemName(const ZarnItem& item) {
    return Tinted(item.name, Items::RarityColor(item.rarity));
}

}  // namespace MarketWords

// Returns a copy that the caller may filter and sort; it is empty while there is no state.
std::vector<ZarnItem> MarketGoods::Bag() {
    std::vector<ZarnItem> items;
    if (ZARN_SliceClient::state) {
        items = ZARN_SliceClient::state->items;
        std::erase_if(items, [](const ZarnItem& item) { return !MayLeaveTheBag(item); });
    }
    return items;
}

// The pointer leads into the state's own items, so use it at once and do not keep it past a change
// of the state. An item that may not be traded gives null, just like an unknown id.
const ZarnItem* MarketGoods::FindInBag(std::int64_t id) {
    if (ZARN_SliceClient::state) {
        for (const ZarnItem& item : ZARN_SliceClient::state->items) {
            if (item.id == id && MayLeaveTheBag(item)) {
                return &item;
            }
        }
    }
    return nullptr;
}

MarketGoods::NoneOfIt MarketGoods::WhyNone(std::string_view itemKey) {
    // With isWorn, any worn item of the kind counts; without it, only a forged one that is not
    // worn. The forged case is asked first, so it wins when the player has both.
    const auto has = [=](bool isWorn) {
        const auto& state = ZARN_SliceClient::state;
        return state && std::ranges::any_of(state->items, [=](const ZarnItem& item) {
                   return item.key == itemKey && item.equipped == isWorn &&
                          (isWorn || item.IsForged());
               });
    };
    if (has(/*isWorn=*/false)) {
        return {"ĐÃ RÈN", "Món của bạn đã qua lò rèn, giá này chỉ mua món thường."};
    }
    return has(/*isWorn=*/true) ? NoneOfIt{"ĐANG MẶC", "Món này đang mặc: hãy tháo ra trước."}
                                : NoneOfIt{"CHƯA CÓ", "Trong túi chưa có món này."};
}

std::int64_t MarketGoods::ProposedPrice(const ZarnItem& item) {
    constexpr std::int64_t kMerchantPrices = 3;
    // Three times the item's sell price, within the limits: 50 gives 150, while 2 gives 6 and is
    // raised to 10. The factor is widened first, so the product is made in 64 bits.
    return Clamp(kMerchantPrices * std::int64_t{item.sellPrice}, kLeastProposed, kHighestPrice);
}

void MarketGoods::Propose(const ZarnCatalogEntry& kind, std::string& currency, std::int64_t& price,
                          int pieces) {
    // A kind without a price leaves the caller's currency and price as they were.
    if (kind.price > 0) {
        currency = "bac";
        // Capped before the multiplication, so a huge catalogue price cannot enter the product.
        // Fewer than one piece counts as one: a price of 30 gives 120 for 4 pieces and 30 for 0.
        const std::int64_t each = std::min(kind.price, kHighestPrice);
        price = Clamp(each * std::max(pieces, 1), kLeastProposed, kHighestPrice);
    }
}

void AddOwnRows(Handle<Node> parent, const OwnRowsNames& names, const Edges& first, int count,
                const std::function<void(Handle<Node> list, const Edges& row, int index)>& addRow) {
    constexpr int kInView = 4;
    constexpr float kGap = 6;
    // Rows inside the list count from its own corner, so the first row's size is kept and its
    // place is dropped.
    const Edges row = Edges::Sized(0, 0, first.Width(), first.Height());
    // Always four rows high, however few there are; the content's height below follows the real
    // count, with at least one row. With 6 rows, two are reached by scrolling and the note says
    // "+2 món nữa".
    const Edges view{first.l, first.t, first.r, first.Row(kInView - 1, kGap).b};
    const Handle<Node> list =
        AddList(parent, names.list, view, row.Row(std::max(count, 1) - 1, kGap).b)->content;
    for (int i = 0; i < count; ++i) {
        addRow(list, row.Row(i, kGap), i);
    }
    if (count > kInView) {
        AddLine(parent, names.more, fmt::format("+{} món nữa", count - kInView),
                {view.l, 980, view.r, 1000},
                {.size = 18, .color = MarketColors::DIM, .align = TextAlign::Right});
    }
}

// From left to right: the steps down end at 3 * 64 + 60 = 252, the value fills 258 to 418, the
// steps up run from 424 to 676, and doubling and halving follow.
void PriceRow(Handle<Node> parent, const std::string& name, Vec2 at, std::int64_t& price) {
    const Editor editor{parent, name, at, price, 46, 17};
    for (int i = 0; i < Count(kDownSteps); ++i) {
        const float shift = kStepPitch * static_cast<float>(i);
        editor.AddStep("m" + std::to_string(i), shift, kDownSteps[i]);
        editor.AddStep("p" + std::to_string(i), 424 + shift, kUpSteps[i]);
    }
    editor.AddValue(258, 418, 26);
    editor.AddButtonAt("x2", "×2", 680, 58, [](std::int64_t from) { return 2 * from; });
    editor.AddButtonAt("d2", "÷2", 744, 58, [](std::int64_t from) { return from / 2; });
}

void PriceRowS(Handle<Node> parent, const std::string& name, Vec2 at, std::int64_t& price) {
    const Editor editor{parent, name, at, price, 44, 16};
    constexpr int kEach = 3;
    for (int i = 0; i < kEach; ++i) {
        const float shift = kStepPitch * static_cast<float>(i);
        editor.AddStep(std::to_string(i), shift, kDownSteps[i]);
        // Takes the up steps from index 1, and the loop ends before the last down step, so the
        // steps of 1 are missing on both sides. The suffixes 0 to 2 go down and 3 to 5 go up,
        // which keeps the node names apart.
        editor.AddStep(std::to_string(i + kEach), 372 + shift, kUpSteps[i + 1]);
    }
    editor.AddValue(194, 366, 24);
}

// The current currency is only read to mark a button. The callback is copied into both buttons, so
// the caller's own may end with the call.
void CurToggle(Handle<Node> parent, const std::string& name, Vec2 at, std::string_view currency,
               const SetCurrency& set) {
    const auto add = [&](const char* suffix, const char* label, const Edges& edges,
                         const char* code) {
        AddButton(parent, name + suffix, label, edges.Moved(at.x, at.y),
                  {.size = 20, .primary = currency == code}, [set, code] { set(code); });
    };
    add("K", "KIM NGUYÊN BẢO", {0, 0, 220, 46}, "knb");
    add("B", "BẠC", {228, 0, 360, 46}, "bac");
}

void CurToggleS(Handle<Node> parent, const std::array<const char*, 2>& names, const Edges& first,
                std::string_view currency, const SetCurrency& set) {
    constexpr float kGap = 6;
    const auto add = [&](const char* name, const std::string& label, const Edges& edges,
                         const char* code) {
        AddButton(parent, name, label, edges, {.size = 16, .primary = currency == code},
                  [set, code] { set(code); });
    };
    add(names[0], "BẠC", first, "bac");
    // The label is translated first and then made upper case, so it follows the player's language.
    // The second button has the size of the first and stands one gap to its right: after 1284 to
    // 1380 it begins at 1386.
    add(names[1], Unicode::ToUpper(MarketWords::Cur("knb")), first.Moved(first.Width() + kGap, 0),
        "knb");
}

}  // namespace Orvessa::Keepwright
