/*
 * Answers questions about skills and their slots: which kind of slot takes a skill, what a loadout
 * holds and where, and which level record applies. The functions keep no state and work on the
 * definitions, loadout or hero state passed in. Several return references or pointers into those
 * arguments, so such a result must not be kept longer than the object it came from.
 */
#include "screens/hero/sect/skill_slots.hpp"

#include <algorithm>
#include <map>

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "sim/hero/self_cast.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::SkillSlots {
namespace {

// The words shown for a class and the kind of slot it goes into. The two are separate because
// classes can share a kind: AUTO_TRIGGER has its own name but takes a passive slot.
struct SkillClass {
    std::string_view name;
    std::string_view kind;
};
const std::map<std::string_view, SkillClass> kClasses = {
    {kActive, {"Chủ động", kActive}},        {kPassive, {"Bị động", kPassive}},
    {kInternal, {"Nội công", kInternal}},    {kAura, {"Hào quang", kAura}},
    {"AUTO_TRIGGER", {"Tự kích", kPassive}},
};

/// By `Data::ZarnTarget`.
constexpr std::string_view kTargets[] = {
    "Bản thân",
    "Tự nhắm mục tiêu gần",
    "Chọn mục tiêu",
    "Đồng minh bị thương (tự chọn)",
    "Chọn vị trí",
    "Theo hướng (kéo để ngắm)",
    "Hình quạt",
    "Đường thẳng",
    "Chọn vùng (kéo để ngắm)",
};

}  // namespace

std::string KindOf(const ZarnSkillDef& skill) {
    const auto known = kClasses.find(skill.Class());
    return std::string(known == kClasses.end() ? "" : known->second.kind);
}

std::string ClassName(std::string_view skillClass) {
    const auto known = kClasses.find(skillClass);
    return std::string(known == kClasses.end() ? skillClass : known->second.name);
}

// The mode is an index into kTargets, so the order of that table matters. Its nine entries cover 0
// to 8; -1 or 9 gives an empty text.
std::string_view TargetName(int targetMode) {
    return targetMode >= 0 && targetMode < std::ssize(kTargets) ? kTargets[targetMode] : "";
}

std::string_view RoomUse(const ZarnSkillDef& skill, int roomSlot) {
    // A skill that does not strike is described as helping the hero, whatever the slot. Only for a
    // striking one does the slot's shape decide the words.
    if (!Sim::Strikes({.targetMode = skill.targetMode})) {
        return "giúp bản thân";
    }
    switch (ZarnMpCore::ShapeOf(roomSlot)) {
        case ZarnMpCore::Shape::Line:
            return "đánh một đường";
        case ZarnMpCore::Shape::Target:
            return "đánh một kẻ địch";
        default:
            return "đánh quanh mình";
    }
}

const std::vector<std::string>& ListOf(const ZarnLoadoutView& loadout, std::string_view kind) {
    // The result is a reference, so the empty list for an unknown kind has to be static to outlive
    // the call.
    static const std::vector<std::string> kNone;
    if (kind == kActive) {
        return loadout.active;
    }
    if (kind == kPassive) {
        return loadout.passive;
    }
    if (kind == kInternal) {
        return loadout.internalSlots;
    }
    return kind == kAura ? loadout.aura : kNone;
}

std::string SkillIn(const ZarnLoadoutView& loadout, std::string_view kind, int slot) {
    const std::vector<std::string>& skills = ListOf(loadout, kind);
    return InRange(slot, skills) ? skills[slot] : "";
}

// Active slots are searched first and are numbered for the player from 1, so index 0 reads as slot
// 1. The other kinds are named without a number.
std::string WhereIs(const ZarnLoadoutView& loadout, std::string_view skillId) {
    if (const auto slot = std::ranges::find(loadout.active, skillId);
        slot != loadout.active.end()) {
        return fmt::format("Ô {}", slot - loadout.active.begin() + 1);
    }
    const std::pair<const char*, const char*> others[] = {
        {kPassive, "ô bị động"}, {kInternal, "ô nội công"}, {kAura, "ô hào quang"}};
    for (const auto& [kind, words] : others) {
        if (std::ranges::count(ListOf(loadout, kind), skillId) > 0) {
            return words;
        }
    }
    return "";
}

const ZarnSkillState* Learned(const ZarnState& state, std::string_view skillId) {
    const auto found = std::ranges::find_if(state.skills, [&](const ZarnSkillState& skill) {
        return skill.learned && skill.def && skill.def->id == skillId;
    });
    // An empty id yields null even if a skill with an empty id was found. The pointer leads into
    // state.skills and is valid only while that list is unchanged.
    return skillId.empty() || found == state.skills.end() ? nullptr : &*found;
}

const ZarnSkillLevel* FindLevel(const ZarnSkillDef& skill, int level) {
    return FindIn(skill.levels, level, &ZarnSkillLevel::level);
}

const ZarnSkillLevel* LevelOf(const ZarnSkillState& skill) {
    if (!skill.def || skill.def->levels.empty()) {
        return nullptr;
    }
    // Falls back to the first record when the level has none of its own: with records from 1 to
    // 10, level 0 gets that of 1.
    const ZarnSkillLevel* exact = FindLevel(*skill.def, skill.level);
    return exact ? exact : &skill.def->levels.front();
}

std::string WithoutRemarks(std::string text) {
    for (const std::string_view opening : {"(TEMP", "(DEV"}) {
        // A remark ends at the first closing bracket, and the blanks before it go too, so "Chém
        // (TEMP x) mạnh" becomes "Chém mạnh". Each pass removes its opening, so the search can
        // restart from the beginning. An opening that is never closed stops the loop and stays in
        // the text.
        for (auto from = text.find(opening); from != text.npos; from = text.find(opening)) {
            const auto to = text.find(')', from);
            if (to == text.npos) {
                break;
            }
            text = std::string(Strings::TrimEnd(std::string_view(text).substr(0, from))) +
                   text.substr(to + 1);
        }
    }
    return std::string(Strings::Trim(text));
}

}  // namespace Orvessa::Keepwright::SkillSlots
