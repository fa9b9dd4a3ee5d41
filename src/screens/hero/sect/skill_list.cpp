// The sect screen's list of skills.
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/parts/hero_art.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "screens/hero/sect/sect_screen.hpp"
#include "screens/hero/sect/skill_slots.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;
using namespace Palette;
using enum TextAlign;

// Height of a row without the warning. Offsets within it count from its top: the title takes 8 to
// 40, the description 40 to 84, and the rest belongs to the lower half.
constexpr float kRowHeight = 140;
constexpr float kRowGap = 8;
// Added to the row's height and to the start of its lower half alike. The warning's box ends at
// 104, and requirements that start at 88 move to 106.
constexpr float kWarningHeight = 18;
constexpr float kTextLeft = 95;
constexpr int kMasteryLevel = 10;
constexpr Color kLearnedRow{0.16f, 0.12f, 0.08f, 1.0f};
constexpr Color kLockedRow{0.07f, 0.06f, 0.06f, 1.0f};
constexpr Color kLockedIcon{0.45f, 0.45f, 0.45f, 1.0f};

/// How far the warning about a missing weapon pushes the row's lower half down.
float Shift(const ZarnSkillState& skill) {
    // Needs both conditions: a learned skill that can be used has no warning, and an unlearned one
    // shows its lock reasons there instead.
    return skill.learned && !skill.usableNow ? kWarningHeight : 0;
}

std::string Title(const ZarnSkillState& skill) {
    return fmt::format(
        "{}   ·   {}   ·   {}", Unicode::ToUpper(skill.def->name),
        skill.def->type == "passive" ? "Bị động" : "Chủ động",
        skill.learned ? fmt::format("Cấp {} / {}", skill.level, skill.maxLevel) : "CHƯA HỌC");
}

// Met and unmet requirements stay in their given order and differ by colour and closing word. The
// non-breaking space keeps each dot on the same line as the text it marks.
std::string Requirements(const ZarnSkillState& skill) {
    std::vector<std::string> items;
    for (const ZarnRequirement& requirement : skill.nextRequirements) {
        items.push_back(requirement.met
                            ? "<color=#8FD27A>●\u00A0" + requirement.text + " (đạt)</color>"
                            : "<color=#E07A66>●\u00A0" + requirement.text + " (chưa)</color>");
    }
    return fmt::format("<color=#C8B890>Lên cấp {} cần:</color>  {}", skill.level + 1,
                       Strings::Join(items, "   "));
}

// The row's end leaves no button here, so the text may run to 10 short of the right edge. Being at
// the top means having no further level record; the mastery words also need level 10.
void AddTopLevel(Handle<Node> list, const ZarnSkillState& skill, const Edges& row) {
    std::string text = skill.level >= kMasteryLevel
                           ? "<color=#FF9A2E>CHÂN TRUYỀN</color> — đã đạt cấp tối đa."
                           : "Đã đạt cấp tối đa.";
    if (!skill.usableNow) {
        text += "  (Cần mặc Đao để ra chiêu.)";
    }
    AddText(list, "SkM_" + skill.def->id, text,
            {kTextLeft, row.t + 92 + Shift(skill), row.r - 10, row.b - 6},
            {.size = 18, .color = OK});
}

void AddLock(Handle<Node> list, const ZarnSkillState& skill, const Edges& row) {
    // An empty list of reasons turns the row from a refusal, in the NO colour, into a hint on
    // where to learn the skill.
    const bool free = skill.lockReasons.empty();
    AddText(
        list, "SkL_" + skill.def->id,
        free ? "Đã có bí kíp — vào TÀNG KINH CÁC để học." : Strings::Join(skill.lockReasons, "\n"),
        {kTextLeft, row.t + 86, row.r - 10, row.b - 4},
        {.size = 18, .color = free ? OK : NO, .align = TopLeft});
}

}  // namespace

