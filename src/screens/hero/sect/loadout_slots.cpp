// The loadout's right card: the slots.
#include "screens/hero/parts/hero_art.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "screens/hero/sect/skill_slots.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;
using namespace Palette;
using namespace SkillSlots;

constexpr int kPassiveSlots = 4;
// AddSlots passes this as the aura slot's column as well, so a change moves that slot but not its
// heading.
constexpr int kInternalSlots = 2;
constexpr Color kPickedSlot{0.36f, 0.25f, 0.08f, 1.0f};
constexpr Color kEmptySlot{0.08f, 0.07f, 0.07f, 1.0f};

// Two sets of measures let AddSlotContent place both slot sizes with one piece of code.
struct SlotLook {
    float contentTop;
    float icon;
    float nameSize;
    float nameHeight;
    float emptySize;
};
constexpr SlotLook kLarge{
    .contentTop = 44, .icon = 110, .nameSize = 21, .nameHeight = 56, .emptySize = 26};
constexpr SlotLook kSmall{
    .contentTop = 12, .icon = 80, .nameSize = 18, .nameHeight = 42, .emptySize = 20};

/// A rectangle in one of the card's four columns.
Edges InColumn(int column, float top, float height) {
    // With a width of 202 and a step of 222, 20 units stay free between neighbours: column 0 ends
    // at 1172 and column 1 begins at 1192.
    return Edges::Sized(970 + 222 * static_cast<float>(column), top, 202, height);
}

// Tells three cases apart: an aura is learned, one can still be learned, or there is none. An
// unlearned aura does not end the search, because a learned one further on takes precedence.
std::string AuraLine(const ZarnState& state) {
    bool offered = false;
    for (const ZarnSkillState& skill : state.skills) {
        if (skill.def && skill.def->Class() == kAura && !skill.def->devOnly) {
            if (skill.learned) {
                return "Hào quang: gắn vào là luôn có hiệu lực (không cần bấm).";
            }
            offered = true;
        }
    }
    return offered ? "Hào quang: phái có võ công hào quang — học rồi gắn vào ô này."
                   : "Hào quang: phái / nhánh này chưa có võ công hào quang.";
}

// The icon is centred in the box and the name starts 2 below it. In a small slot with its top at
// 562, the icon takes 574 to 654 and the name 656 to 698. For a free slot the label's top is set
// 30% of the icon's height down, at 598 here.
void AddSlotContent(Handle<Node> root, const std::string& key, const ZarnSkillState* skill,
                    const Edges& box, bool large) {
    const SlotLook& look = large ? kLarge : kSmall;
    const float top = box.t + look.contentTop;
    if (!skill) {
        AddText(root, "SlEm_" + key, "TRỐNG",
                Edges::Sized(box.l, top + 0.3f * look.icon, box.Width(), 40),
                {.size = look.emptySize, .color = DIM, .align = TextAlign::Center, .bold = true});
        return;
    }
    AddIcon(root, "SlIc_" + key, HeroArt::IconOf(*skill->def),
            Edges::Sized((box.l + box.r - look.icon) / 2, top, look.icon, look.icon));
    AddText(root, "SlNm_" + key, skill->def->name,
            Edges::Sized(box.l + 6, top + look.icon + 2, box.Width() - 12, look.nameHeight),
            {.size = look.nameSize, .align = TextAlign::Center, .bold = true});
    // Small slots show no level. The text keeps clear of the clear button in the lower right
    // corner.
    if (large) {
        AddText(root, "SlLv_" + key, fmt::format("Cấp {}", skill->level),
                {box.l, box.b - 30, box.r - 60, box.b - 6},
                {.size = 18, .color = DIM, .align = TextAlign::Center});
    }
}

}  // namespace

