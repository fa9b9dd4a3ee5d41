// The hero's skill slots and their target modes.
#pragma once

#include <array>
#include <string_view>

#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

/// The target modes of a skill. They travel as numbers.
namespace ZarnTarget {
inline constexpr int SELF = 0;
inline constexpr int AUTO_TARGET = 1;
inline constexpr int TARGET_ENEMY = 2;
inline constexpr int TARGET_ALLY = 3;
inline constexpr int TARGET_GROUND = 4;
inline constexpr int DIRECTIONAL = 5;
inline constexpr int CONE = 6;
inline constexpr int LINE = 7;
inline constexpr int CIRCLE = 8;

inline constexpr std::array<std::string_view, 9> NAME = {
    "SELF",        "AUTO_TARGET", "TARGET_ENEMY", "TARGET_ALLY", "TARGET_GROUND",
    "DIRECTIONAL", "CONE",        "LINE",         "CIRCLE"};

/// Whether a cast needs a point or a direction from the player.
constexpr bool NeedsAim(int mode) {
    return mode >= TARGET_GROUND && mode <= CIRCLE;
}
}  // namespace ZarnTarget

/// One skill slot of the hero. Distances are in cells, times in seconds, `Pct` fields from 0 to
/// 100; 0 switches an effect off.
struct ZarnHeroSlot {
    std::string skillId;  ///< empty: the slot is empty
    std::string name;
    std::string iconId;
    std::string vfxProfile;
    int level = 1;

    int targetMode = 1;  ///< a `ZarnTarget` value
    float cooldown = 5.0f;
    float cost = 0.0f;  ///< skill resource spent
    float mult = 1.0f;  ///< a hit deals the hero's damage * mult + flat
    float flat = 0.0f;
    float cap = 0.0f;  ///< bound of that damage when positive
    float castRange = 4.0f;
    float radius = 0.0f;
    float lineLength = 0.0f;
    float lineWidth = 0.0f;
    float healPct = 0.0f;
    float castTime = 0.3f;
    bool castWhileMoving = true;
    float bodyLock = 0.0f;  ///< the hero cannot move this long after the cast

    float dashCells = 0.0f;
    float hastePct = 0.0f;  ///< attack-speed bonus for `buffSec`
    float slowSec = 0.0f;
    float buffPct = 0.0f;  ///< damage bonus for the hero and allies
    float buffSec = 0.0f;
    float allyRadius = 0.0f;  ///< allies within it share heals and buffs
    bool autoCast = true;     ///< state at the start of a battle
    int hitCount = 1;         ///< full-damage hits a target

    float dotPct = 0.0f;  ///< damage over time each second, of the hero's damage
    float dotSec = 0.0f;
    int dotKind = 0;  ///< 1 and 2 look different, 3 is not shown
    float stunSec = 0.0f;
    float weakenPct = 0.0f;
    float weakenSec = 0.0f;
    float rootSec = 0.0f;
    float lifestealPct = 0.0f;
    float shieldPct = 0.0f;
    float shieldSec = 0.0f;
    float moveBuffPct = 0.0f;
    float moveBuffSec = 0.0f;
    float alahanSec = 0.0f;  ///< damage taken is reflected this long
    float reviveSec = 0.0f;  ///< one lethal hit is survived within this time
    float revivePct = 0.0f;  ///< health after that; 40 when 0 or less
    float manaPct = 0.0f;    ///< skill resource restored
    float allyHealPct = 0.0f;
    float cleanse = 0.0f;   ///< positive: removes stun, root and slow
    float evadeSec = 0.0f;  ///< every hit is evaded this long

    float critPct = 0.0f;
    float critMult = 1.5f;
    int extraHits = 0;
    float extraHitPct = 0.0f;  ///< damage of each extra hit, of a full one
};
RECORD(ZarnHeroSlot, skillId, name, iconId, vfxProfile, level, targetMode, cooldown, cost, mult,
       flat, cap, castRange, radius, lineLength, lineWidth, healPct, castTime, castWhileMoving,
       bodyLock, dashCells, hastePct, slowSec, buffPct, buffSec, allyRadius, autoCast, hitCount,
       dotPct, dotSec, dotKind, stunSec, weakenPct, weakenSec, rootSec, lifestealPct, shieldPct,
       shieldSec, moveBuffPct, moveBuffSec, alahanSec, reviveSec, revivePct, manaPct, allyHealPct,
       cleanse, evadeSec, critPct, critMult, extraHits, extraHitPct);

}  // namespace Orvessa::Keepwright::Data
