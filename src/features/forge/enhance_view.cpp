// The forge while it enhances: an item, up to six piles of stones, and a charm.
#include "features/forge/forge_views.hpp"
#include "features/page_parts.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/hero_words.hpp"
#include "services/language/i18n.hpp"

namespace Orvessa::Keepwright::ForgeViews {
namespace {

using FullPage::INK;
using Palette::DIM;

constexpr Color kNextLevel{1, 0.85f, 0.4f, 1};
constexpr Color kCharmEdge{0.8f, 0.3f, 0.2f, 1};
constexpr Color kNoCharmEdge{0.3f, 0.25f, 0.2f, 1};

constexpr Color kLikely{0.6f, 0.95f, 0.5f, 1};
constexpr Color kUncertain{1, 0.85f, 0.35f, 1};
constexpr Color kUnlikely{1, 0.5f, 0.4f, 1};

// The bounds belong to the better colour: 60 is likely, 59 and 30 are uncertain, 29 is unlikely.
Color ColorOf(int rate) {
    if (rate >= 60) {
        return kLikely;
    }
    return rate >= 30 ? kUncertain : kUnlikely;
}

void AddStoneSlot(Handle<Node> root, int slot) {
    const ForgeStaging& forge = ZARN_Forge::staging;
    const int level = forge.slotLv[slot];
    // The slots stand in a row, 128 apart. The sixth begins at 625 + 640 = 1265 and ends at 1375,
    // short of the texts on the right, which begin at 1410.
    const float x = 625 + 128 * static_cast<float>(slot);
    const Handle<Image> box =
        SlotBox(root, {.name = fmt::format("SS{}", slot),
                       .index = slot,
                       .left = x,
                       .top = 640,
                       .side = 110,
                       .icon = ForgeIcons::StoneIcon(level),
                       .label = level > 0 ? fmt::format("×{}", forge.slotN[slot]) : "+"});
    // Level 0 marks an empty slot. It has no pile to change, so it gets an explanation on a tap
    // and no buttons below.
    if (level == 0) {
        Kit::Clickable(box, ZARN_Forge::ExplainStones);
        return;
    }
    // Makes a button's action out of a method of `ForgeStaging`. The slot and the method are
    // captured by value, because the action runs long after this function has returned. Going
    // through `Change` gets the page rebuilt afterwards.
    const auto change = [slot](void (ForgeStaging::*how)(int)) -> Action {
        return [=] { ZARN_Forge::Change([=](ForgeStaging& staging) { (staging.*how)(slot); }); };
    };
    Kit::Clickable(box, change(&ForgeStaging::TakeOut));
    // The two buttons reach 6 beyond the box on either side. With slots 128 apart, that leaves 6
    // between the plus of one slot and the minus of the next.
    Kit::Button4(root, fmt::format("SM{}", slot), "−", 22, {x - 6, 756, x + 50, 796}, Kit::kNormal,
                 change(&ForgeStaging::RemoveStone))
        ->repeats = true;
    // Adding can be refused, so it goes through `AddStone`, which shows the reason, and not
    // through `change`, which has no way to report one.
    Kit::Button4(root, fmt::format("SA{}", slot), "+", 22, {x + 60, 756, x + 116, 796},
                 Kit::kPrimary, [slot] { ZARN_Forge::AddStone(slot); })
        ->repeats = true;
}

void AddCharmSlot(Handle<Node> root, const ZarnItem* item) {
    const bool placed = ZARN_Forge::staging.useHoPhu;
    // `item` is null while the forge is empty, so that test must come first.
    const bool applies = item != nullptr && ForgeStaging::TakesCharm(*item);
    const Handle<Image> box = SlotBox(root, {.name = "SHp",
                                             .index = kCharmSlot,
                                             .left = 1140,
                                             .top = 185,
                                             .side = 110,
                                             .icon = placed ? ForgeIcons::HoPhuIcon() : nullptr,
                                             .label = applies && !placed ? "Hộ Phù" : "",
                                             .edge = applies ? kCharmEdge : kNoCharmEdge});
    // A tap acts even where the charm does not apply, and `PutCharm` then decides and tells why
    // not. The captured `placed` stays true to the staging because a change to it rebuilds the
    // page, and this action with it.
    Kit::Clickable(box, [placed] {
        if (!placed) {
            return ZARN_Forge::PutCharm();
        }
        ZARN_Forge::Change([](ForgeStaging& forge) { forge.useHoPhu = false; });
    });
}

/// What the next level adds to the item, and to the hero who wears it.
std::string BonusText(const ZarnItem& item) {
    // Entry n of the table belongs to level n + 1. For an item at +4, entry 4 is what +5 gives and
    // entry 3 is what it has now. `Items::ForgeBonus` takes the level itself, hence the different
    // arguments.
    const std::vector<int>& added = ZARN_Forge::staging.st->plusPct;
    const std::string own =
        fmt::format("Công / Máu gốc: +{}% (hiện +{}%)", ForgeEntry(added, item.plus),
                    ForgeEntry(added, item.plus - 1));
    return own + "  ·  " + Items::ForgeBonus(item.slot, item.plus + 1);
}

// The order of the cases matters: an item that takes no charm gets the first text even if a charm
// is still staged.
std::string RiskText(const ZarnItem& item) {
    if (!ForgeStaging::TakesCharm(item)) {
        return "Thất bại chỉ mất Tinh Thiết và Bạc, không rớt cấp.";
    }
    if (ZARN_Forge::staging.useHoPhu) {
        return "Có Hộ Phù: thất bại KHÔNG rớt cấp (chỉ mất Hộ Phù khi thất bại).";
    }
    return fmt::format(
        "<color=#FF7A5A>Thất bại sẽ rớt 1 cấp</color> — kéo Hộ Phù vào ô đỏ để giữ cấp (Hộ Phù: "
        "{}).",
        ZARN_Forge::staging.st->hoPhu);
}

// With a maximum of 75 and a luck of 5, the brackets read "tối đa 75% + may mắn 5%"; without luck,
// the second part is left out.
std::string RateText(const EnhanceOdds& odds) {
    const std::string luck = odds.luck > 0 ? fmt::format(" + may mắn {}%", odds.luck) : "";
    return fmt::format("tỉ lệ thành công (tối đa {}%{})", odds.maxR, luck);
}

void AddOdds(Handle<Node> root, const ZarnItem& item) {
    const ForgeStaging& forge = ZARN_Forge::staging;
    // Worked out once, so that the number, its colour, its explanation and the main button agree.
    const EnhanceOdds odds = forge.Rate(item);
    AddLine(root, "IL", fmt::format("+{}  →  +{}", item.plus, item.plus + 1), 40, kNextLevel,
            {1420, 196, 1880, 250})
        ->SetBold(true);
    const Handle<Label> bonus =
        AddLine(root, "IP", BonusText(item), 20, INK, {1420, 256, 1880, 286});
    // The text varies in length but has one line of height 30, so it shrinks from size 20 down to
    // 12 instead of wrapping into the line below.
    bonus->SetWrap(false);
    bonus->SetAutoSize(12, 20);
    // Fee and needed points are looked up by the present level: the step from +4 to +5 uses entry
    // 4.
    AddLine(root, "IM",
            fmt::format("Tinh Thiết từ cấp {}  ·  phí {} Bạc", forge.MinStone(item),
                        WrittenNumber(ForgeEntry(forge.st->fee, item.plus))),
            20, DIM, {1420, 290, 1880, 320});
    AddLine(root, "IPt",
            fmt::format("Điểm: {} / {}", WrittenNumber(forge.Pts()),
                        WrittenNumber(ForgeEntry(forge.st->needPts, item.plus))),
            20, DIM, {1420, 324, 1880, 354});
    AddRate(root, {.name = "IRate",
                   .percent = odds.rate,
                   .color = ColorOf(odds.rate),
                   .top = 380,
                   .meaning = RateText(odds)});
    AddCentred(root, "IRisk", RiskText(item), 19, INK, {1410, 540, 1890, 600});
    AddMainButton(root, "ÉP", 54, odds.rate > 0, ZARN_Forge::Enhance);
}

}  // namespace

// The slots are drawn even without an item, so that the player sees where things go. The card then
// shows one of three things: help, a note that the item can go no higher, or the odds with the
// main button.
void BuildEnhance(Handle<Node> root) {
    const ZarnItem* item = ZARN_Forge::staging.Selected();
    AddItemSlot(root, 150);
    for (int slot = 0; slot < ForgeStaging::SLOTS; ++slot) {
        AddStoneSlot(root, slot);
    }
    AddCharmSlot(root, item);
    AddCard(root);
    if (item == nullptr) {
        AddHelp(root,
                "Kéo 1 TRANG BỊ từ hành trang vào miệng lò, rồi kéo TINH THIẾT vào các ô quanh "
                "lò.\n\nTinh Thiết cấp càng cao cộng % càng nhiều.\nTừ +10: thất bại rớt 1 cấp (Hộ "
                "Phù giữ cấp, chỉ mất khi thất bại).");
        return;
    }
    AddItemName(root, *item);
    // An item at its limit gets no odds, as the tables are read by level and there is no next step
    // to look up. The limit depends on the rarity.
    if (const int highest = HighestPlus(item->rarity); item->plus >= highest) {
        AddLine(root, "Max", fmt::format("Đã đạt tối đa +{} (đồ {}).", highest, item->rarityName),
                24, INK, {1420, 200, 1880, 260});
    } else {
        AddOdds(root, *item);
    }
}

}  // namespace Orvessa::Keepwright::ForgeViews
