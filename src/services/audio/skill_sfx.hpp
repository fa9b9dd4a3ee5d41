// Skill sounds that go past the mixer and its rules.
#pragma once

#include <string>

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

/// Off, every battle and skill sound is silent.
bool SfxOn();
/// Plays the clip "ZARN_SFX/<name>" once on the skills bus; a missing one plays nothing.
void Sfx(const std::string& name, float volume);

inline int SfxPlayed = 0;

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
