/*
 * Draws the panel on which learned skills are put into loadout slots, and turns taps into orders
 * for ZARN_SliceClient. Build runs BuildLoadout, which reads the client's state and draws the
 * skill card on the left and the slot card on the right. A tap either selects a skill or picks a
 * slot, and a second tap on a slot sends a SET or SWAP order through ZARN_SliceClient::Loadout.
 * The tap handlers do not edit the loadout they were given; they change the selection or pick,
 * then call Rebuild so that the panel is drawn anew.
 */
#include "screens/hero/sect/loadout_screen.hpp"

#include "core/format.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hero/sect/skill_slots.hpp"
#include "services/language/i18n.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
using namespace Palette;
using namespace SkillSlots;
namespace {

// Rows are 150 tall, so this pitch leaves 10 between them.
constexpr float kRowPitch = 160;
constexpr Color kSelectedRow{0.30f, 0.21f, 0.08f, 1.0f};

// Cooldown and cost are added for active skills only. A skill without level data shows "?" as its
// cooldown, and a cost of 0 is left out rather than written. `skill.def` must not be null;
// AddSkills checks that before it adds a row.
std::string ClassLine(const ZarnSkillState& skill) {
    const ZarnSkillDef& def = *skill.def;
    std::string line = fmt::format("{}   ·   Cấp {}", ClassName(def.Class()), skill.level);
    if (def.Class() == kActive) {
        const ZarnSkillLevel* level = LevelOf(skill);
        const std::string cooldown = level ? Format::Number(level->cooldown, "0.#") : "?";
        line += "   ·   Hồi " + WrittenNumber(cooldown) + " giây";
        if (def.cost > 0) {
            line += "   ·   Nội lực " + Format::Number(def.cost, "0");
        }
    }
    return line;
}

// An active skill gets its target, and a warning if casting makes the hero stand still. Other
// classes show the level's description in colour, or a plain sentence when the level is missing or
// its description is empty. Auras and "AUTO_TRIGGER" skills are worded as always in effect, the
// rest as adding to the stats.
std::string UseLine(const ZarnSkillState& skill) {
    const ZarnSkillDef& def = *skill.def;
    if (def.Class() == kActive) {
        return fmt::format("Mục tiêu: {}{}", TargetName(def.targetMode),
                           def.castWhileMoving ? "" : "   ·   đứng lại khi ra chiêu");
    }
    const bool alwaysOn = def.Class() == kAura || def.Class() == "AUTO_TRIGGER";
    if (const ZarnSkillLevel* level = LevelOf(skill); level && !level->desc.empty()) {
        return "<color=#E8C070>" + WrittenNumber(WithoutRemarks(level->desc)) + "</color>   ·   " +
               (alwaysOn ? "luôn có hiệu lực khi gắn" : "cộng vào chỉ số khi gắn");
    }
    return alwaysOn ? "Không cần bấm — luôn có hiệu lực khi gắn."
                    : "Không cần bấm — cộng thẳng vào chỉ số khi gắn.";
}

// ---- The slots

constexpr int kPassiveSlots = 4;
// Also the column of the aura slot, which stands right after the internal ones. With 3 here that
// slot would land on the note in the last column, while its heading stayed at 1414.
constexpr int kInternalSlots = 2;
constexpr Color kPickedSlot{0.36f, 0.25f, 0.08f, 1.0f};
constexpr Color kEmptySlot{0.08f, 0.07f, 0.07f, 1.0f};

// Measures that differ between the tall active slots and the lower ones. `contentTop` counts from
// the slot's upper edge: the 44 of a large slot clears its number heading, which ends at 40.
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
    // Columns start 222 apart and are 202 wide: column 2 runs from 1414 to 1616 and column 3 from
    // 1636 to 1838. A fifth would begin at 1858, with the card ending at 1870.
    return Edges::Sized(970 + 222 * static_cast<float>(column), top, 202, height);
}

// A learned aura decides the text at once; one that is merely offered lets the loop go on, since a
// later skill may be a learned one. Skills marked `devOnly` do not count, even when learned.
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

