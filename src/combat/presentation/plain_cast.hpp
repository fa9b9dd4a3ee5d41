// A cast as its skill's effect profile describes it, unless the 3D skills draw it.
#pragma once

#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright::Combat {

/// The figure strikes, with the skill's own clip if it is a 3D one that has it, and the skill's
/// effect plays when that clip lets go. Shows nothing without a figure.
void ShowPlainCast(const HeroCast& cast);

/// The flat figure turns to the cast's point and attacks, unless it casts on itself.
void FaceAndStrike(const HeroCast& cast);

}  // namespace Orvessa::Keepwright::Combat
