// The last link of `CombatHooks::showCast`.
#pragma once

#include "combat/hooks.hpp"

namespace Orvessa::Keepwright::Combat {

/// The figure strikes, with the skill's own clip if it is a 3D one that has it, and the skill's
/// effect profile plays when that clip lets go.
bool ShowByProfile(const HeroCast& cast);

/// The flat figure turns to the cast's point and attacks, unless it casts on itself.
void FaceAndStrike(const HeroCast& cast);

}  // namespace Orvessa::Keepwright::Combat
