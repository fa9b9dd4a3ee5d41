/*
 * Builds the gear screen with its bag and puts the parting with items behind questions. A build
 * starts from the state that the client holds: it drops a selection that is gone, tallies the
 * quick sale and clamps the page, and only then adds the cards, which rely on those results. The
 * switches and the pager change fields of the screen and build it again, while sales and discards
 * go to the client as orders. The same screen serves the merchant while the state has shopOpen
 * set, which changes the title, the top line and the bag's controls.
 */
#include "screens/hero/gear/gear_screen.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "effects/icons/icon_fx.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "screens/hooks.hpp"
#include "services/language/i18n.hpp"
#include "session/slice_client.hpp"
#include "ui/dialogs/confirm_box.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

using namespace HeroParts;
using namespace Items;
using namespace Palette;

// ---- The bag

namespace GearCards {
namespace {

using enum TextAlign;

constexpr int kColumns = 6;
// Three rows of kColumns. AddCell takes the row from it, so it has to stay a multiple of the
// columns. The third row ends at 286 + 2 * 119 = 524, just above the pager at 526, so a fourth has
// no room.
constexpr int kPerPage = 18;
constexpr Edges kFirstCell{970, 172, 1106, 286};
constexpr Vec2 kCellPitch{150, 119};
constexpr Color kCell{0.10f, 0.08f, 0.07f, 1.0f};
constexpr Edges kSaleButton{1645, 121, 1868, 163};

// Worn items stand in the same list as the bag's, so they are filtered out of a copy. The order
// stays that of the state, which the cell indices and the pages rest on.
std::vector<ZarnItem> BagOf(const ZarnState& state) {
    std::vector<ZarnItem> bag = state.items;
    std::erase_if(bag, [](const ZarnItem& item) { return item.equipped; });
    return bag;
}

// Rounds up: 18 items make 35 / 18 = 1 page, 19 make 36 / 18 = 2. An empty bag still has one page,
// which gives the clamp in BuildGear a valid upper end of 0.
int PagesOf(const std::vector<ZarnItem>& bag) {
    return std::max(1, (Count(bag) + kPerPage - 1) / kPerPage);
}

// A bagMax below 1 stands for no limit: the heading then shows the plain count of unworn items,
// and the bag never passes for full.
void AddFill(Handle<Node> root, const ZarnState& state, int items) {
    constexpr Edges kFootnote{970, 530, 1520, 558};
    const bool limited = state.bagMax >= 1;
    const bool full = limited && state.bagUsed >= state.bagMax;
    AddLine(root, "BagH",
            limited ? fmt::format("TÚI {}/{}", state.bagUsed, state.bagMax)
                    : fmt::format("TÚI {}", items),
            {970, 120, state.shopOpen ? 1150.0f : 1640.0f, 165},
            {.size = 28, .color = full ? NO : Kit::GOLD, .bold = true});
    // Both notes use the same place, so the one about a full bag has to carry the waiting rewards
    // as well.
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

void AddQuickSale(GearScreen& screen, Handle<Node> root) {
    QuickSale& sale = screen.quickSale;
    // The handler keeps references to the screen and to the switch inside its quickSale, so the
    // screen must outlive the button. It builds anew because count and total come from the Tally
    // in BuildGear; a flip alone would leave the old sum on show.
    const auto addSwitch = [&](const char* name, std::string label, const Edges& edges, bool& on) {
        return AddButton(root, name, label + (on ? ": BẬT" : ": TẮT"), edges,
                         {.size = 19, .primary = on}, [&screen, &on] {
                             on = !on;
                             screen.Build();
                         });
    };
    screen.controls.btnQsWhite = addSwitch("QsW", "TRẮNG", {1155, 121, 1285, 163}, sale.white);
    screen.controls.btnQsBlue = addSwitch("QsB", "XANH", {1290, 121, 1420, 163}, sale.blue);
    AddLine(root, "QsP", fmt::format("{} món · {} Bạc", sale.count, WrittenNumber(sale.total)),
            {1422, 121, 1640, 163}, {.size = 20, .align = Center});
    // Captures a copy, so the question names the numbers shown beside this very button.
    screen.controls.btnQuickSell =
        AddButton(root, "QsGo", "BÁN NHANH", kSaleButton, {.size = 19}, [sale] { sale.Ask(); });
}

void AddPager(GearScreen& screen, Handle<Node> root, int pages) {
    const auto addTurn = [&](const char* name, const char* label, const Edges& edges, int by) {
        return AddButton(root, name, label, edges, {.size = 16, .primary = false, .repeats = true},
                         [&screen, by] {
                             // May step outside the range, as neither button is ever disabled.
                             // BuildGear clamps it before use: a step back from page 0 gives -1,
                             // which becomes 0 again.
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

// The index counts through the whole bag, not the page. Item 20 falls in column 20 % 6 = 2 and row
// 20 % 18 / 6 = 0, so its box starts at 970 + 300, 172.
void AddCell(GearScreen& screen, Handle<Node> root, const ZarnItem& item, int index) {
    const std::string number = std::to_string(index);
    const Vec2 shift = kCellPitch * Vec2(index % kColumns, index % kPerPage / kColumns);
    const Edges box = kFirstCell.Moved(shift.x, shift.y);
    const Handle<Image> cell =
        AddRow(root, "Bag" + number, box, item.id == screen.selectedItem ? kSelectedCell : kCell);
    AddIcon(root, "BagI" + number, ItemIcon(item), Edges{38, 7, 98, 67}.Moved(box.l, box.t));
    Color ink = INK;
    // Manuals keep the plain ink and get neither the rarity strip nor the lights.
    if (!IsManual(item)) {
        ink = RarityColor(item.rarity);
        AddBox(root, "BagR" + number, {box.l, box.t, box.r, box.t + 5}, ink);
        Decorate(cell, item);
    }
    AddText(root, "BagN" + number, item.name, Edges{4, 68, 132, 112}.Moved(box.l, box.t),
            {.size = 15, .color = item.compatible && item.levelOk ? ink : NO, .align = Center});
    // Captures the id alone, because the item belongs to a vector that is gone once AddBag
    // returns.
    screen.controls.equipButtons[item.id] =
        MakeCell(cell, [&screen, id = item.id] { screen.SelectItem(id); });
}

}  // namespace
}  // namespace GearCards

void GearCards::Decorate(Handle<Node> cell, const ZarnItem& item) {
    ZARN_IconRarityFx::Attach(cell, item.rarity);
    ZARN_IconPlusFire::Attach(cell, item.plus, item.rarity);
}

void GearCards::AddBag(GearScreen& screen, Handle<Node> root, const ZarnState& state) {
    const std::vector<ZarnItem> bag = BagOf(state);
    AddCard(root, "BagCard", {940, 110, 1880, 560}, CARD2);
    AddFill(root, state, Count(bag));
    if (state.shopOpen) {
        AddQuickSale(screen, root);
    } else if (!bag.empty()) {
        // Away from the merchant the button sells nothing itself. It calls ShopOpen, and the
        // switches and the sum appear when a build finds shopOpen set.
        screen.controls.btnQuickSell = AddButton(root, "QsShop", "BÁN NHANH", kSaleButton,
                                                 {.size = 19}, ZARN_SliceClient::ShopOpen);
    }
    if (bag.empty()) {
        AddText(root, "Empty", "Túi đồ trống. Hạ các CỨ ĐIỂM để nhận trang bị.",
                {960, 300, 1860, 360}, {.size = 24, .color = DIM, .align = Center});
    }
    if (const int pages = PagesOf(bag); pages > 1) {
        AddPager(screen, root, pages);
    }
    // Relies on the clamp in BuildGear, which keeps this at 0 or inside the bag. The last page may
    // be short: with 20 items, page 1 runs over 18 and 19 only.
    const int first = screen.bagPage * kPerPage;
    for (int index = first; index < std::min(first + kPerPage, Count(bag)); ++index) {
        AddCell(screen, root, bag[index], index);
    }
}

// ---- Parting with items

namespace Items {

namespace {

// A weapon counts only if the hero could wield it now; one of the wrong kind or of too high a
// level would not arm him.
bool IsFreeWeapon(const ZarnItem& item) {
    return !item.equipped && item.slot == kWeaponSlot && item.compatible && item.levelOk;
}

/// The server lets no unarmed hero part with it, and says so when it is asked.
bool IsLastWeapon(const ZarnItem& item) {
    // Reads the held state unchecked, so there must be one when this is called.
    const std::vector<ZarnItem>& items = ZARN_SliceClient::state->items;
    const bool isArmed = std::ranges::any_of(
        items, [](const ZarnItem& each) { return each.equipped && each.slot == kWeaponSlot; });
    // With a weapon in hand, none in the bag is the last. Without one, two fitting weapons give a
    // count of 2 and either may go, while a single one is held back.
    return !isArmed && IsFreeWeapon(item) && std::ranges::count_if(items, IsFreeWeapon) == 1;
}

}  // namespace

bool HasSpareWeapon() {
    return std::ranges::any_of(ZARN_SliceClient::state->items, IsFreeWeapon);
}

void AskSell(const ZarnItem& item) {
    const bool isYellow = item.rarity == "vang";
    const bool isRare = isYellow || item.rarity == "tim" || item.rarity == "cam";
    // Two cases skip the question: common unforged gear, and the last weapon, where the server's
    // refusal is the answer the player needs.
    if (IsLastWeapon(item) || (!isRare && !item.IsForged())) {
        ZARN_SliceClient::Sell(item.id, /*confirm=*/false);
        return;
    }
    // The question is asked about more than the confirm flag covers: that is set for "vang" alone,
    // not for "tim", "cam" or forged gear.
    ConfirmBox::Confirm("Đây là trang bị quý. Bạn chắc chắn muốn bán?",
                        fmt::format("{}  →  {} Bạc", item.name, WrittenNumber(item.sellPrice)),
                        "BÁN", [id = item.id, isYellow] { ZARN_SliceClient::Sell(id, isYellow); });
}

// Asks whatever the rarity, unlike AskSell, because nothing is paid in return. Only the last
// weapon goes straight to the server.
void AskDiscard(const ZarnItem& item) {
    if (IsLastWeapon(item)) {
        ZARN_SliceClient::Discard(item.id, /*confirm=*/false);
        return;
    }
    const bool precious = IsManual(item) || item.rarity == "vang" || item.rarity == "xanh";
    ConfirmBox::Confirm(precious ? "Vứt món đồ quý này?" : "Vứt món đồ này?",
                        item.name + "\nMón đồ sẽ mất vĩnh viễn, không nhận được gì.", "VỨT",
                        [id = item.id] { ZARN_SliceClient::Discard(id, /*confirm=*/true); });
}

void QuickSale::Tally(const std::vector<ZarnItem>& items) {
    count = 0;
    total = 0;
    forged = 0;
    keepsWeapon = false;
    // The sum has to foretell what the server will take. One that names orders spares forged gear,
    // things without a slot and the weapon an unarmed hero needs, so the tally leaves them out
    // too.
    const bool spares = OrderLock::ServerNamesOrders();  // others sell whatever matches
    const bool isArmed = std::ranges::any_of(
        items, [](const ZarnItem& item) { return item.equipped && item.slot == kWeaponSlot; });
    for (const ZarnItem& item : items) {
        // An item without a rarity passes for white.
        const bool isWhite = item.rarity.empty() || item.rarity == "trang";
        const bool matches = (white && isWhite) || (blue && item.rarity == "xanh");
        const bool isPlainGear = !spares || (!item.slot.empty() && !item.IsForged());
        // Holds for each fitting weapon, not just one: an unarmed hero with two matching swords
        // keeps both, and neither enters the count.
        const bool isNeeded =
            spares && !isArmed && item.slot == kWeaponSlot && item.compatible && item.levelOk;
        if (!matches || !item.sellable || item.equipped || !isPlainGear) {
            continue;
        }
        if (isNeeded) {
            keepsWeapon = true;
        } else {
            ++count;
            total += item.sellPrice;
            // Rises only with a server that spares nothing; with the other kind, forged gear was
            // skipped above and this stays 0.
            forged += item.IsForged() ? 1 : 0;
        }
    }
}

void QuickSale::Ask() const {
    // Tells two empty results apart. If the sole match is a sword that an unarmed hero needs,
    // count is 0 but keepsWeapon is set, and the toast says why it stays.
    if (count == 0) {
        Toast(keepsWeapon ? "Tướng đang tay không nên vũ khí được giữ lại."
                          : "Không có món nào khớp bộ lọc.");
        return;
    }
    ConfirmBox::Confirm(
        fmt::format("Bán nhanh {} món?", count),
        fmt::format("Loại: {}{}{}\nNhận {} Bạc.{}\nĐồ Vàng và đồ đang mặc không bao giờ bán nhanh.",
                    white ? "Trắng" : "", white && blue ? " + " : "", blue ? "Xanh" : "",
                    WrittenNumber(total),
                    forged == 0
                        ? ""
                        : fmt::format("\nTrong đó đồ đã cường hoá hay tẩy luyện: {} món.", forged)),
        "BÁN", [sale = *this] {
            // Sends the count and total of the copy, hence the ones the player agreed to, even if
            // a later build has tallied anew while the question stood open.
            ZARN_SliceClient::QuickSell(sale.white, sale.blue, sale.count, sale.total);
        });
}

}  // namespace Items

// ---- The screen

namespace {

bool AtMerchant() {
    return ZARN_SliceClient::state && ZARN_SliceClient::state->shopOpen;
}

}  // namespace

// shopOpen lives in the state, not in this panel. Left set, it would make the next build the
// merchant's again.
void GearScreen::OnClosing() {
    if (AtMerchant()) {
        ZARN_SliceClient::ShopClose();
    }
}

// Takes the id unchecked; BuildGear turns it back to 0 if the held state has no such item.
void GearScreen::SelectItem(std::int64_t id) {
    selectedItem = id;
    ZARN_SliceUI::I->Rebuild(kName);
}

const ZarnItem* GearScreen::FindItem(std::int64_t id) {
    const auto& state = ZARN_SliceClient::state;
    if (!state) {
        return nullptr;
    }
    return FindById(state->items, id);
}

void GearScreen::BuildGear() {
    const Handle<Node> root = AtMerchant()
                                  ? ZARN_SliceUI::I->NewPanel("THƯƠNG NHÂN  ·  BÁN ĐỒ LẤY BẠC")
                                  : ZARN_SliceUI::I->NewPanel("TRANG BỊ NHÂN VẬT", 440, 1160);
    // Cleared before the first return, so that no handle of the last build survives, not even when
    // there is no state. Controls that this build leaves out stay empty.
    controls = {};
    const auto state = ZARN_SliceClient::state;
    if (!state) {
        AddWait(root);
        return;
    }
    // The item may have been sold or discarded since the last build.
    if (!FindItem(selectedItem)) {
        selectedItem = 0;
    }
    quickSale.Tally(state->items);
    // The bag may have shrunk as well: if one of 19 items is sold on page 1, a single page is left
    // and the view falls back to page 0.
    bagPage = Clamp(bagPage, 0, GearCards::PagesOf(GearCards::BagOf(*state)) - 1);
    AddTopLine(root, *state);
    GearCards::AddEquipment(*this, root, *state);
    GearCards::AddBag(*this, root, *state);
    GearCards::AddItemDetails(*this, root);
}

void GearScreen::AddTopLine(Handle<Node> root, const ZarnState& state) {
    AddText(root, "Silver", "Bạc: " + WrittenNumber(state.silver), {40, 26, 520, 72},
            {.size = 28, .color = GearCards::kSilverInk, .bold = true});
    if (state.shopOpen) {
        return;
    }
    if (state.sectChosen) {
        AddButton(root, "OpenLoadoutG", "VÕ CÔNG", {1440, 18, 1690, 80}, {},
                  [] { LoadoutScreen::OpenLoadout(kName); });
    }
    // Reads the selection at the click. OnClosing leaves it alone, so it still holds after
    // ClosePanel; with nothing selected the forge is handed 0.
    AddButton(root, "OpenForge", "TINH LUYỆN", {1170, 18, 1426, 80}, {}, [this] {
        ZARN_SliceUI::I->ClosePanel(true);
        HeroHooks::openForge(selectedItem);
    });
}

}  // namespace Orvessa::Keepwright
