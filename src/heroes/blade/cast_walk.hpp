// How far a hero slides along while it attacks, and how that is shortened.
#pragma once

namespace Orvessa::Keepwright {

class HeroRig;

/// In every frame; only the player's hero is counted, into `bladeStats`.
void RndCastWalkCount(const HeroRig& rig);

/// The action's time step, hurried while a walking hero winds up for a skill.
float RndWindupDt(const HeroRig& rig, float step);

}  // namespace Orvessa::Keepwright
