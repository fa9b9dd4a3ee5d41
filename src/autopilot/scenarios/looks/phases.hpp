// What the 3D figures look like: the hero in its gear, its effects, the sects and the troops.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/phase_row.hpp"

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

// ---- The hero in battle looks like its gear

/// Changes gear piece by piece.
Steps E2Equip(Autopilot& run);
/// After a restart.
Steps E2Persist(Autopilot& run);
/// Three outfits on the gear screen and in battle, and then six whole sets.
Steps E2CrossContext(Autopilot& run);
Steps E4Sets(Autopilot& run);
/// Only puts a set on.
Steps E4SetOnly(Autopilot& run);

// ---- Films of the gear screen's hero

Steps E25CharScreen(Autopilot& run);
Steps E3WeaponScreen(Autopilot& run);
Steps Sp3CharScreen(Autopilot& run);
/// The seals of the sects, and then chosen effects.
Steps EfkBake(Autopilot& run);
Steps EfkNcBake(Autopilot& run);

// ---- Stills

/// Each sect's hero, as a newcomer chooses between them.
Steps SectSelect3D(Autopilot& run);
Steps RunTroopSnap(Autopilot& run);
/// How each sect's hero holds its weapon.
Steps RunGripShots(Autopilot& run);
/// The hero, people, troops and a defending master in one light.
Steps RunLook(Autopilot& run);
/// Films the town's own master in the replay of the latest raid.
Steps Replay3D(Autopilot& run);

inline constexpr PhaseRow kLookPhases[] = {
    // Gear in battle
    {"e2_persist", E2Persist, Verdict::ByPhase},
    {"e2_xctx", E2CrossContext, Verdict::ByPhase},
    {"e4_sets", E4Sets},
    {"e4_set", E4SetOnly},
    // The gear screen
    {"e25_cs", E25CharScreen, Verdict::ByPhase},
    {"e3_wpn", E3WeaponScreen},
    {"sp3_cs", Sp3CharScreen},
    {"efk_bake", EfkBake},
    {"efk_ncbake", EfkNcBake},
    // Any other of those names
    {"e2_* e25_*", E2Equip, Verdict::ByPhase},
    // Stills
    {"sel3d", SectSelect3D},
    {"troop_snap", RunTroopSnap},
    {"grip_shots", RunGripShots},
    {"look_flow", RunLook},
    {"rp3d", Replay3D},
    // The hero in battle
    {"vr_3dnative", Vr3DNative},
    {"vr_3dreview", Vr3DReview},
    {"vr_3dcarry", Vr3DCarry},
    {"vr_3datk", Vr3DAtk},
    {"vr_3darm", Vr3DArm},
    {"vr_3dshot", Vr3DShot},
    {"vr_3ddragon", Vr3DDragon},
    {"vr_3ddharma", Vr3DDharma},
    {"vr_3dperf", Vr3DPerf},
    {"vr_3d", Vr3D},
    {"vr_3dhit", Vr3DHit},
    {"vr_3dskill", Vr3DSkill},
    // The hero as a sprite
    {"vr_dirs", VrDirsOfOption},
    {"ro_dirs", RoDirs},
    {"vr_battle1", VrBattle1},
    {"vr_battle2", VrBattle2},
    {"ro_battle", RoBattle},
    // A newcomer's choice, and the hero's gear
    {"vr_new", VrNew},
    {"ro_choose", RoChoose},
    {"ro_verify", RoVerify},
    {"vr_gear", VrGear},
    {"vr_idle", VrIdle},
};

}  // namespace Orvessa::Keepwright