/// What the skills do in the rooms, which close the gaps between the slots.
std::string RoomNote(const ZarnState& state) {
    std::vector<std::string> uses;
    bool movesUp = false;
    const std::vector<std::string>& active = state.loadout->active;
    for (int i = 0; i < Count(active); ++i) {
        if (const ZarnSkillState* skill = Learned(state, active[i])) {
            // Must be tested before the skill is appended. With skills in slots 1 and 3 only, the
            // second is met at i = 2 while `uses` holds one entry, and 1 < 2 shows that it moves
            // up to button 2. RoomUse gets that new position, counted from 0, not the slot's
            // index.
            movesUp = movesUp || Count(uses) < i;
            uses.emplace_back(RoomUse(*skill->def, Count(uses)));
        }
    }
    if (uses.empty()) {
        return "";
    }
    for (int i = 0; i < Count(uses); ++i) {
        // Without a gap before a skill, its place in `uses` equals its slot index, so the same i +
        // 1 is a correct slot number; after a move it numbers the button instead. Free slots at
        // the end alone change nothing.
        uses[i] = fmt::format("{} {}: {}", movesUp ? "Nút" : "Ô", i + 1, uses[i]);
    }
    return fmt::format(
        "Ở Thông Thiên Tháp, Thủ Ải, Trận Địa, {}:\n{}",
        movesUp ? "võ công dồn lên các nút đầu" : "ô (không phải hình chiêu) quyết định cách đánh",
        Strings::Join(uses, " · "));
}

// Positions are stacked from the box's top. In an active slot at 214 the icon takes 258 to 368,
// the name 370 to 426, and the level stands at 446 to 470, measured from the bottom edge. A null
// `skill` means a free slot and gets just the label.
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
    if (large) {
        // Ends 60 short of the right edge because AddSlot puts the clear button there, from `box.r
        // - 58` on.
        AddText(root, "SlLv_" + key, fmt::format("Cấp {}", skill->level),
                {box.l, box.b - 30, box.r - 60, box.b - 6},
                {.size = 18, .color = DIM, .align = TextAlign::Center});
    }
}

/// It begins at a slot that is not free: sent again before its answer has come, the order finds
/// that skill gone from there, and does not undo the first.
void Swap(const ZarnLoadoutView& loadout, const std::string& kind, int one, int other) {
    Log::Info("[ZARN_LOADOUT_UI] SWAP {} o{} <-> o{}", kind, one + 1, other + 1);
    // Picking free slot 1 and then filled slot 3 gives 0 and 2, which are exchanged so that the
    // order starts at 2 and names the skill there. If both are free, the order goes out with no
    // skill named. The log line above keeps the order of the taps.
    if (SkillIn(loadout, kind, one).empty()) {
        std::swap(one, other);
    }
    ZARN_SliceClient::Loadout(kind, ZARN_SliceClient::LOADOUT_SWAP, one, other,
                              SkillIn(loadout, kind, one));
}

}  // namespace

// The screen object is reused, so what an earlier visit left behind is dropped before Open.
// Forgetting `list_` keeps the old scroll position from being carried into the new visit.
void LoadoutScreen::OpenLoadout(std::string_view from) {
    LoadoutScreen& screen = ZARN_SliceUI::I->Panel<LoadoutScreen>();
    screen.loadoutFrom = from;
    screen.loadoutSelected.clear();
    screen.ClearPick();
    screen.list_ = {};
    ZARN_SliceUI::I->Open(kName);
}

void LoadoutScreen::BuildLoadout() {
    const Handle<Node> root = ZARN_SliceUI::I->NewPanel("VÕ CÔNG  ·  Ô CHIÊU");
    loadoutSkillButtons.clear();
    loadoutSlotButtons.clear();
    if (loadoutFrom == "sect" || loadoutFrom == "pve" || loadoutFrom == "gear") {
        AddButton(root, "Back", "QUAY LẠI", {30, 18, 250, 80}, {.primary = false},
                  [from = loadoutFrom] { ZARN_SliceUI::I->Open(from); });
    }
    const auto state = ZARN_SliceClient::state;
    if (!state || !state->sectChosen || !state->loadout) {
        AddWait(root);
        return;
    }
    // The state may have changed since the slot was picked. If it now holds another skill, a
    // second tap would swap something the player did not choose, so the pick ends before anything
    // is drawn. With nothing picked, clearing again does no harm.
    if (SkillIn(*state->loadout, loadoutPickKind, loadoutPickIdx) != pickedSkill_) {
        ClearPick();
    }
    AddSkills(root, *state);
    AddSlots(root, *state);
}

void LoadoutScreen::ClearPick() {
    loadoutPickKind.clear();
    loadoutPickIdx = -1;
    pickedSkill_.clear();
}

void LoadoutScreen::LoadoutSelect(const std::string& skillId) {
    loadoutSelected = loadoutSelected == skillId ? "" : skillId;
    // Dropped whether the tap selects or deselects, which keeps a selection and a pick from
    // existing together.
    ClearPick();
    ZARN_SliceUI::I->Rebuild(kName);
}

void LoadoutScreen::LoadoutTapSlot(const std::string& kind, int index) {
    const auto state = ZARN_SliceClient::state;
    if (!state || !state->loadout) {
        return;
    }
    if (loadoutSelected.empty()) {
        PickOrSwap(*state->loadout, kind, index);
    } else {
        PlaceSelected(*state, kind, index);
    }
    ZARN_SliceUI::I->Rebuild(kName);
}

