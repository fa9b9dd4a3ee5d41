// The fire that dragons bring.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// The flare in the hand; with `eruption`, the ground there breaks open too.
void FlashOfRelease(const Seq& fx, Vec3 hand, const std::optional<Vec3>& eruption);
void WarnOfEruption(const Seq& fx, Vec3 ground);

struct DragonBlow {
    Vec3 at{0};
    float q = 1;         ///< how strong it is
    bool smokes = true;  ///< a single puff otherwise
    bool isHeard = true;
};
/// A dragon strikes.
void CbContact(const Seq& fx, const DragonBlow& blow);
void FirePillar(const Seq& fx, Vec3 foot);
/// Two flames that burn on where the dragon struck.
void LightFlames(const Seq& fx, Vec3 ground);
/// Sparks and smoke for three seconds. `age` is the time since the blow.
void BurnGround(const Seq& fx, Vec3 at, float age);

}  // namespace Orvessa::Keepwright::Skills
