// Sends dragons.
#pragma once

#include <span>

#include "skills/toolkit/seq.hpp"
#include "skills/voz_eved/dragon/dragon_kinds.hpp"

namespace Orvessa::Keepwright::Skills {

/// One to three at one target, of which an eruption has two at least.
void CbDragon(const SkillCast& cast, DragonKind kind, int count);

/// One target of a fan.
struct FanTarget {
    Vec3 to2{0};            ///< in the 2D view
    Handle<Node> follow{};  ///< where it stands by the time the dragon sets out; may be empty
};
/// The first two are of the main length, in dragon lengths, and the others of the small one.
struct FanLengths {
    float main = 1;
    float small = 0.62f;
};
void CbDragonFan(Handle<ZARN_Char3D> hero, std::span<const FanTarget> targets,
                 const FanLengths& lengths = {});

/// How many come at a skill's level.
int HangLongCount(int level);

/// The steps of the two skills.
bool HangLong(Seq& fx);
bool TiemLong(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
