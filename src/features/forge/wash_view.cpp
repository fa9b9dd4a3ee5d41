// The forge while it draws one line of an item anew.
#include "features/forge/forge_views.hpp"
#include "features/page_parts.hpp"
#include "screens/hero/panel_parts.hpp"
#include "services/language/i18n.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::ForgeViews {
namespace {

using FullPage::INK;
using Palette::DIM;
using enum TextAlign;

constexpr Color kRate{1, 0.5f, 0.4f, 1};
constexpr Color kGoodLine{1, 0.85f, 0.35f, 1};

// Shared by the toast of the stone slot and the note on the card, so that both give the same
// reason.
constexpr const char* kNoLine = "Món này không có dòng nào để tẩy.";

// Picks the first obstacle in a fixed order. An item without lines comes first, since no stone
// would help it; then whatever `WhyNoWashStone` reports, even with no item in the forge; then the
// missing item. Only when none of these holds is the player told to tap a stone.
std::string HowToFillSlot(const ForgeStaging& forge) {
    const ZarnItem* item = forge.Selected();
    if (item != nullptr && ForgeStaging::TayLines(*item).empty()) {
        return kNoLine;
    }
    if (std::string missing = forge.WhyNoWashStone(); !missing.empty()) {
        return missing;
    }
    return item == nullptr ? "Bỏ trang bị vào lò trước."
                           : "Hãy chạm một Đá Tẩy Luyện trong hành trang.";
}

// A `tayTier` of 0 means an empty slot. Otherwise the label is the number owned of that tier, not
// the number that a wash uses.
void AddStoneSlot(Handle<Node> root, const ForgeStaging& forge) {
    const int tier = forge.tayTier;
    const Handle<Image> box =
        SlotBox(root, {.name = "STay",
                       .index = kWashSlot,
                       .left = 940,
                       .top = 330,
                       .side = 120,
                       .icon = ForgeIcons::TayIcon(tier),
                       .label = tier > 0 ? fmt::format("×{}", forge.HaveTay(tier)) : "Đá tẩy"});
    // The tier is captured as the slot was drawn. An empty slot answers with advice; a filled one
    // is emptied by setting the tier back to 0, which leaves the chosen line as it was.
    Kit::Clickable(box, [tier] {
        if (tier == 0) {
            return Toast(HowToFillSlot(ZARN_Forge::staging));
        }
        ZARN_Forge::Change([](ForgeStaging& staging) { staging.tayTier = 0; });
    });
}

void AddLines(Handle<Node> root, const std::vector<std::string>& lines, int chosen) {
    HeroParts::AddBox(root, "LinesHB", {830, 460, 1170, 498}, {0, 0, 0, 0.72f});
    Kit::Txt(root, "LinesH", "Chọn 1 dòng để tẩy", 22, Kit::GOLD, Center, {670, 462, 1330, 496},
             Kit::kBold);
    // `tayLine` is a position in what `TayLines` returns, so the buttons must keep that order. A
    // negative `chosen` matches no button and highlights none.
    for (int i = 0; i < Count(lines); ++i) {
        Kit::Button4(root, fmt::format("Line{}", i), lines[i], 22,
                     Edges{670, 502, 1330, 570}.Row(i, 10), i == chosen,
                     [i] { ZARN_Forge::Change([i](ForgeStaging& forge) { forge.tayLine = i; }); });
    }
}

// Needs a tier of at least 1. The fee, the rate and the share of good lines are all looked up at
// `tier - 1`, so tier 2 reads entry 1 of each.
void AddOdds(Handle<Node> root, const ForgeStaging& forge) {
    const int tier = forge.tayTier;
    AddLine(root, "IFee",
            fmt::format("Đá bậc {}  ·  phí {} Bạc", tier,
                        WrittenNumber(ForgeEntry(forge.st->tayFee, tier - 1))),
            22, INK, {1420, 236, 1880, 270});
    AddRate(root, {.name = "IRate",
                   .percent = ForgeEntry(forge.st->tayRate, tier - 1),
                   .color = kRate,
                   .top = 300,
                   .meaning = "tỉ lệ tẩy thành công"});
    // This percentage counts only among successes. With a rate of 40% and 30% good lines, 12
    // washes in 100 would give a good line.
    AddCentred(
        root, "IGood",
        fmt::format("Khi thành công: {}% ra dòng ngon", ForgeEntry(forge.st->tayGood, tier - 1)),
        22, kGoodLine, {1410, 470, 1890, 504});
    AddCentred(
        root, "IRisk",
        "Xịt: mất đá và Bạc, trang bị giữ nguyên.\nThành công: dòng mới có thể thấp hơn dòng "
        "cũ.",
        19, INK, {1410, 520, 1890, 590});
    // Ready takes both a chosen line and a stone in stock. The tier alone does not show that any
    // stone of it is left.
    AddMainButton(root, "TẨY", 54, forge.tayLine >= 0 && forge.HaveTay(tier) > 0, ZARN_Forge::Wash);
}

}  // namespace

void BuildTay(Handle<Node> root) {
    const ForgeStaging& forge = ZARN_Forge::staging;
    const ZarnItem* item = forge.Selected();
    AddItemSlot(root, 130);
    AddStoneSlot(root, forge);
    AddCard(root);
    // The return also guards the code below, which uses `*item` without another check.
    if (item == nullptr) {
        AddHelp(
            root,
            "Kéo 1 TRANG BỊ vào lò, kéo ĐÁ TẨY LUYỆN vào ô dưới, rồi chọn dòng muốn tẩy.\n\nĐá "
            "bậc càng cao càng dễ thành công và dễ ra dòng ngon.\nĐồ phẩm cao cần đá bậc cao. Đá "
            "rơi khi thắng Sơn Tặc, ép 4 viên ở GHÉP để lên bậc.");
        return;
    }
    const std::vector<std::string> lines = ForgeStaging::TayLines(*item);
    if (!lines.empty()) {
        AddLines(root, lines, forge.tayLine);
    }
    AddItemName(root, *item);
    AddLine(root, "IM",
            fmt::format("Đồ {} cần đá từ bậc {}", item->rarityName, LowestWashTier(item->rarity)),
            20, DIM, {1420, 196, 1880, 226});
    // Both notes use this area, and the fee line of `AddOdds` falls inside it as well. The three
    // branches must therefore stay exclusive, or their texts would overlap.
    constexpr Edges kNote{1420, 240, 1880, 300};
    if (lines.empty()) {
        AddLine(root, "NoLine", kNoLine, 24, INK, kNote);
    } else if (forge.tayTier == 0) {
        const std::string missing = forge.WhyNoWashStone();
        AddLine(root, "NoStone",
                missing.empty() ? "Kéo Đá Tẩy Luyện vào ô dưới trang bị." : missing, 24, INK,
                kNote);
    } else {
        AddOdds(root, forge);
    }
}

}  // namespace Orvessa::Keepwright::ForgeViews
