// Which skill has which effect.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.hpp"
#include "skills/layer/skill_counts.hpp"
#include "skills/layer/tick_group.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// One effect of a skill. A skill with several plays them all.
struct SkillEffect {
    std::string_view skillId;
    const Atlas* atlas = nullptr;  ///< without its texture, nothing is played
    int SkillCounts::* counter = nullptr;
    EffectStep step;  ///< each cast plays a copy of its own
    TickGroup group = TickGroup::Skill;
};
using SectEffects = std::vector<SkillEffect>;

/// Some sect draws the skill.
bool HasEffect(std::string_view skillId);
/// Just that, with nothing of what goes with a signature.
void PlayEffects(std::string_view skillId, const SkillCast& cast);

// ---- Signatures: the effects that a skill plays in every battle, with a push of the camera

bool HasSig(std::string_view skillId);
/// False when there is none, or the layer is off.
bool Sig(std::string_view skillId, const SkillCast& cast);
/// About how long it takes.
float SigDur(std::string_view skillId);
/// Those of a sect, by the code in their names ("CL"), in alphabetical order.
std::vector<std::string> SigsOf(std::string_view sect);

/// In game time; long ago before the first.
float LastSigTime();

}  // namespace Orvessa::Keepwright::Skills
