/*
 * Draws items in two forms: a wide card with icon, name, stats and an identity line, and the small
 * pressable cells of the bag's scrolling grid. Positions are worked out from the given edges, and
 * texts are put together from the item's fields. The parts of a card or cell are added to the same
 * parent as its panel and told apart by letters added to the name. The choice is read while
 * drawing, so a changed choice shows only after the cells are drawn again.
 */
#include "features/market/item_cells.hpp"

#include <algorithm>

#include "core/strings.hpp"
#include "effects/icons/icon_fx.hpp"
#include "features/market/deal_parts.hpp"
#include "features/page_parts.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/panel_parts.hpp"
#include "services/language/i18n.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
using namespace MarketColors;
namespace {

using enum TextAlign;

// A card of exactly this height still gets the full look.
constexpr float kCompactBelow = 110;
constexpr Color kIconWell{0.06f, 0.05f, 0.04f, 1};
constexpr int kStarRoll = 13;  ///< from this refinement on, an item is worth a star

/// The sizes of the two kinds of card.
struct CardLook {
    float name;
    float stats;
    float serial;
    // Measured from the card's top edge; `nameBottom` is also where the stats begin.
    float nameTop;
    float nameBottom;
    float footer;     ///< the height kept for the serial
    float footerGap;  ///< below it
};
constexpr CardLook kFull{.name = 24,
                         .stats = 19,
                         .serial = 15,
                         .nameTop = 8,
                         .nameBottom = 40,
                         .footer = 27,
                         .footerGap = 4};
constexpr CardLook kCompact{.name = 21,
                            .stats = 16,
                            .serial = 13,
                            .nameTop = 4,
                            .nameBottom = 32,
                            .footer = 21,
                            .footerGap = 2};

void AddRarityGlow(Handle<Image> cell, const ZarnItem& item) {
    if (!Items::IsManual(item)) {
        ZARN_IconRarityFx::Attach(cell, item.rarity);
    }
}

/// Why the player cannot study a manual yet. That it is not for his hero is said below.
std::vector<std::string> StudyBlockers(const ZarnItem& manual) {
    return manual.compatible ? manual.learnBlockers : std::vector<std::string>();
}

std::string StatText(const ZarnItem& item) {
    // A material has only its description; the stats and details below are for everything else.
    if (Items::IsMaterial(item)) {
        return item.desc;
    }
    std::vector<std::string> stats;
    // Values below 1 are left out: attack 12 with health 0 gives just "Công +12".
    if (item.statAttack >= 1) {
        stats.push_back(fmt::format("Công +{}", item.statAttack));
    }
    if (item.statHealth >= 1) {
        stats.push_back(fmt::format("Máu +{}", item.statHealth));
    }
    if (Items::IsManual(item)) {
        stats.push_back("Bí kíp · dạy " + item.teachesName);
    }
    const std::string text = Strings::Join(stats, "  ");
    // The smaller second line tells what blocks the study of a manual, or the affixes of any other
    // item.
    const std::string details =
        Strings::Join(Items::IsManual(item) ? StudyBlockers(item) : item.affixText, " · ");
    return details.empty()
               ? text
               : fmt::format("{}\n<size=80%><color=#C9B98F>{}</color></size>", text, details);
}

/// What keeps the player's hero from using it.
std::string MissingText(const ZarnItem& item) {
    // Gathers every obstacle, not just the first. The result brings its own separator, so
    // `IdentityText` can append it directly, and it is empty when nothing is missing.
    std::vector<std::string> missing;
    if (!item.compatible) {
        missing.push_back(Items::Users(item));
    }
    if (!item.levelOk) {
        missing.push_back(fmt::format("phái cấp {}+", item.requiredSectLevel));
    }
    if (const int hall = Items::MissingHall(item); hall > 0) {
        missing.push_back(fmt::format("Nhà Chính cấp {}", hall));
    }
    return missing.empty() ? "" : " · " + Tinted(Strings::Join(missing, ", "), NO);
}

std::string IdentityText(const ZarnItem& item) {
    return fmt::format("{} · cấp {} · mã {}{}", ZARN_I18N::T(item.rarityName), item.itemLevel,
                       item.serial, MissingText(item));
}

Edges IconPlace(const BagLook& look, const Edges& cell) {
    constexpr float kAboveName = 80;
    // With a name below, the icon has a fixed size and is centred: in a cell 100 wide it starts 10
    // from the left. Without one it fills the cell up to the inset.
    return look.nameHeight > 0 ? Edges::Sized(cell.l + (cell.Width() - kAboveName) / 2, cell.t + 10,
                                              kAboveName, kAboveName)
                               : cell.Inset(look.iconInset, look.iconInset);
}

void AddCell(Handle<Node> parent, const BagLook& look, const Edges& edges, int number,
             const ZarnItem& item, bool chosen, const Action& press) {
    // The number keeps names distinct within the grid: prefix "X", part "R" and number 3 give
    // "XR3". The panel itself has no part letter.
    const auto named = [&](const char* part) {
        return look.prefix + part + std::to_string(number);
    };
    const auto& [l, t, r, b] = edges;
    const Color ink = Items::RarityColor(item.rarity);
    const Handle<Image> cell = AddPanel(parent, named(""), edges, chosen ? SEL : CARD);
    if (look.glows) {
        AddRarityGlow(cell, item);
    }
    AddBox(parent, named("R"), {l, t, r, t + look.stripe}, ink);
    AddIcon(parent, named("I"), Items::ItemIcon(item), IconPlace(look, edges));
    // The name takes a strip at the bottom of the cell; a height of 0 means a look without names.
    if (look.nameHeight > 0) {
        AddText(parent, named("N"), item.name, {l + 2, b - look.nameHeight, r - 2, b - 2},
                {.size = 14, .color = ink, .align = Center})
            ->SetOverflow(TextOverflow::Ellipsis);
    }
    MakeCell(cell, press);
}

}  // namespace

