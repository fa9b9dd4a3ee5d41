// The moments of a 3D hero's attacks and skills, for the layers that draw effects at them.
#pragma once

#include <string_view>

#include "core/signal.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// A listener keeps `rig.figure`, never the rig.
namespace AttackEvents {

// ---- The fixed skills, by their index from SK_A
inline Signal<HeroRig&, int> fixedSkillBegan;
/// With the time in its clip, and the frame's step.
inline Signal<HeroRig&, int, float, float> fixedSkillTicked;
inline Signal<HeroRig&, int> fixedSkillLanded;
inline Signal<HeroRig&, int> fixedSkillEnded;

// ---- The sects
/// With the clip's full name, and its target in the 2D view.
inline Signal<HeroRig&, std::string_view, Vec3> sectSkillStarted;
/// Any attack or skill of the spear sect, at its first frame.
inline Signal<HeroRig&> spearClipStarted;
/// See `TvEvents`.
inline Signal<HeroRig&, std::string_view> spearEvent;

/// In the 2D view.
struct SpearStrike {
    Vec3 tip{0};
    Vec3 direction{0};
    bool isOfSkill = false;  ///< one of the thrusts of `SectPlayAttack`
};
inline Signal<const SpearStrike&> spearStruck;

// ---- The modular hero
inline Signal<HeroRig&> swingStarted;
/// With the point of contact in its room, and the blade's direction.
inline Signal<HeroRig&, Vec3, Vec3> bladeLanded;

}  // namespace AttackEvents

/// The moments of the charged crescent. Points are in the 2D view.
namespace CrescentEvents {

/// With the stage's name in the latency log.
inline Signal<std::string_view> stageReached;
/// The wave leaves this point of the blade, with the hero facing that way.
inline Signal<Vec3, Vec2> peeled;
/// It reaches a target that stands there; true for the cast's first.
inline Signal<Vec3, bool> struck;

}  // namespace CrescentEvents

}  // namespace Orvessa::Keepwright
