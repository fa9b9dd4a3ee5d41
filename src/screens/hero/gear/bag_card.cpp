// The gear screen's bag: a page of cells, and the merchant's quick sale.
#include <algorithm>

#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/items/item_icons.hpp"
#include "screens/hero/items/item_words.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "services/translation/i18n.hpp"

namespace Orvessa::Keepwright::GearCards {
namespace {

using namespace HeroParts;
using namespace Items;
using namespace Palette;
using enum TextAlign;

constexpr int kColumns = 6;
// Three full rows of kColumns. AddCell relies on its being a multiple of kColumns.
constexpr int kPerPage = 18;
constexpr Edges kFirstCell{970, 172, 1106, 286};
// Cells are 136 by 114, so the gaps are 14 across and 5 down. The third row ends at 286 + 2 * 119
// = 524, just above the footnote and the pager.
constexpr Vec2 kCellPitch{150, 119};
constexpr Color kCell{0.10f, 0.08f, 0.07f, 1.0f};
constexpr Edges kSaleButton{1645, 121, 1868, 163};

// A bagMax below 1 means that no limit is known: then the heading gives only the number of items,
// and the bag never counts as full.
void AddFill(Handle<Node> root, const ZarnState& state, int items) {
    constexpr Edges kFootnote{970, 530, 1520, 558};
    const bool limited = state.bagMax >= 1;
    const bool full = limited && state.bagUsed >= state.bagMax;
    // With the shop open the heading ends at 1150, because the sale's switches start at 1155.
    AddLine(root, "BagH",
            limited ? fmt::format("TÚI {}/{}", state.bagUsed, state.bagMax)
                    : fmt::format("TÚI {}", items),
            {970, 120, state.shopOpen ? 1150.0f : 1640.0f, 165},
            {.size = 28, .color = full ? NO : Kit::GOLD, .bold = true});
    const int waiting = state.bagPending;
    if (full) {
        AddLine(root, "BagFull",
                "Túi đã đầy — hãy bán hoặc vứt bớt vật phẩm." +
                    (waiting < 1 ? "" : fmt::format("  ({} món thưởng đang chờ)", waiting)),
                kFootnote, {.size = 18, .color = NO});
    } else if (waiting > 0) {
        AddLine(root, "BagPend", fmt::format("{} món thưởng đang chờ vào túi.", waiting), kFootnote,
                {.size = 18, .color = DIM});
    }
}

void AddQuickSale(GearScreen& screen, Handle<Node> root, const ZarnState& state) {
    QuickSale& sale = screen.quickSale;
    // Comes first, because the count and the total shown below are read from it.
    sale.Tally(state.items);
    // `on` refers to a flag inside screen.quickSale, so a press changes the screen's own setting,
    // and the rebuild that follows tallies and labels by it.
    const auto addSwitch = [&](const char* name, std::string label, const Edges& edges, bool& on) {
        return AddButton(root, name, label + (on ? ": BẬT" : ": TẮT"), edges,
                         {.size = 19, .primary = on}, [&screen, &on] {
                             on = !on;
                             screen.Build();
                         });
    };
    screen.controls.btnQsWhite = addSwitch("QsW", "TRẮNG", {1155, 121, 1285, 163}, sale.white);
    screen.controls.btnQsBlue = addSwitch("QsB", "XANH", {1290, 121, 1420, 163}, sale.blue);
    AddLine(root, "QsP", fmt::format("{} món · {} Bạc", sale.count, sale.total),
            {1426, 121, 1640, 163}, {.size = 20, .align = Center});
    // Captures a copy of the sale, so a press asks about the tally that the player sees on this
    // build.
    screen.controls.btnQuickSell =
        AddButton(root, "QsGo", "BÁN NHANH", kSaleButton, {.size = 19}, [sale] { sale.Ask(); });
}

// A turn changes bagPage without a check of its own; AddBag clamps it in the next build. On page 3
// of 3 bagPage is 2, a press on the next button makes it 3, and the clamp brings it back to 2.
void AddPager(GearScreen& screen, Handle<Node> root, int pages) {
    const auto addTurn = [&](const char* name, const char* label, const Edges& edges, int by) {
        return AddButton(root, name, label, edges, {.size = 16, .primary = false}, [&screen, by] {
            screen.bagPage += by;
            screen.Build();
        });
    };
    AddLine(root, "BagPg",
            fmt::format("{} {}/{}", ZARN_I18N::EN() ? "Page" : "Trang", screen.bagPage + 1, pages),
            {1635, 526, 1745, 558}, {.size = 18, .align = Center});
    screen.controls.btnBagPrev = addTurn("BagPrev", "TRƯỚC", {1530, 526, 1630, 558}, -1);
    screen.controls.btnBagNext = addTurn("BagNext", "SAU", {1750, 526, 1850, 558}, 1);
}

// `index` counts through the whole bag, not the page, and so keeps the cells' names distinct.
void AddCell(GearScreen& screen, Handle<Node> root, const ZarnItem& item, int index) {
    const std::string number = std::to_string(index);
    // Index 20 lies on the second page: 20 % 6 = 2 gives the third column and 20 % 18 / 6 = 0 the
    // top row, so the cell moves by 300 and 0.
    const Vec2 shift = kCellPitch * Vec2(index % kColumns, index % kPerPage / kColumns);
    const Edges box = kFirstCell.Moved(shift.x, shift.y);
    const Handle<Image> cell =
        AddRow(root, "Bag" + number, box, item.id == screen.selectedItem ? kSelectedCell : kCell);
    AddIcon(root, "BagI" + number, ItemIcon(item), Edges{38, 7, 98, 67}.Moved(box.l, box.t));
    Color ink = INK;
    // Manuals get neither the rarity strip nor the decoration, and their names keep the plain ink.
    if (!IsManual(item)) {
        ink = RarityColor(item.rarity);
        AddBox(root, "BagR" + number, {box.l, box.t, box.r, box.t + 5}, ink);
        Decorate(cell, item);
    }
    // An item that does not fit shows its name in the refusing colour, which overrides that of its
    // rarity.
    AddText(root, "BagN" + number, item.name, Edges{4, 68, 132, 112}.Moved(box.l, box.t),
            {.size = 15, .color = Fits(item) ? ink : NO, .align = Center});
    // Takes the id by value, because `item` lives in AddBag's local list and is gone before a tap.
    screen.controls.equipButtons[item.id] =
        MakeCell(cell, [&screen, id = item.id] { screen.SelectItem(id); });
}

}  // namespace

void AddBag(GearScreen& screen, Handle<Node> root, const ZarnState& state) {
    // A copy, since worn items are struck from it while the state keeps them; they are shown in
    // the slots of the left card.
    std::vector<ZarnItem> bag = state.items;
    std::erase_if(bag, [](const ZarnItem& item) { return item.equipped; });

    AddCard(root, "BagCard", {940, 110, 1880, 564}, CARD2);
    AddFill(root, state, Count(bag));
    if (state.shopOpen) {
        AddQuickSale(screen, root, state);
    } else if (!bag.empty()) {
        // Stands where the sale button would be, but opens the shop in place of selling. An empty
        // bag has nothing to sell and gets no button.
        screen.controls.btnQuickSell = AddButton(root, "QsShop", "BÁN NHANH", kSaleButton,
                                                 {.size = 19}, ZARN_SliceClient::ShopOpen);
    }
    if (bag.empty()) {
        AddText(root, "Empty", "Túi đồ trống. Hạ các CỨ ĐIỂM để nhận trang bị.",
                {960, 300, 1860, 360}, {.size = 24, .color = DIM, .align = Center});
    }
    // Rounds up: 18 items make one page, 19 make two. An empty bag still counts as one page, which
    // keeps the clamp's upper bound at 0 or more.
    const int pages = std::max(1, (Count(bag) + kPerPage - 1) / kPerPage);
    // The bag may have shrunk since the last build, for example by a sale, and left bagPage past
    // the end.
    screen.bagPage = std::clamp(screen.bagPage, 0, pages - 1);
    if (pages > 1) {
        AddPager(screen, root, pages);
    }
    const int first = screen.bagPage * kPerPage;
    for (int index = first; index < std::min(first + kPerPage, Count(bag)); ++index) {
        AddCell(screen, root, bag[index], index);
    }
}

}  // namespace Orvessa::Keepwright::GearCards
