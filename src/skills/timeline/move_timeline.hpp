// Presents the three fixed skills of the modular hero: see docs/skills.md.
#pragma once

#include <optional>

#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

/// Has them follow the signals of the figures.
void InstallMoveTimeline();

// ---- Two bursts for the labs, whatever the options say

void StressContact(const ZARN_Char3D& hero, Vec3 at);
/// The apparition of the hero's skill, timed to a blow so many seconds from now.
void DharmaStudy(ZARN_Char3D& hero, bool avatar, std::optional<float> contact = {});

// Counted for the test tools.
inline int Casts = 0;
inline int Contacts = 0;
inline int DeferredShown = 0;

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
