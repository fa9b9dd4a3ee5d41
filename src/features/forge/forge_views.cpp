/*
 * Builds the forge's screen from the state in `ZARN_Forge::staging`, and turns presses, drags and
 * drops on it into calls that change that state. `BuildScreen` lays the frame first, stops at a
 * short note while `st` is empty, then adds the bag and the view of the mode that is on. The
 * choice itself is not kept here: tiles and slots carry an id or a number, which they hand to
 * `Put`. Since each build reads the state afresh, a change shows after the next one.
 */
#include "features/forge/forge_views.hpp"

#include "data/item_rules.hpp"
#include "features/page_parts.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/panel_parts.hpp"
#include "services/language/i18n.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using FullPage::INK;
using Palette::DIM;
using enum TextAlign;
namespace {

constexpr std::string_view kFolder = "ZARN_BF/";

constexpr Color CARD{0.07f, 0.055f, 0.05f, 0.88f};
constexpr Color SLOT{0.12f, 0.09f, 0.06f, 0.92f};
constexpr Color kMarked{0.5f, 0.32f, 0.08f, 0.95f};
constexpr Color kPlus{1, 0.85f, 0.35f, 1};
constexpr Color kWin{1, 0.84f, 0.3f, 1};
constexpr Color kLoss{1, 0.42f, 0.35f, 1};

// Numbers run from 1 to `highest` and are padded to two digits, so level 3 of "tinhthiet" asks for
// "tinhthiet_03". A number outside gives null without asking for a picture.
Ref<Sprite> Numbered(std::string_view name, int number, int highest) {
    const bool exists = number >= 1 && number <= highest;
    return exists ? HeroArt::Picture(kFolder, fmt::format("{}_{:02}", name, number)) : nullptr;
}

}  // namespace

namespace ForgeIcons {

Ref<Sprite> HoPhuIcon() {
    return HeroArt::Picture(kFolder, "hophu");
}

Ref<Sprite> LoIcon() {
    return HeroArt::Picture(kFolder, "lo_batquai_icon");
}

Ref<Sprite> StoneIcon(int level) {
    return Numbered("tinhthiet", level, kTopStoneLevel);
}

Ref<Sprite> TayIcon(int tier) {
    return Numbered("tayluyen", tier, kTopWashTier);
}

Ref<Sprite> IconOf(const ZarnItem& item) {
    if (item.key == kCharmKey) {
        return HoPhuIcon();
    }
    if (const int level = ForgeStoneLevel(item.key); level > 0) {
        return StoneIcon(level);
    }
    // A tier of 0 marks anything that is no stone of the forge, and it gets its usual item
    // picture.
    const int tier = WashStoneTier(item.key);
    return tier > 0 ? TayIcon(tier) : Items::ItemIcon(item);
}

}  // namespace ForgeIcons

void ZARN_Forge::Drag::OnPointerDown(const PointerEvent& /*event*/) {
    // Each press starts anew; without this, a tap after an earlier drag would be ignored.
    dragged = false;
}

void ZARN_Forge::Drag::OnBeginDrag(const PointerEvent& event) {
    constexpr Vec2 kGhostSize{110, 110};
    // Stays set after the drag ends, so that a click from the same press does not also count as a
    // tap.
    dragged = true;
    // A tile without an icon has no child "Ic"; the ghost then takes the picture of the tile
    // itself.
    const Handle<Image> icon = GetNode()->Find<Image>("Ic");
    ghost = Kit::Raw(cv, "Ghost", (icon ? icon : GetNode()->Get<Image>())->sprite,
                     Centered(kGhostSize));
    // Moves the new ghost to the pointer now and not only at the next move.
    OnDrag(event);
}

void ZARN_Forge::Drag::OnDrag(const PointerEvent& event) {
    if (ghost) {
        ghost->GetNode()->SetPosition(Vec3(event.position, 0));
    }
}

void ZARN_Forge::Drag::OnEndDrag(const PointerEvent& /*event*/) {
    if (ghost) {
        ghost->GetNode()->Destroy();
    }
}

void ZARN_Forge::Drag::OnClick(const PointerEvent& /*event*/) {
    if (!dragged) {
        Put(itemId, -1);
    }
}

void ZARN_Forge::Slot::OnDrop(const PointerEvent& event) {
    // The pointer may bring nothing, or something without a `Drag`; the handle is then empty and
    // nothing is put.
    if (const Handle<Drag> tile = event.dragged ? event.dragged->Get<Drag>() : Handle<Drag>()) {
        Put(tile->itemId, index);
    }
}