// The heights fit together: active slots end at 476, their switches take 480 to 514, passive slots
// 562 to 732, and the last row ends at 962, inside the card's 995. Making one row taller means
// moving those below it.
void LoadoutScreen::AddSlots(Handle<Node> root, const ZarnState& state) {
    AddCard(root, "SlotCard", {940, 120, 1870, 995});
    AddHeading(root, "ActH", "Ô CHỦ ĐỘNG  ·  4 nút trong trận", {970, 132, 1860, 176}, 30);
    AddSlotHint(root);
    for (int i = 0; i < kActiveSlots; ++i) {
        AddSlot(root, state, kActive, i, InColumn(i, 214, 262));
        AddAutoSwitch(root, *state.loadout, i, InColumn(i, 480, 34));
    }
    AddHeading(root, "PasH", "Ô BỊ ĐỘNG", {970, 520, 1400, 560}, 26);
    for (int i = 0; i < kPassiveSlots; ++i) {
        AddSlot(root, state, kPassive, i, InColumn(i, 562, 170));
    }
    AddHeading(root, "IntH", "Ô NỘI CÔNG", {970, 750, 1400, 790}, 26);
    for (int i = 0; i < kInternalSlots; ++i) {
        AddSlot(root, state, kInternal, i, InColumn(i, 792, 170));
    }
    AddHeading(root, "AurH", "Ô HÀO QUANG", {1414, 750, 1860, 790}, 26);
    AddSlot(root, state, kAura, 0, InColumn(kInternalSlots, 792, 170));
    AddText(root, "IntNote", AuraLine(state) + "\nNội công: sẽ mở trong bản cập nhật sau.",
            {1636, 800, 1860, 960}, {.size = 17, .color = DIM, .align = TextAlign::TopLeft});
}

void LoadoutScreen::AddSlotHint(Handle<Node> root) const {
    const auto add = [root](std::string_view hint, Color color) {
        AddText(root, "ActHint", hint, {970, 176, 1860, 206}, {.size = 20, .color = color});
    };
    // The selection is asked first, as LoadoutTapSlot does, so the hint matches what the next tap
    // will do.
    if (!loadoutSelected.empty()) {
        add("Chạm một ô để gắn võ công đã chọn.", SEL);
    } else if (loadoutPickIdx >= 0) {
        add("Chạm ô khác để ĐỔI CHỖ (chạm lại ô đó để bỏ chọn).", SEL);
    } else {
        add("Chạm một ô rồi chạm ô khác để đổi chỗ.", DIM);
    }
}

void LoadoutScreen::AddSlot(Handle<Node> root, const ZarnState& state, const std::string& kind,
                            int index, const Edges& box) {
    const std::string key = kind + std::to_string(index);
    const auto& ids = ListOf(*state.loadout, kind);
    // The list may be shorter than the row of slots: with two passive ids, index 3 gives null and
    // the slot is drawn as free.
    const ZarnSkillState* skill = index < Count(ids) ? Learned(state, ids[index]) : nullptr;
    const ZarnSkillState* selected = Learned(state, loadoutSelected);
    const bool picked = kind == loadoutPickKind && index == loadoutPickIdx;
    // Compares kinds as PlaceSelected does, so the marked slots are those that would take the
    // selected skill.
    const bool fits = selected && KindOf(*selected->def) == kind;

    // A picked slot keeps its own background even when free, so the player sees where a swap
    // starts.
    AddBox(root, "SlBg_" + key, box, picked ? kPickedSlot : (skill ? CARD2 : kEmptySlot));
    AddFrame(root, "SlE", key, box, 4, picked ? SEL : (fits ? OK : Kit::GOLD_D));
    if (kind == kActive) {
        AddHeading(root, "SlNo_" + key, fmt::format("Ô {}", index + 1),
                   {box.l, box.t + 6, box.r, box.t + 40}, 26, TextAlign::Center);
    }
    AddSlotContent(root, key, skill, box, kind == kActive);
    // The key joins kind and index, which keeps slots with the same index in different rows apart.
    // `kind` and `index` are captured by value for use after this call has returned.
    loadoutSlotButtons[key] =
        Kit::HitArea(root, "SlBtn_" + key, box, [=, this] { LoadoutTapSlot(kind, index); });
    if (skill) {
        AddButton(root, "SlClr_" + key, "GỠ", {box.r - 58, box.b - 40, box.r - 6, box.b - 6},
                  {.size = 18, .primary = false}, [=, this] { LoadoutClear(kind, index); });
    }
}

void LoadoutScreen::AddAutoSwitch(Handle<Node> root, const ZarnLoadoutView& loadout, int index,
                                  const Edges& edges) {
    // Casting by itself is on unless the list has an entry for this slot that says otherwise.
    const bool on = index >= Count(loadout.activeAuto) || loadout.activeAuto[index];
    // `at` throws for an index outside the array's `kActiveSlots` entries, rather than writing
    // past it.
    loadoutAutoButtons.at(index) = AddButton(
        root, fmt::format("Auto{}", index), on ? "TỰ DÙNG: BẬT" : "TỰ DÙNG: TẮT", edges,
        {.size = 17, .primary = on}, [index, on] {
            ZARN_SliceClient::Loadout(kActive, ZARN_SliceClient::LOADOUT_AUTO, index, on ? 0 : 1);
        });
}

}  // namespace Orvessa::Keepwright
