// The form for an ad, and the items that the player watches for.
#include "core/format.hpp"
#include "features/market/market.hpp"
#include "features/market/parts/deal_button.hpp"
#include "features/market/parts/item_cells.hpp"
#include "features/market/parts/price_rows.hpp"
#include "features/market/parts/words.hpp"
#include "features/market/tabs/tabs.hpp"
#include "services/translation/i18n.hpp"

namespace Orvessa::Keepwright::MarketTabs {
namespace {

using namespace HeroParts;
using namespace MarketColors;
using namespace MarketWords;

constexpr Color kGround{0.12f, 0.09f, 0.07f, 0.98f};
// Eight kinds fill two columns of four rows. The last row ends at 288 + 3 * 34 + 30 = 420, just
// above the target line at 428, so a larger number needs a new layout.
constexpr int kMostKinds = 8;
// Limits the buttons only; the heading in AddWatched still gives the full size of the list.
constexpr int kMostWatched = 8;

// Gives the one lasting desk, so callbacks can reach it at the time of the press without capturing
// anything.
AdsDesk& Desk() {
    return ZARN_Market::rao.desk;
}

/// A button of the form that only changes what is on the desk.
void AddChoice(Handle<Node> root, const char* name, std::string_view label, const Edges& edges,
               const ButtonLook& look, Action choose) {
    // The choice is written before the redraw, since the redraw takes both labels and highlights
    // from the desk. The action is moved into the callback because it has to outlive this call.
    AddButton(root, name, label, edges, look, [choose = std::move(choose)] {
        choose();
        ZARN_Market::Rebuild();
    });
}

void AddBag(Handle<Node> root) {
    // Takes the same area as the kinds in AddKinds; AddTarget draws just one of the two.
    BagCells(
        root,
        {.prefix = "FB",
         .view = {1284, 288, 1836, 420},
         .cell = {64, 64},
         .gap = 4,
         .iconInset = 6},
        [](const ZarnItem& item) { return item.id == Desk().rItem; },
        [](const ZarnItem& item) {
            Desk().rItem = item.id;
            ZARN_Market::Rebuild();
        });
}

void AddKinds(Handle<Node> root) {
    // This list is gone once the method returns, so each button keeps its own copy of the key it
    // sets.
    const std::vector<ZarnCatalogEntry> kinds = ZARN_Market::market.KindsOf(Desk().raoCat);
    for (int i = 0; i < std::min(Count(kinds), kMostKinds); ++i) {
        // Even indexes go to the left column and odd ones to the right, with a new row after every
        // two. Index 5 is moved by 274 and by 2 * 34 = 68, which puts its corner at 1558, 356.
        AddChoice(root, ("FC" + std::to_string(i)).c_str(), kinds[i].name,
                  Edges{1284, 288, 1552, 318}.Moved(274 * static_cast<float>(i % 2),
                                                    34 * static_cast<float>(i / 2)),
                  {.size = 14, .primary = kinds[i].key == Desk().rKey},
                  [key = kinds[i].key] { Desk().rKey = key; });
    }
}

// Names what the ad is about, or asks for it while nothing is chosen. For a sale the item is
// looked up in the bag each time, so an id that is no longer found there brings the request back.
std::string TargetText() {
    if (Desk().Sells()) {
        const ZarnItem* item = FindInBag(Desk().rItem);
        return item != nullptr ? "Rao bán: " + ItemName(*item) : "Chọn món muốn rao bán.";
    }
    if (Desk().rKey.empty()) {
        return "Chọn món cần mua (lọc theo loại ở trên).";
    }
    // A key that the catalogue does not know is shown as it is, so the line still tells that
    // something is chosen.
    const ZarnCatalogEntry* kind = ZARN_Market::market.FindKind(Desk().rKey);
    return "Cần mua: " + (kind != nullptr ? kind->name : Desk().rKey);
}

void AddTarget(Handle<Node> root) {
    const auto addKind = [&](const char* name, const char* label, const Edges& edges,
                             const char* kind) {
        // The callback keeps the bare pointer to the kind. Both calls below pass string literals,
        // which live for the whole run; a pointer into a temporary string would be dead at the
        // press.
        AddChoice(root, name, label, edges, {.size = 18, .primary = Desk().rKind == kind},
                  [kind] { Desk().Write(kind); });
    };
    addKind("FKb", "BÁN", {1284, 240, 1410, 280}, "ban");
    addKind("FKm", "CẦN MUA", {1416, 240, 1560, 280}, "mua");
    // The kind of ad decides what fills the area under the two buttons: the player's own items for
    // a sale, the catalogue for a purchase.
    Desk().Sells() ? AddBag(root) : AddKinds(root);
    AddLine(root, "FSel", TargetText(), {1284, 428, 1830, 460}, {.size = 19, .color = INK});
}

void AddPrice(Handle<Node> root) {
    // Here and in the price row the callback stores the new value first and redraws after it, so
    // that the form shows what was just set.
    CurToggleS(root, {"FCk", "FCn"}, {1284, 466, 1380, 506}, Desk().rCur, [](const char* currency) {
        Desk().rCur = currency;
        ZARN_Market::Rebuild();
    });
    PriceRowS(root, "FP", {1276, 514}, Desk().rPrice, [](std::int64_t price) {
        Desk().rPrice = price;
        ZARN_Market::Rebuild();
    });
}

void AddPhrase(Handle<Node> root, const std::vector<std::string>& phrases) {
    const int phrase = Desk().rPhrase;
    // Index 0 means no phrase, so the first entry of the list is never shown. An index past the
    // end, as after the list became shorter, also counts as none and is not used to read the list.
    const bool hasPhrase = phrase > 0 && phrase < Count(phrases);
    AddChoice(root, "FPh", "Câu: " + (hasPhrase ? phrases[phrase] : "(không kèm câu)"),
              {1284, 566, 1830, 604}, {.size = 15, .primary = false}, [count = Count(phrases)] {
                  // Steps through the list and back to none: with three entries the index goes 0,
                  // 1, 2, 0. The test for an empty list keeps the remainder from dividing by zero.
                  Desk().rPhrase = count == 0 ? 0 : (Desk().rPhrase + 1) % count;
              });
}

void AddFeatured(Handle<Node> root, const ZarnRaoState& state) {
    const int wait = state.featuredCooldownLeft;
    AddChoice(root, "FFt",
              fmt::format("{} +{} Bạc{}", Desk().rFeatured ? "★ NỔI BẬT (DEV)" : "☆ nổi bật (DEV)",
                          state.featuredCost, wait >= 1 ? " · chờ " + Time2(wait) : ""),
              {1284, 610, 1830, 646}, {.size = 14, .primary = Desk().rFeatured},
              [] { Desk().rFeatured = !Desk().rFeatured; });
}

void AddPost(Handle<Node> root, const ZarnRaoState& state) {
    const bool mayPost = state.cooldownLeft < 1;
    // The desk may still hold the choice after the state has switched featuring off. It then adds
    // nothing to the price shown.
    const bool featured = Desk().rFeatured && state.featuredEnabled;
    // The base cost is widened before the sum, so the addition is done in 64 bits. With a cost of
    // 50 and 200 for featuring the button shows 250, or 50 without it.
    const std::int64_t cost = std::int64_t{state.cost} + (featured ? state.featuredCost : 0);
    // The button needs both an ended wait and a target. During the wait its label counts the
    // seconds instead of naming the price.
    Kit::BtnIcon(AddDealButton(root, "FGo",
                               mayPost ? fmt::format("{} ({} Bạc)", ZARN_I18N::T("RAO"), cost)
                                       : fmt::format("CHỜ {} GIÂY", state.cooldownLeft),
                               {1284, 654, 1830, 708},
                               {.size = 22, .enabled = mayPost && Desk().HasTarget()},
                               [] { ZARN_Market::rao.Post(); }),
                 ZARN_Art::U("ui2_mk_rao"), 5);
    AddLine(root, "FRule",
            fmt::format("Mỗi người 1 tin / 5 phút · tin sống {} phút · Bạc: {}", state.lifeMin,
                        Grouped(state.silver)),
            {1284, 714, 1830, 750}, {.size = 15, .color = DIM});
}

void AddWatched(Handle<Node> root, const ZarnRaoState& state) {
    AddHeading(root, "WH",
               fmt::format("ĐANG THEO DÕI ({}/{}) — có người rao là báo ngay", state.watch.size(),
                           state.maxWatch),
               {1270, 770, 1840, 800}, 18);
    for (int i = 0; i < std::min(Count(state.watch), kMostWatched); ++i) {
        const std::string& key = state.watch[i];
        // The names stand in a list of their own, matched by index. If it is shorter than the list
        // of keys, the key itself is the label: with two keys and one name the second button shows
        // its key.
        AddButton(root, "WC" + std::to_string(i),
                  "✕ " + (InRange(i, state.watchNames) ? state.watchNames[i] : key),
                  Edges{1270, 806, 1550, 842}.Moved(286 * static_cast<float>(i % 2),
                                                    40 * static_cast<float>(i / 2)),
                  {.size = 14, .primary = false},
                  [key] { ZARN_Market::rao.RaoSend(AdsOperation::Watch, key, "0"); });
    }
}

}  // namespace

// Needs rao.state to be set, because it is read here without a test; the caller has to see to
// that.
void BuildAdForm(Handle<Node> root) {
    const ZarnRaoState& state = *ZARN_Market::rao.state;
    AddBox(root, "FBg", {1270, 196, 1840, 760}, kGround);
    AddHeading(root, "FH", "RAO TIN", {1284, 200, 1600, 236}, 24);
    AddTarget(root);
    AddPrice(root);
    AddPhrase(root, state.phrases);
    // The button for featuring appears only when the state allows it, the same condition that
    // AddPost uses for the price.
    if (state.featuredEnabled) {
        AddFeatured(root, state);
    }
    AddPost(root, state);
    AddWatched(root, state);
}

}  // namespace Orvessa::Keepwright::MarketTabs
