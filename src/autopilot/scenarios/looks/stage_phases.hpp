// The hero's 3D figure in the first stronghold, posed and filmed for review.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// From four sides: the idle pose, the walk and the attack, whose blade is measured.
Steps Vr3DNative(Autopilot& run);
/// Standing, walking and attacking, as a player sees it.
Steps Vr3DReview(Autopilot& run);
/// How low the hero carries its blade.
Steps Vr3DCarry(Autopilot& run);
/// The normal attack, from five sides.
Steps Vr3DAtk(Autopilot& run);
/// Six moments of every skill clip and of the attack, from three sides.
Steps Vr3DArm(Autopilot& run);
/// One still, and what the figure is made of.
Steps Vr3DShot(Autopilot& run);
/// The dragon of flat pictures, on its way to a building.
Steps Vr3DDragon(Autopilot& run);
/// The apparition behind the hero, and the blow without it.
Steps Vr3DDharma(Autopilot& run);
/// One hero, then five, then ten, for the log of the frame rate.
Steps Vr3DPerf(Autopilot& run);

}  // namespace Orvessa::Keepwright