// Gives one reason only, and an item of no use to the hero comes before a hall that is too low.
// The leading spaces let it follow a name directly.
std::string MisfitNote(const ZarnItem& item) {
    const int hall = Items::MissingHall(item);
    const std::string note = !item.compatible ? "bạn không dùng được"
                             : hall > 0       ? fmt::format("Nhà Chính cấp {}", hall)
                                              : "";
    return note.empty() ? "" : "  <size=75%>" + Tinted(note, NO) + "</size>";
}

void ItemCard(Handle<Node> parent, const std::string& name, const ZarnItem& item,
              const Edges& edges, bool selected) {
    const auto& [l, t, r, b] = edges;
    const CardLook& look = edges.Height() < kCompactBelow ? kCompact : kFull;
    // Leaves 10 above and below the icon's well. In a card 120 high the side is 100, the well runs
    // from 14 to 114, and the text starts at 124.
    const float side = edges.Height() - 20;
    const float textLeft = l + 24 + side;
    const float textRight = r - 8;
    const Color ink = Items::RarityColor(item.rarity);

    AddPanel(parent, name, edges, selected ? SEL : CARD);
    AddBox(parent, name + "R", {l, t, l + 6, b}, ink);
    const Edges well = Edges::Sized(l + 14, t + 10, side, side);
    AddRarityGlow(AddBox(parent, name + "IB", well, kIconWell), item);
    AddIcon(parent, name + "I", Items::ItemIcon(item), well.Inset(4, 4));

    const char* star = item.roll >= kStarRoll ? "  <color=#FF9A2E>★</color>" : "";
    AddLine(parent, name + "N", item.name + star,
            {textLeft, t + look.nameTop, textRight, t + look.nameBottom},
            {.size = look.name, .color = ink, .align = TopLeft, .bold = true});
    // The stats get what lies between name and footer, 40 to 93 in a full card 120 high; longer
    // text ends in an ellipsis.
    AddText(parent, name + "S", StatText(item),
            {textLeft, t + look.nameBottom, textRight, b - look.footer},
            {.size = look.stats, .color = INK, .align = TopLeft})
        ->SetOverflow(TextOverflow::Ellipsis);
    AddLine(parent, name + "Id", IdentityText(item),
            {textLeft, b - look.footer + 1, textRight, b - look.footerGap},
            {.size = look.serial, .color = DIM, .align = BottomLeft});
}

Edges BagLook::CellAt(int index) const {
    const Vec2 step = cell + gap;
    // The remainder is the column and the quotient the row: with 5 in a row, index 7 is column 2
    // of row 1. Steps of 100 by 100 put its corner at 200, 100. `InARow` must not be 0.
    const Vec2 corner = step * Vec2(index % InARow(), index / InARow());
    return Edges::Sized(corner.x, corner.y, cell.x, cell.y);
}

void BagCells(Handle<Node> parent, const BagLook& look,
              const std::function<bool(const ZarnItem&)>& isChosen,
              const std::function<void(const ZarnItem&)>& press) {
    const std::vector<ZarnItem> bag = MarketGoods::Bag();
    // The bottom of the last cell sets the height of the scrolled content. An empty bag is
    // measured as if it had one cell, which avoids index -1.
    const Edges last = look.CellAt(std::max(0, Count(bag) - 1));
    const Handle<Node> rows = AddList(parent, "Bag", look.view, last.b)->content;
    for (int i = 0; i < Count(bag); ++i) {
        // Each press holds its own copy of the item, because `bag` is gone by the time the player
        // presses.
        AddCell(rows, look, look.CellAt(i), i, bag[i], isChosen(bag[i]),
                [press, item = bag[i]] { press(item); });
    }
}

}  // namespace Orvessa::Keepwright