// Lays the rows out from 0 downward inside the scroll content, whose coordinates are separate from
// those of the column.
void SectScreen::BuildSkillList(Handle<Node> root, const ZarnState& state, const Edges& column) {
    const auto [left, top, right, bottom] = column;
    AddHeading(root, "SkH", "VÕ CÔNG", {left, top, right - 260, top + 40}, 28);
    AddText(root, "VoHoc", fmt::format("Điểm Võ Học: {}", state.voHoc),
            {right - 330, top, right, top + 40},
            {.size = 24, .color = OK, .align = Right, .bold = true});

    const Handle<ScrollView> list = AddList(root, "Sk", {left, top + 50, right, bottom}, 0);
    float y = 0;
    for (const ZarnSkillState& skill : state.skills) {
        // Skills without a definition are passed over here, so AddSkill and its helpers need no
        // null check of their own.
        if (skill.def) {
            const Edges row = Edges::Sized(0, y, column.Width(), kRowHeight + Shift(skill));
            AddSkill(list->content, skill, row);
            // The next row starts 8 below this one's real end: at 148 after a plain row, at 166
            // after one of 158.
            y = row.b + kRowGap;
        }
    }
    list->content->SetHeight(y);
    // KeepScroll needs the previous list beside the new one. The exchange hands over the old
    // handle while already storing the new one for the next build.
    KeepScroll(std::exchange(list_, list), list);
}

void SectScreen::AddSkill(Handle<Node> list, const ZarnSkillState& skill, const Edges& row) {
    const ZarnSkillDef& def = *skill.def;
    // Gives a text line by its offsets from the row's top. It refers to row and is used only
    // within this call.
    const auto line = [&row](float from, float to) {
        return Edges{kTextLeft, row.t + from, row.r - 10, row.t + to};
    };
    AddRow(list, "Sk_" + def.id, row, skill.learned ? kLearnedRow : kLockedRow);
    AddIcon(list, "SkI_" + def.id, HeroArt::IconOf(def), Edges::Sized(12, row.t + 12, 70, 70),
            skill.learned ? kWhite : kLockedIcon);
    AddText(list, "SkN_" + def.id, Title(skill), line(8, 40),
            {.color = skill.learned ? Kit::GOLD : DIM, .bold = true});
    // The search is for exactly this level, so a skill whose level has no record, such as 0 when
    // records start at 1, gets an empty description.
    const ZarnSkillLevel* level = SkillSlots::FindLevel(def, skill.level);
    AddText(list, "SkD_" + def.id, level ? level->desc : "", line(40, 84),
            {.size = 18, .align = TopLeft});
    if (ZARN_SliceUI::DebugIds()) {
        AddText(
            list, "SkX_" + def.id,
            def.id + " · " + def.logicId + " · anim " + def.animationId + " · fx " + def.effectId,
            line(84, 100), {.size = 12, .color = DIM});
    }

    // Learned is tested before the next level, because a record for the next level says nothing
    // about whether the skill is learned.
    if (!skill.learned) {
        AddLock(list, skill, row);
    } else if (SkillSlots::FindLevel(def, skill.level + 1)) {
        AddNextLevel(list, skill, row);
    } else {
        AddTopLevel(list, skill, row);
    }
    // Uses the same test that made the row taller, so the warning appears just where room was left
    // for it.
    if (Shift(skill) > 0) {
        AddText(list, "SkW_" + def.id, "Đang không mặc Đao: chiêu này không ra được trong trận.",
                line(84, 104), {.size = 16, .color = NO});
    }
}

void SectScreen::AddNextLevel(Handle<Node> list, const ZarnSkillState& skill, const Edges& row) {
    const std::string& id = skill.def->id;
    // The lower half is measured from this moved top, which puts both the requirements and the
    // button below the warning.
    const float top = row.t + Shift(skill);
    const int next = skill.level + 1;
    AddText(list, "SkR_" + id, Requirements(skill), {kTextLeft, top + 88, row.r - 180, row.b - 4},
            {.size = 17, .align = TopLeft});
    // The button starts 170 from the right edge and the requirements stop at 180, so they stay 10
    // apart. At level 8 the caption names level 9; at level 9 it is the breakthrough to 10.
    skillUpButtons[id] = AddButton(
        list, "SkU_" + id, next < kMasteryLevel ? fmt::format("NÂNG CẤP {}", next) : "ĐỘT PHÁ 10",
        {row.r - 170, top + 84, row.r - 12, row.b - 8}, {.size = 18, .enabled = skill.canUpgrade},
        [id] { ZARN_SliceClient::SkillUp(id); });
}

}  // namespace Orvessa::Keepwright