// The first tap finds `loadoutPickKind` empty and so picks the slot; a tap on a slot of another
// kind moves the pick there, as swaps stay within one kind. Within the same kind, another index
// swaps and the same index merely ends the pick.
void LoadoutScreen::PickOrSwap(const ZarnLoadoutView& loadout, const std::string& kind, int index) {
    if (loadoutPickKind != kind) {
        loadoutPickKind = kind;
        loadoutPickIdx = index;
        pickedSkill_ = SkillIn(loadout, kind, index);
    } else {
        if (loadoutPickIdx != index) {
            Swap(loadout, kind, loadoutPickIdx, index);
        }
        ClearPick();
    }
}

void LoadoutScreen::PlaceSelected(const ZarnState& state, const std::string& kind, int index) {
    const ZarnSkillState* skill = Learned(state, loadoutSelected);
    // A skill of the wrong kind is refused before any order is sent. The selection stays, so the
    // player can go straight on to a fitting slot.
    if (skill && KindOf(*skill->def) != kind) {
        Toast(skill->def->name + " là võ công " + Unicode::ToLower(ClassName(skill->def->Class())) +
              " — không gắn vào ô này.");
        return;
    }
    const std::vector<std::string>& slots = ListOf(*state.loadout, kind);
    // Equals Count(slots) when the skill is in no slot of this kind. A skill in slot 1 that is put
    // on slot 3 gives from = 0 and index = 2, hence a swap, so it does not end up in both.
    const int from = static_cast<int>(std::ranges::find(slots, loadoutSelected) - slots.begin());
    if (from < Count(slots) && from != index) {  // it changes places with what is there
        Swap(*state.loadout, kind, from, index);
    } else {
        ZARN_SliceClient::Loadout(kind, ZARN_SliceClient::LOADOUT_SET, index, -1, loadoutSelected);
        Log::Info("[ZARN_LOADOUT_UI] SET {} o{} = {}", kind, index + 1, loadoutSelected);
    }
    loadoutSelected.clear();
}

// `skillId` is the skill that the slot showed when its button was built, so the order names what
// the player meant to remove, just as Swap names the skill in its first slot.
void LoadoutScreen::LoadoutClear(const std::string& kind, int index, const std::string& skillId) {
    ZARN_SliceClient::Loadout(kind, ZARN_SliceClient::LOADOUT_CLEAR, index, -1, skillId);
    Log::Info("[ZARN_LOADOUT_UI] CLEAR {} o{}", kind, index + 1);
    ClearPick();
    ZARN_SliceUI::I->Rebuild(kName);
}

void LoadoutScreen::AddSkills(Handle<Node> root, const ZarnState& state) {
    AddCard(root, "ListCard", {50, 120, 900, 995});
    AddHeading(root, "ListH", "VÕ CÔNG ĐÃ HỌC", {80, 132, 880, 176}, 30);
    AddText(root, "ListHint", "Chạm một võ công, rồi chạm ô bên phải để gắn.", {80, 176, 880, 206},
            {.size = 20, .color = DIM});

    // Above the page's foot, where messages stand.
    AddText(root, "RoomNote", RoomNote(state), {80, 930, 880, 984},
            {.size = 18, .color = DIM, .align = TextAlign::TopLeft});
    const Handle<ScrollView> list = AddList(root, "Sk", {70, 214, 880, 920}, 0);
    int rows = 0;
    for (const ZarnSkillState& skill : state.skills) {
        // Rows are counted only for skills that are shown, so skipped ones leave no holes: the
        // third learned skill stands at y = 320 wherever it is in the state.
        if (skill.def && skill.learned) {
            AddSkill(list->content, state, skill, kRowPitch * static_cast<float>(rows++));
        }
    }
    list->content->SetHeight(kRowPitch * static_cast<float>(rows));
    // `exchange` stores the new list for the next build and hands over the previous one, whose
    // scroll position is to be kept. The content has its full height by then.
    KeepScroll(std::exchange(list_, list), list);

    if (rows == 0) {
        AddText(root, "None", "Chưa học võ công nào. Học bằng Bí Kíp ở TÀNG KINH CÁC.",
                {70, 400, 880, 460}, {.size = 24, .color = NO, .align = TextAlign::Center});
    } else if (rows == 1) {
        AddText(root, "NextHint", "Võ công tiếp theo mở ở cấp nhân vật 3 · 6 · 10 · 12 · 15",
                {70, 400, 880, 440}, {.color = DIM, .align = TextAlign::Center});
    }
}