namespace ForgeViews {

Handle<Image> SlotBox(Handle<Node> root, const SlotLook& look) {
    constexpr float kEdge = 4;
    const Edges place = Edges::Sized(look.left, look.top, look.side, look.side);
    const float end = look.side - 6;
    // The negative inset grows the box by 4 on each side; the slot is added after it and leaves
    // this as a coloured rim.
    HeroParts::AddBox(root, look.name + "E", place.Inset(-kEdge, -kEdge), look.edge);
    const Handle<Image> box = HeroParts::AddPanel(root, look.name, place, SLOT);
    box->catchesPointer = true;
    box->GetNode()->Add<ZARN_Forge::Slot>(look.index);
    if (look.icon) {
        Kit::Pic(box, "Ic", look.icon, {6, 6, end, end});
    }
    if (!look.label.empty()) {
        const float size = look.side > 120 ? 26 : 22;
        // Beside a picture the label keeps to the lower right corner, from 144 to 178 in a slot of
        // 180, so that the picture stays in sight; alone it is centred over the whole square.
        const Handle<Label> label =
            Kit::Txt(box, "L", look.label, size, kWhite,
                     look.icon ? TextAlign::BottomRight : TextAlign::Center,
                     {4, look.icon ? look.side - 36 : 0, end, look.side - 2}, Kit::kBold);
        label->SetOutline(0.25f, kBlack);
    }
    return box;
}

void AddItemSlot(Handle<Node> root, float top) {
    const ZarnItem* item = ZARN_Forge::staging.Selected();
    SlotLook look{.name = "SEq", .index = kItemSlot, .left = 910, .top = top, .side = 180};
    if (item == nullptr) {
        look.label = "Kéo trang bị\nvào đây";
        // A drop still fills the empty slot; the tap only tells the player what to do.
        Kit::Clickable(SlotBox(root, look),
                       [] { Toast("Hãy chạm một trang bị trong hành trang."); });
        return;
    }
    look.icon = ForgeIcons::IconOf(*item);
    look.label = item->plus > 0 ? fmt::format("+{}", item->plus) : "";
    look.edge = Items::RarityColor(item->rarity);
    Kit::Clickable(SlotBox(root, look), [] { ZARN_Forge::Change(&ForgeStaging::TakeOutItem); });
}

void AddCard(Handle<Node> root) {
    HeroParts::AddPanel(root, "InfoBg", {1400, 110, 1900, 1060}, CARD);
}

void AddHelp(Handle<Node> root, std::string_view text) {
    AddLine(root, "Help", text, 22, FullPage::INK, {1420, 130, 1880, 600});
}

void AddItemName(Handle<Node> root, const ZarnItem& item) {
    AddLine(root, "IN", item.name, 26, Items::RarityColor(item.rarity), {1420, 124, 1880, 190})
        ->SetBold(true);
}

Handle<Label> AddLine(Handle<Node> root, std::string name, std::string_view text, float size,
                      Color color, const Edges& edges) {
    return Kit::Txt(root, std::move(name), text, size, color, TextAlign::TopLeft, edges);
}

void AddCentred(Handle<Node> root, std::string name, std::string_view text, float size, Color color,
                const Edges& edges) {
    Kit::Txt(root, std::move(name), text, size, color, TextAlign::Center, edges);
}

void AddRate(Handle<Node> root, const BigRate& rate) {
    // The number takes 120 below `top` and its meaning the next 30, so a second rate needs a `top`
    // at least 150 further down.
    Kit::Txt(root, rate.name, fmt::format("{}%", rate.percent), 96, rate.color, TextAlign::Center,
             {1400, rate.top, 1900, rate.top + 120}, Kit::kBold);
    AddCentred(root, std::string(rate.name) + "L", rate.meaning, 19, Palette::DIM,
               {1400, rate.top + 120, 1900, rate.top + 150});
}

void AddMainButton(Handle<Node> root, const char* label, float size, bool ready, Action order) {
    // While the lock is on, the label turns to dots and `ready` no longer counts, whatever the
    // caller passes.
    const bool busy = ZARN_Forge::lock.IsOn();
    Kit::Button4(root, "Ep", busy ? "…" : label, size, {1450, 860, 1850, 1010}, ready && !busy,
                 std::move(order));
}

namespace {

// ---- The bag

constexpr int kTilesOfPage = ZARN_Forge::kTilesOfPage;
constexpr int kColumns = 4;
constexpr float kTile = 116;

/// What a tile says about its item.
struct TileWords {
    std::string corner;
    Color cornerColor = kWhite;
    std::string caption;
    Color captionColor = DIM;
    bool marked = false;  ///< it is in the forge
};

// Expects `st` to be there, as the charm's count is read from it directly; `BuildScreen` adds no
// bag before that.
TileWords WordsOf(const ZarnItem& item) {
    const ForgeStaging& forge = ZARN_Forge::staging;
    const auto times = [](int count) { return fmt::format("×{}", count); };
    if (item.key == kCharmKey) {
        return {.corner = times(forge.st->hoPhu), .caption = "Hộ Phù", .marked = forge.useHoPhu};
    }
    if (const int tier = WashStoneTier(item.key); tier > 0) {
        // `mergeLv` is a level or a tier depending on `mergeTay`; without that test, tier 2 would
        // light up for a merge of level 2 stones. At 0, for no merge, it matches nothing, as tiers
        // here are above 0.
        const bool merged = forge.mergeTay && tier == forge.mergeLv;
        return {.corner = times(forge.HaveTay(tier)),
                .caption = fmt::format("Đá tẩy {}", tier),
                .marked = merged || (forge.tayMode && tier == forge.tayTier)};
    }
    if (const int level = ForgeStoneLevel(item.key); level > 0) {
        const bool merged = !forge.mergeTay && level == forge.mergeLv;
        // Stones in the slots are taken off the count: with 9 owned and 4 laid in, the tile shows
        // ×5. It never goes below 0.
        return {.corner = times(std::max(0, forge.Have(level) - forge.Used(level))),
                .caption = fmt::format("Cấp {}", level),
                .marked = merged || forge.Used(level) > 0};
    }
    return {.corner = item.plus > 0 ? fmt::format("+{}", item.plus) : "",
            .cornerColor = kPlus,
            .caption = item.equipped ? "Đang mặc" : item.rarityName,
            .captionColor = Items::RarityColor(item.rarity),
            .marked = item.id == forge.sel};
}

void AddTile(Handle<Node> root, int index, const ZarnItem& item) {
    // Fills rows of four from the left: tile 6 is in row 1, column 2, at x 274 and y 298.
    const int row = index / kColumns;
    const int column = index % kColumns;
    const float x = 34 + 120 * static_cast<float>(column);
    const float y = 160 + 138 * static_cast<float>(row);
    const TileWords words = WordsOf(item);
    const Handle<Image> tile =
        HeroParts::AddPanel(root, fmt::format("B{}", index), Edges::Sized(x, y, kTile, kTile),
                            words.marked ? kMarked : SLOT);
    tile->catchesPointer = true;
    tile->GetNode()->Add<ZARN_Forge::Drag>(item.id);
    if (const Ref<Sprite> icon = ForgeIcons::IconOf(item)) {
        Kit::Pic(tile, "Ic", icon, {6, 6, 110, 110});
    }
    Kit::Txt(tile, "T", words.corner, 22, words.cornerColor, BottomRight, {4, 82, 110, 114},
             Kit::kBold)
        ->SetOutline(0.25f);
    Kit::Txt(root, fmt::format("BN{}", index), words.caption, 15, words.captionColor, Center,
             {x - 4, y + kTile, x + 120, y + 136});
}

void TurnPage(int by) {
    ZARN_Forge::page += by;
    ZARN_Forge::Build();
}

void AddPager(Handle<Node> root, int pages) {
    const auto addTurn = [&](const char* name, const char* label, const Edges& edges, int by) {
        // `by` is copied because the press comes after `AddPager` has returned; the outer lambda
        // may hold references as it runs at once.
        Kit::Button4(root, name, label, 18, edges, Kit::kNormal, [by] { TurnPage(by); })->repeats =
            true;
    };
    addTurn("PgP", "TRƯỚC", {40, 1000, 190, 1048}, -1);
    Kit::Txt(root, "PgT", fmt::format("{} / {}", ZARN_Forge::page + 1, pages), 18, INK, Center,
             {190, 1006, 350, 1042});
    addTurn("PgN", "SAU", {350, 1000, 500, 1048}, 1);
}

/// The bag at the left.
void BuildBag(Handle<Node> root) {
    HeroParts::AddPanel(root, "BagBg", {20, 110, 520, 1060}, CARD);
    Kit::Txt(root, "BagH", "HÀNH TRANG", 26, Kit::GOLD, Left, {36, 116, 500, 152}, Kit::kBold);
    Kit::Txt(root, "BagHint", "Kéo vào lò (hoặc chạm)", 17, DIM, Right, {200, 122, 506, 150});

    const std::vector<ZarnItem> bag = ZARN_Forge::staging.Bag();
    // `page` is used as it stands and must already lie within the bag's pages. The `min` below
    // ends the last page at the last item.
    const int first = ZARN_Forge::page * kTilesOfPage;
    for (int i = first; i < std::min(first + kTilesOfPage, Count(bag)); ++i) {
        AddTile(root, i - first, bag[i]);
    }
    if (const int pages = ZARN_Forge::PagesOfBag(); pages > 1) {
        AddPager(root, pages);
    }
    if (bag.empty()) {
        Kit::Txt(root, "Empty", "Hành trang trống.", 22, DIM, Center, {40, 300, 500, 340});
    }
}

// ---- The frame

const char* Title(const ForgeStaging& forge) {
    // Asked in the same order as in `BuildScreen`, so that title and view agree.
    if (forge.tayMode) {
        return "TẨY LUYỆN TRANG BỊ";
    }
    return forge.mergeMode ? "TINH LUYỆN · GHÉP" : "TINH LUYỆN TRANG BỊ";
}

void AddModeButtons(Handle<Node> root, const ForgeStaging& forge) {
    constexpr const char* kBack = "CƯỜNG HOÁ";
    // The button of the mode that is on becomes the way back, since switching it off leaves plain
    // enhancing.
    Kit::Button4(root, "Mode", forge.mergeMode ? kBack : "GHÉP / ÉP ĐÁ", 20, {24, 18, 216, 80},
                 Kit::kNormal, ZARN_Forge::ToggleMerge);
    Kit::Button4(root, "ModeTay", forge.tayMode ? kBack : "TẨY LUYỆN", 20, {226, 18, 418, 80},
                 Kit::kNormal, ZARN_Forge::ToggleTay);
}

// `washing` changes only the wording of a failure; a success reads the same in all modes.
void AddFlash(Handle<Node> root, const ZARN_Forge::Flash& flash, bool washing) {
    const char* loss = washing ? "TẨY XỊT" : "THẤT BẠI";
    AddBandEdges(HeroParts::AddBox(root, "FlashBg", {620, 420, 1300, 560}, {0, 0, 0, 0.82f}));
    Kit::Txt(root, "FlashBig", flash.win ? "THÀNH CÔNG!" : loss, 64, flash.win ? kWin : kLoss,
             Center, {620, 424, 1300, 500}, Kit::kBold);
    Kit::Txt(root, "FlashMsg", flash.message, 20, INK, Center, {630, 500, 1290, 556});
}

}  // namespace

void BuildScreen(Handle<Node> canvas) {
    const ForgeStaging& forge = ZARN_Forge::staging;
    const Handle<Node> root = FullPage::Build(canvas, {.artName = "ForgeArt",
                                                       .art = HeroArt::Picture(kFolder, "forge_bg"),
                                                       .icon = {"LoIc", ForgeIcons::LoIcon(), 656},
                                                       .title = Title(forge),
                                                       .close = ZARN_Forge::Close});
    AddModeButtons(root, forge);
    Kit::Txt(root, "Silver",
             "Bạc: " + (forge.st ? WrittenNumber(forge.st->silver) : std::string("…")), 22, INK,
             Left, {432, 34, 680, 70});
    // The bag reads `st` without a check, so the screen ends here until it has come. The frame is
    // already up, and with it the way to close and the mode buttons.
    if (!forge.st) {
        Kit::Txt(root, "Wait", "Đang mở lò…", 32, INK, Center, {0, 480, 1920, 540});
        return;
    }
    BuildBag(root);
    if (forge.tayMode) {
        BuildTay(root);
    } else if (forge.mergeMode) {
        BuildMerge(root);
    } else {
        BuildEnhance(root);
    }
    // Added last, to lie over the view of the mode.
    if (ZARN_Forge::flash) {
        AddFlash(root, *ZARN_Forge::flash, forge.tayMode);
    }
}

}  // namespace ForgeViews
}  // namespace Orvessa::Keepwright
