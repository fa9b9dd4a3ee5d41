// What the 3D figures look like: the hero in its gear, its effects, the sects and the troops.
#pragma once

#include "autopilot/scenarios/looks/hero_phases.hpp"
#include "autopilot/scenarios/looks/stage_phases.hpp"
#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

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
/// The same light on the hero, people, troops and a defending master.
Steps RunLook(Autopilot& run);
/// Films the town's own master in the replay of the latest raid.
Steps Replay3D(Autopilot& run);

inline constexpr PhaseRow kLookPhases[] = {
    // Gear in battle
    {"e2_persist", E2Persist},
    {"e2_xctx", E2CrossContext},
    {"e4_sets", E4Sets},
    {"e4_set", E4SetOnly},
    // The gear screen
    {"e25_cs", E25CharScreen},
    {"e3_wpn", E3WeaponScreen},
    {"sp3_cs", Sp3CharScreen},
    {"efk_bake", EfkBake},
    {"efk_ncbake", EfkNcBake},
    // Any other of those names
    {"e2_* e25_*", E2Equip},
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
