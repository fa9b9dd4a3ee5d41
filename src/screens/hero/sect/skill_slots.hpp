// What kinds of skill there are, and which slots they go into.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/hero_state.hpp"

namespace Orvessa::Keepwright::SkillSlots {

// The kinds of slot.
inline constexpr const char* kActive = "ACTIVE";
inline constexpr const char* kPassive = "PASSIVE";
inline constexpr const char* kInternal = "INTERNAL";
inline constexpr const char* kAura = "AURA";

/// The kind of slot that takes the skill; empty when none does.
std::string KindOf(const ZarnSkillDef& skill);
/// An unknown class stands for itself.
std::string ClassName(std::string_view skillClass);
/// Of a `Data::ZarnTarget`.
std::string_view TargetName(int targetMode);
/// What it does in a room's slot, from 0.
std::string_view RoomUse(const ZarnSkillDef& skill, int roomSlot);

/// The skill ids in the slots of a kind; none for an unknown kind.
const std::vector<std::string>& ListOf(const ZarnLoadoutView& loadout, std::string_view kind);
/// Empty for a free slot, and for one that there is not.
std::string SkillIn(const ZarnLoadoutView& loadout, std::string_view kind, int slot);
/// The slot that holds the skill, in words; empty when none does.
std::string WhereIs(const ZarnLoadoutView& loadout, std::string_view skillId);

/// The skill of that id if it is learned, else null.
const ZarnSkillState* Learned(const ZarnState& state, std::string_view skillId);
/// The record of exactly that level, or null.
const ZarnSkillLevel* FindLevel(const ZarnSkillDef& skill, int level);
/// The record of the skill's level, else its first, else null.
const ZarnSkillLevel* LevelOf(const ZarnSkillState& skill);

/// A description without the designers' remarks: "(TEMP ...)" and "(DEV ...)".
std::string WithoutRemarks(std::string text);

}  // namespace Orvessa::Keepwright::SkillSlots
