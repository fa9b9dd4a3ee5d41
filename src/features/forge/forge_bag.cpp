// The bag at the left of the forge.
#include "features/forge/forge_icons.hpp"
#include "features/forge/forge_slots.hpp"
#include "features/forge/forge_views.hpp"
#include "features/parts/full_page.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/panel_parts.hpp"

namespace Orvessa::Keepwright::ForgeViews {
namespace {

using FullPage::INK;
using Palette::DIM;
using enum TextAlign;

constexpr Color CARD{0.07f, 0.055f, 0.05f, 0.88f};
constexpr Color SLOT{0.12f, 0.09f, 0.06f, 0.92f};
constexpr Color kMarked{0.5f, 0.32f, 0.08f, 0.95f};
constexpr Color kPlus{1, 0.85f, 0.35f, 1};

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

// Tries the charm key, then wash stone, then forge stone; whatever is left is worded as gear.
// `forge.st` must have come, since the charm's count is read from it without a check.
TileWords WordsOf(const ZarnItem& item) {
    const ForgeStaging& forge = ZARN_Forge::staging;
    const auto times = [](int count) { return fmt::format("×{}", count); };
    if (item.key == kCharmKey) {
        return {.corner = times(forge.st->hoPhu), .caption = "Hộ Phù", .marked = forge.useHoPhu};
    }
    if (const int tier = WashStoneTier(item.key); tier > 0) {
        // Level and tier share `mergeLv`, so `mergeTay` decides which kind it means: a merge of
        // level 3 forge stones must not mark the wash stone of tier 3.
        const bool merged = forge.mergeTay && tier == forge.mergeLv;
        return {.corner = times(forge.HaveTay(tier)),
                .caption = fmt::format("Đá tẩy {}", tier),
                .marked = merged || (forge.tayMode && tier == forge.tayTier)};
    }
    if (const int level = ForgeStoneLevel(item.key); level > 0) {
        const bool merged = !forge.mergeTay && level == forge.mergeLv;
        // Shows what is still free to lay in: 7 owned with 3 in the slots reads ×4. The floor of 0
        // keeps a minus sign away when the slots hold more than the player now owns.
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
    // `index` counts from the top of the page, not of the bag. Tile 5 lands in row 1, column 1, at
    // x 154 and y 298; the row step of 138 leaves 22 below the tile for its caption.
    const int row = index / kColumns;
    const int column = index % kColumns;
    const float x = 34 + 120 * static_cast<float>(column);
    const float y = 160 + 138 * static_cast<float>(row);
    const TileWords words = WordsOf(item);
    const Handle<Image> tile =
        HeroParts::AddBox(root, fmt::format("B{}", index), Edges::Sized(x, y, kTile, kTile),
                          words.marked ? kMarked : SLOT);
    tile->catchesPointer = true;
    tile->GetNode()->Add<ZARN_Forge::Drag>(item.id);
    if (const Ref<Sprite> icon = ForgeIcons::IconOf(item)) {
        // `Drag` looks this picture up by the name "Ic" for its ghost, so the two names must
        // agree.
        Kit::Pic(tile, "Ic", icon, {6, 6, 110, 110});
    }
    Kit::Txt(tile, "T", words.corner, 22, words.cornerColor, BottomRight, {4, 82, 110, 114},
             Kit::kBold)
        ->SetOutline(0.25f);
    Kit::Txt(root, fmt::format("BN{}", index), words.caption, 15, words.captionColor, Center,
             {x - 4, y + kTile, x + 120, y + 136});
}

void TurnPage(int by) {
    // The page may step outside the bag here; `BuildBag` clamps it before use.
    ZARN_Forge::page += by;
    ZARN_Forge::Build();
}

void AddPager(Handle<Node> root, int pages) {
    Kit::Button4(root, "PgP", "TRƯỚC", 18, {40, 1000, 190, 1048}, Kit::kNormal,
                 [] { TurnPage(-1); });
    Kit::Txt(root, "PgT", fmt::format("{} / {}", ZARN_Forge::page + 1, pages), 18, INK, Center,
             {190, 1006, 350, 1042});
    Kit::Button4(root, "PgN", "SAU", 18, {350, 1000, 500, 1048}, Kit::kNormal, [] { TurnPage(1); });
}

}  // namespace

void BuildBag(Handle<Node> root) {
    HeroParts::AddBox(root, "BagBg", {20, 110, 520, 1060}, CARD);
    Kit::Txt(root, "BagH", "HÀNH TRANG", 26, Kit::GOLD, Left, {36, 116, 500, 152}, Kit::kBold);
    Kit::Txt(root, "BagHint", "Kéo vào lò (hoặc chạm)", 17, DIM, Right, {200, 122, 506, 150});

    const std::vector<ZarnItem> bag = ZARN_Forge::staging.Bag();
    // Rounds up, so one item more than a full page makes two pages. An empty bag still counts as
    // one, which keeps the upper bound of the clamp below at 0.
    const int pages = std::max(1, (Count(bag) + kTilesOfPage - 1) / kTilesOfPage);
    // Has to come before `first` and the pager, which both read the page; the bag may also have
    // shrunk since the last build.
    ZARN_Forge::page = Clamp(ZARN_Forge::page, 0, pages - 1);
    const int first = ZARN_Forge::page * kTilesOfPage;
    for (int i = first; i < std::min(first + kTilesOfPage, Count(bag)); ++i) {
        AddTile(root, i - first, bag[i]);
    }
    if (pages > 1) {
        AddPager(root, pages);
    }
    if (bag.empty()) {
        Kit::Txt(root, "Empty", "Hành trang trống.", 22, DIM, Center, {40, 300, 500, 340});
    }
}

}  // namespace Orvessa::Keepwright::ForgeViews
