// Plays the effects of a skill that is known by its id.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "skills/toolkit/aim.hpp"

namespace Orvessa::Keepwright::Skills {

/// Some sect draws the skill.
bool HasEffect(std::string_view skillId);
/// Plays a skill's effects alone, without what goes with a signature.
void PlayEffects(std::string_view skillId, const SkillCast& cast);
/// Every cast shows the skill, though it has no signature: bells, beams and dragons.
bool IsSpecial(std::string_view skillId);

// ---- Signatures: the effects that a skill plays in every battle, with a push of the camera

bool HasSig(std::string_view skillId);
/// Plays a skill's signature. False when it has none, or the layer is off.
bool Sig(std::string_view skillId, const SkillCast& cast);
/// About how long a skill's effects take, in seconds.
float SigDur(std::string_view skillId);
/// The signatures of a sect, by the code in their names ("CL"), in alphabetical order.
std::vector<std::string> SigsOf(std::string_view sect);

/// When the last signature began, in game time; long ago before the first.
float LastSigTime();

}  // namespace Orvessa::Keepwright::Skills
