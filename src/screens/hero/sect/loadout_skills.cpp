// The loadout's left card: the learned skills.
#include "core/format.hpp"
#include "core/unicode.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/parts/hero_art.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "screens/hero/sect/skill_slots.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;
using namespace Palette;
using namespace SkillSlots;

// Used for both the rows' positions and the content's height, so the two stay in step.
constexpr float kRowPitch = 160;
constexpr Color kSelectedRow{0.30f, 0.21f, 0.08f, 1.0f};

// Active skills alone get a cooldown and a cost. At level 3, with a cooldown of 12 and no cost,
// the line has three parts: class, level and cooldown. Missing level data turns the cooldown into
// "?".
std::string ClassLine(const ZarnSkillState& skill) {
    const ZarnSkillDef& def = *skill.def;
    std::string line = fmt::format("{}   ·   Cấp {}", ClassName(def.Class()), skill.level);
    if (def.Class() == kActive) {
        const ZarnSkillLevel* level = LevelOf(skill);
        line += "   ·   Hồi " + (level ? Format::Number(level->cooldown, "0.#") : "?") + " giây";
        if (def.cost > 0) {
            line += "   ·   Nội lực " + Format::Number(def.cost, "0");
        }
    }
    return line;
}

// Passive text comes from the current level's description if there is one, and otherwise from a
// fixed sentence. The colour tag closes before the remark on how the skill takes effect, so that
// part keeps the label's own colour.
std::string UseLine(const ZarnSkillState& skill) {
    const ZarnSkillDef& def = *skill.def;
    if (def.Class() == kActive) {
        return fmt::format("Mục tiêu: {}{}", TargetName(def.targetMode),
                           def.castWhileMoving ? "" : "   ·   đứng lại khi ra chiêu");
    }
    const bool aura = def.Class() == kAura;
    if (const ZarnSkillLevel* level = LevelOf(skill); level && !level->desc.empty()) {
        return "<color=#E8C070>" + WithoutRemarks(level->desc) + "</color>   ·   " +
               (aura ? "luôn có hiệu lực khi gắn" : "cộng vào chỉ số khi gắn");
    }
    return aura ? "Không cần bấm — luôn có hiệu lực khi gắn."
                : "Không cần bấm — cộng thẳng vào chỉ số khi gắn.";
}

}  // namespace

void LoadoutScreen::AddSkills(Handle<Node> root, const ZarnState& state) {
    AddCard(root, "ListCard", {50, 120, 900, 995});
    AddHeading(root, "ListH", "VÕ CÔNG ĐÃ HỌC", {80, 132, 880, 176}, 30);
    AddText(root, "ListHint", "Chạm một võ công, rồi chạm ô bên phải để gắn.", {80, 176, 880, 206},
            {.size = 20, .color = DIM});

    const Handle<ScrollView> list = AddList(root, "Sk", {70, 214, 880, 980}, 0);
    int rows = 0;
    for (const ZarnSkillState& skill : state.skills) {
        // Skills without a definition or not yet learned are skipped and do not advance `rows`.
        // AddSkill relies on this check, as it reads `skill.def` without one of its own.
        if (skill.def && skill.learned) {
            AddSkill(list->content, state, skill, kRowPitch * static_cast<float>(rows++));
        }
    }
    list->content->SetHeight(kRowPitch * static_cast<float>(rows));
    // The old list goes to KeepScroll while the new one takes its place in `list_`, so that
    // selecting a skill, which rebuilds the panel, need not throw the player back to the top.
    KeepScroll(std::exchange(list_, list), list);

    if (rows == 0) {
        AddText(root, "None", "Chưa học võ công nào. Học bằng Bí Kíp ở TÀNG KINH CÁC.",
                {70, 400, 880, 460}, {.size = 24, .color = NO, .align = TextAlign::Center});
    } else if (rows == 1) {
        // One row takes up the list's first 150 units, from 214 to 364, which leaves the space at
        // 400 free for this. A second row would cover it.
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

    // Empty when the skill is in no slot, which selects both the wording and the warning colour
    // below.
    const std::string place = WhereIs(*state.loadout, id);
    AddText(list, "SkWh_" + id, place.empty() ? "Chưa gắn" : "Đang ở " + place,
            {152, y + 110, 800, y + 142},
            {.size = 20, .color = place.empty() ? NO : OK, .bold = true});
    if (ZARN_SliceUI::DebugIds()) {
        AddText(list, "SkDbg_" + id, id + (skill.def->devOnly ? " DEV" : ""),
                {530, y + 118, 805, y + 142},
                {.size = 14, .color = DIM, .align = TextAlign::Right});
    }
    // Covers the whole row, so a tap on the icon or a text selects too. The handler owns a copy of
    // the id.
    loadoutSkillButtons[id] =
        Kit::HitArea(list, "SkBtn_" + id, row, [this, id] { LoadoutSelect(id); });
}

}  // namespace Orvessa::Keepwright
