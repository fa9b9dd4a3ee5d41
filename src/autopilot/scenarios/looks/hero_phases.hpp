// Pictures of the hero: in the choice of a sect, in its gear, and at work.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// A newcomer's choice; `RoChoose` can look at every sect before it joins one.
Steps VrNew(Autopilot& run);
Steps RoChoose(Autopilot& run);
/// What is left of that after a restart.
Steps RoVerify(Autopilot& run);

/// The gear screen, in four sets and at rest.
Steps VrGear(Autopilot& run);
Steps VrIdle(Autopilot& run);

/// The hero's 3D figure at work: standing, walking in all directions, striking and casting.
Steps Vr3D(Autopilot& run);
/// Three blows that it strikes by itself.
Steps Vr3DHit(Autopilot& run);
/// Its three skills that have clips of their own, and what they cost. With "-zarn3dskill 1".
Steps Vr3DSkill(Autopilot& run);

// ---- The hero as a sprite: see `VrBattle` and `VrDirs`

Steps VrBattle1(Autopilot& run);
Steps VrBattle2(Autopilot& run);
Steps RoBattle(Autopilot& run);
Steps RoDirs(Autopilot& run);
/// Of a visual that an option names.
Steps VrDirsOfOption(Autopilot& run);

}  // namespace Orvessa::Keepwright
