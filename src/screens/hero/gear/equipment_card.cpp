// The gear screen's left card: the hero among its slots, over its totals.
#include <algorithm>

#include "base/upgrade/progression.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/unicode.hpp"
#include "engine/text/rich_text.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/preview/preview_motion.hpp"
#include "heroes/preview/preview_source.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/gear/hero_stats_ui.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/panel_parts.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::GearCards {
namespace {

using namespace HeroParts;
using enum TextAlign;

constexpr float EQ_S = 2.6f;     ///< layout units in one of the server's slot units
constexpr float kSlotSide = 36;  ///< in slot units

constexpr Color kClosedSlot{0.06f, 0.05f, 0.05f, 0.85f};
constexpr Color kOpenSlot{0.13f, 0.10f, 0.08f, 1.0f};
constexpr Color kUnusedEdge{0.25f, 0.22f, 0.20f, 1.0f};
constexpr Color kClosedInk{0.42f, 0.38f, 0.34f, 1.0f};
constexpr Color kOpenInk{0.78f, 0.70f, 0.55f, 1.0f};
constexpr Color kBadge{0.95f, 0.62f, 0.18f, 1.0f};
constexpr Color kBadgeInk{0.10f, 0.06f, 0.02f, 1.0f};
constexpr Color kElementInk{0.91f, 0.75f, 0.44f, 1.0f};

// Slot unit 60 lands on 40, the left edge of the card; 150 lands on 90 * 2.6 + 40 = 274.
float EqX(int uiX) {
    return (static_cast<float>(uiX) - 60) * EQ_S + 40;
}

// Slot unit 50 lands on 120, a little below the top of the card.
float EqY(int uiY) {
    return (static_cast<float>(uiY) - 50) * EQ_S + 120;
}

// The slot's position is its top left corner; the side is 36 * 2.6 = 93.6 layout units.
Edges BoxOf(const ZarnSlotDef& slot) {
    return Edges::Sized(EqX(slot.uiX), EqY(slot.uiY), kSlotSide * EQ_S, kSlotSide * EQ_S);
}

/// An unused slot above or below the portrait gives it its room.
bool YieldsToStage(const ZarnSlotDef& slot) {
    // StageAmong and AddEquipment both ask this, so a slot whose room goes to the portrait is also
    // not drawn. A slot that is in use never yields.
    return !slot.implemented && slot.uiX >= 150 && slot.uiX <= 266 && HasLargeStage();
}

// Starts from a fixed box, about 305 to 638 across and 437 to 749 down, and grows only up and
// down. A yielding slot at uiY 100 has its top at 50 * 2.6 + 120 = 250, so the stage then begins
// there.
Edges StageAmong(const std::vector<ZarnSlotDef>& slots) {
    Edges stage{EqX(162), EqY(172), EqX(290), EqY(292)};
    for (const ZarnSlotDef& slot : slots) {
        if (YieldsToStage(slot)) {
            stage.t = std::min(stage.t, BoxOf(slot).t);
            stage.b = std::max(stage.b, BoxOf(slot).b);
        }
    }
    return stage;
}

/// Translated piece by piece, so that the player's own name stays as it is.
void AddName(Handle<Node> root, const ZarnState& state) {
    std::string name = ZARN_I18N::T(state.characterTitle) + "  " + Literal(state.heroName);
    if (!state.heroElementName.empty()) {
        name += ZARN_I18N::T("   <size=22><color=#E8C070>[Hệ " + state.heroElementName +
                             "]</color></size>");
    }
    // The text is put together from translated pieces already, so the label is marked to be left
    // alone from here on.
    AddHeading(root, "HeroName", name, {40, 118, 900, 160}, 28, Center)
        ->GetNode()
        ->Add<Untranslated>();
}

// Tries four sources in turn and stops at the first that works: the portrait from RoutePortrait,
// the hero's own figure, the sect's full picture, and last the drawn portrait. The stage behind
// them is added in every case.
void AddPortrait(Handle<Node> root, const ZarnState& state) {
    const Edges stage = StageAmong(state.slots);
    HeroArt::AddStage(root, "Stage", stage);
    // Dropped before a figure is chosen, so that an override set elsewhere does not carry over
    // into this card.
    HeroModels::PreviewSectOverride.reset();
    if (const Ref<Sprite> portrait = RoutePortrait()) {
        Kit::Raw(AddRect(root, "HeroPortrait", stage), "Fit", portrait, {});
        Log::Info("[ZARN3D] PREVIEW PORTRAIT {}", portrait->Name());
        return;
    }
    if (HeroArt::ShowOwnHero(root, "Hero3D", state, stage)) {
        return;
    }
    if (!AddIcon(root, "Hero", HeroArt::SectPicture(state.sectId, "FULL"), stage.Inset(6, 6))) {
        HeroArt::VyPortrait(root, "Hero", state.heroVisual,
                            {.centreX = 516.6f, .feetY = 733.6f, .scale = 2.7f});
    }
}

// The slot's name moves above the box, because the icon fills the inside. It may reach 10 units
// past the box on either side.
void AddWorn(Handle<Node> root, const ZarnSlotDef& slot, const ZarnItem& item) {
    const Edges box = BoxOf(slot);
    const Items::WornIcon worn = Items::SlotWeaponIcon(item);
    AddIcon(root, "SlotI_" + slot.id, worn.icon, box.Inset(8, 8));
    // Only the presence of a note matters here: it puts an 18 by 18 badge in the top right corner,
    // and its wording is not shown.
    if (!worn.note.empty()) {
        const Edges badge{box.r - 22, box.t + 4, box.r - 4, box.t + 22};
        AddBox(root, "SlotW_" + slot.id, badge, kBadge);
        Kit::Txt(root, "SlotWT_" + slot.id, "!", 15, kBadgeInk, Center, badge, Kit::kBold);
    }
    Kit::Txt(root, "SlotT_" + slot.id, slot.name, 15, Kit::GOLD, Center,
             {box.l - 10, box.t - 20, box.r + 10, box.t});
}

// A locked slot names the hall level that opens it; one that is not implemented says only that it
// is shut. The two cannot meet, since AddSlot calls a slot locked only if it is implemented.
void AddVacant(Handle<Node> root, const ZarnSlotDef& slot, bool locked) {
    std::string text = slot.name;
    if (locked) {
        text += fmt::format("\n<size=12><color=#C8A060>Nhà Chính {}</color></size>", slot.unlockTH);
    } else if (!slot.implemented) {
        text += "\n<size=13>khóa</size>";
    }
    AddText(root, "SlotT_" + slot.id, text, BoxOf(slot).Inset(2, 4),
            {.size = Unicode::Length(slot.name) <= 8 ? 17.0f : 14.0f,
             .color = locked || !slot.implemented ? kClosedInk : kOpenInk,
             .align = Center});
}

// The callbacks outlive the build, so they hold a copy of the slot or the bare id, never the
// pointer `worn`.
Action TapOn(GearScreen& screen, const ZarnSlotDef& slot, bool locked, const ZarnItem* worn) {
    if (locked) {
        return [slot] {
            Toast(fmt::format("Ô {} mở tại Nhà Chính cấp {}.", slot.name, slot.unlockTH));
        };
    }
    // 0 stands for no item: a tap on an empty slot passes it to SelectItem, so the former choice
    // does not stay, and then says that the slot is empty.
    return [&screen, id = worn ? worn->id : 0] {
        screen.SelectItem(id);
        if (id == 0) {
            Toast("Ô này đang trống.");
        }
    };
}

void AddSlot(GearScreen& screen, Handle<Node> root, const ZarnSlotDef& slot, int hallLevel) {
    // With the hall at 3, a slot that opens at 5 is locked. It still gets a button, whose tap
    // tells the level that is needed.
    const bool locked = slot.implemented && hallLevel < slot.unlockTH;
    const ZarnItem* worn = ZARN_SliceClient::Equipped(slot.id);
    const Color open = worn && worn->id == screen.selectedItem ? kSelectedCell : kOpenSlot;
    const Edges box = BoxOf(slot);
    const Handle<Image> cell =
        AddRow(root, "Slot_" + slot.id, box, locked || !slot.implemented ? kClosedSlot : open);
    AddBox(root, "SlotE_" + slot.id, {box.l, box.b - 3, box.r, box.b},
           slot.implemented ? Kit::GOLD_D : kUnusedEdge);
    if (worn) {
        AddWorn(root, slot, *worn);
        Decorate(cell, *worn);
    } else {
        AddVacant(root, slot, locked);
    }
    // A slot that is not implemented is drawn but cannot be tapped, and has no entry in
    // slotButtons.
    if (slot.implemented) {
        screen.controls.slotButtons[slot.id] = MakeCell(cell, TapOn(screen, slot, locked, worn));
    }
}

// Splits the total into its known parts and shows the rest as "khác". For 150 with 100 base, 30
// from gear and 15 from skills, the rest is 5 and reads "+5"; the sign is always written, as the
// rest may be negative. Parts of 0 for skills and rest are left out.
std::string AttackSources(const ZarnState& state, std::int64_t attack) {
    const int bonus = std::max(0, state.heroSkillBonus);
    const std::int64_t other = attack - state.heroBaseAttack - state.heroWeaponAttack - bonus;
    return fmt::format("{} gốc  +  {} trang bị{}{}", state.heroBaseAttack, state.heroWeaponAttack,
                       bonus == 0 ? "" : fmt::format("  ·  võ công +{}", bonus),
                       other == 0 ? "" : fmt::format("  ·  khác {:+}", other));
}

// For 1200 health with 1000 base and 150 from armour, the rest is 50. At 0 it is not mentioned.
std::string HealthSources(const ZarnState& state, std::int64_t health) {
    const std::int64_t other = health - state.heroBaseHealth - state.heroArmorHealth;
    return fmt::format("{} gốc  +  {} trang bị{}", WrittenNumber(state.heroBaseHealth),
                       WrittenNumber(state.heroArmorHealth),
                       other == 0 ? "" : fmt::format("  +  khác {}", other));
}

void AddTotals(Handle<Node> root, const ZarnState& state) {
    constexpr TextLook kTotal{.size = 36, .bold = true};
    constexpr TextLook kSources{.size = 19, .color = Palette::DIM};
    // Rounded before the sources are worked out, so that the parts add up to the number on show.
    const int attack = state.hero ? RoundToInt(state.hero->damage) : 0;
    const int health = state.hero ? state.hero->health : 0;
    AddRow(root, "StatBar", {60, 900, 880, 985}, kWell);
    AddText(root, "Atk", fmt::format("CÔNG  {}", WrittenNumber(attack)), {85, 905, 460, 950},
            kTotal);
    AddLine(root, "AtkD", AttackSources(state, attack), {85, 950, 470, 980}, kSources);
    // Sits in the strip from 868 to 898, right above the bar that starts at 900.
    if (!state.heroElemText.empty()) {
        AddText(root, "ElemD", state.heroElemText, {60, 868, 880, 898},
                {.size = 18, .color = kElementInk, .align = Center});
    }
    AddLine(root, "Hp", fmt::format("MÁU  {}", WrittenNumber(health)), {480, 905, 730, 950},
            kTotal);
    AddLine(root, "HpD", HealthSources(state, health), {480, 950, 870, 980}, kSources);
    AddButton(root, "StatsBtn", "THUỘC TÍNH", {735, 908, 872, 946}, {.size = 20},
              ZARN_HeroStatsUI::Open);
}

}  // namespace

// The portrait is added before the slots, and slots that yielded their room to it are passed over.
// The hall level is read once, so that all slots are judged by the same one.
void AddEquipment(GearScreen& screen, Handle<Node> root, const ZarnState& state) {
    AddCard(root, "EqCard", {40, 110, 900, 1000});
    AddName(root, state);
    AddPortrait(root, state);
    const int hallLevel = ZARN_BaseProgression::TownHallLevel();
    for (const ZarnSlotDef& slot : state.slots) {
        if (!YieldsToStage(slot)) {
            AddSlot(screen, root, slot, hallLevel);
        }
    }
    AddTotals(root, state);
}

}  // namespace Orvessa::Keepwright::GearCards
