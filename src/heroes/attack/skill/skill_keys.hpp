// From the id of a skill to the clip that shows it.
#pragma once

#include <string_view>

namespace Orvessa::Keepwright {

/// The id without its "SKILL_".
std::string_view SkillKeyOf(std::string_view skillId);

/// The key whose clip stands in for a skill that has none of its own; empty when there is none.
std::string_view SkillClipAlias(std::string_view key);

/// Which of the fixed inputs SK_A, SK_B and SK_C shows the skill; -1 for none.
int SkillIndexOf(std::string_view skillId);

}  // namespace Orvessa::Keepwright