void LoadoutScreen::AddSkill(Handle<Node> list, const ZarnState& state, const ZarnSkillState& skill,
                             float y) {
    const std::string& id = skill.def->id;
    const Edges row{0, y, 810, y + 150};
    AddRow(list, "SkBg_" + id, row, id == loadoutSelected ? kSelectedRow : CARD2);
    if (id == loadoutSelected) {
        AddBox(list, "SkSel_" + id, {0, y, 8, y + 150}, SEL);
    }
    AddIcon(list, "SkIc_" + id, HeroArt::IconOf(*skill.def), {22, y + 20, 132, y + 130});
    AddHeading(list, "SkNm_" + id, Unicode::ToUpper(skill.def->name), {152, y + 10, 800, y + 46},
               26);
    AddText(list, "SkTy_" + id, ClassLine(skill), {152, y + 48, 800, y + 80}, {.size = 21});
    AddText(list, "SkTg_" + id, UseLine(skill), {152, y + 80, 800, y + 110},
            {.size = 20, .color = DIM});

    const std::string place = WhereIs(*state.loadout, id);
    AddText(list, "SkWh_" + id, place.empty() ? "Chưa gắn" : "Đang ở " + place,
            {152, y + 110, 800, y + 142},
            {.size = 20, .color = place.empty() ? NO : OK, .bold = true});
    if (ZARN_SliceUI::DebugIds()) {
        AddText(list, "SkDbg_" + id, id + (skill.def->devOnly ? " DEV" : ""),
                {530, y + 118, 805, y + 142},
                {.size = 14, .color = DIM, .align = TextAlign::Right});
    }
    // The capture copies the id, which here is a reference into the state, so the handler does not
    // depend on that state living on.
    loadoutSkillButtons[id] =
        Kit::HitArea(list, "SkBtn_" + id, row, [this, id] { LoadoutSelect(id); });
}

// Needs `state.loadout` to be set, which BuildLoadout checks. Active, passive and internal slots
// fill columns from the left, and the last row shares its four columns between two internal slots,
// the aura slot and the note.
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
    // Null for a slot whose skill is not among the learned ones as well as for a free one; both
    // are drawn as free and get no clear button.
    const ZarnSkillState* skill = Learned(state, SkillIn(*state.loadout, kind, index));
    const ZarnSkillState* selected = Learned(state, loadoutSelected);
    const bool picked = kind == loadoutPickKind && index == loadoutPickIdx;
    const bool fits = selected && KindOf(*selected->def) == kind;

    AddPanel(root, "SlBg_" + key, box, picked ? kPickedSlot : (skill ? CARD2 : kEmptySlot));
    // The pick's colour wins over the mark for slots that fit the selected skill. That mark goes
    // on every slot of the fitting kind, filled or free, since a tap on either is accepted.
    AddFrame(root, "SlE", key, box, 4, picked ? SEL : (fits ? OK : Kit::GOLD_D));
    if (kind == kActive) {
        AddHeading(root, "SlNo_" + key, fmt::format("Ô {}", index + 1),
                   {box.l, box.t + 6, box.r, box.t + 40}, 26, TextAlign::Center);
    }
    AddSlotContent(root, key, skill, box, kind == kActive);
    loadoutSlotButtons[key] =
        Kit::HitArea(root, "SlBtn_" + key, box, [=, this] { LoadoutTapSlot(kind, index); });
    if (skill) {
        // Added after the hit area because it lies within that area's box. The id is copied now,
        // so the handler keeps no pointer to the skill.
        AddButton(root, "SlClr_" + key, "GỠ", {box.r - 58, box.b - 40, box.r - 6, box.b - 6},
                  {.size = 18, .primary = false},
                  [=, this, id = skill->def->id] { LoadoutClear(kind, index, id); });
    }
}

void LoadoutScreen::AddAutoSwitch(Handle<Node> root, const ZarnLoadoutView& loadout, int index,
                                  const Edges& edges) {
    // A slot beyond the end of `activeAuto` counts as on: with two entries, slots 3 and 4 show as
    // on, and a tap on them sends 0.
    const bool on = index >= Count(loadout.activeAuto) || loadout.activeAuto[index];
    // The handler sends the opposite of the value drawn, not of the value at the time of the tap,
    // so repeated taps on one button ask for the same thing.
    loadoutAutoButtons.at(index) = AddButton(
        root, fmt::format("Auto{}", index), on ? "TỰ DÙNG: BẬT" : "TỰ DÙNG: TẮT", edges,
        {.size = 17, .primary = on}, [index, on, skill = SkillIn(loadout, kActive, index)] {
            ZARN_SliceClient::Loadout(kActive, ZARN_SliceClient::LOADOUT_AUTO, index, on ? 0 : 1,
                                      skill);
        });
}

}  // namespace Orvessa::Keepwright
