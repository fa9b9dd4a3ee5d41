// The hero's skills: definitions, progress, loadout, and the slots that a battle knows.
#pragma once

#include <array>
#include <string_view>

#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// One condition of an upgrade, and whether it is met.
struct ZarnRequirement {
    std::string text;
    bool met = false;
};
RECORD(ZarnRequirement, text, met);

/// One level of a skill.
struct ZarnSkillLevel {
    int level = 1;
    float cooldown = 0.0f;  ///< seconds
    float damageMult = 1.0f;
    float splash = 0.0f;
    int reqSectLevel = 1;
    int costGold = 0;
    int costElixir = 0;
    int costVoHoc = 0;  ///< martial-study points
    float attackPct = 0.0f;
    std::string desc;
};
RECORD(ZarnSkillLevel, level, cooldown, damageMult, splash, reqSectLevel, costGold, costElixir,
       costVoHoc, attackPct, desc);

/// A skill's definition.
struct ZarnSkillDef {
    std::string id;
    std::string name;
    std::string logicId;
    std::string animationId;
    std::string effectId;
    std::string iconId;
    std::string type = "active";  ///< or "passive"
    std::string requiredWeapon;
    std::string manualKey;  ///< key of the manual that teaches it
    std::string sourceRef;
    std::vector<ZarnSkillLevel> levels;
    std::string skillClass;  ///< ACTIVE, PASSIVE, INTERNAL, AURA or AUTO_TRIGGER
    std::string sectId;
    std::string routeId;

    int targetMode = 1;  ///< a `ZarnTarget` value
    float castRange = 2.0f;
    float radius = 0.0f;
    float lineLength = 0.0f;
    float lineWidth = 0.0f;
    float healPct = 0.0f;
    float castTime = 0.3f;  ///< seconds
    bool castWhileMoving = true;
    float cost = 0.0f;
    std::string vfxProfile;
    bool devOnly = false;
    std::string tags;
    float slowSec = 0.0f;
    float buffPct = 0.0f;
    float buffSec = 0.0f;
    float allyRadius = 0.0f;
    float autoHealPct = 0.0f;
    float autoHealBelow = 0.0f;
    float autoHealCd = 0.0f;
    float auraHpPct = 0.0f;

    /// `skillClass`, or what `type` implies when that is empty.
    std::string Class() const {
        if (!skillClass.empty()) {
            return skillClass;
        }
        return type == "passive" ? "PASSIVE" : "ACTIVE";
    }
};
RECORD(ZarnSkillDef, id, name, logicId, animationId, effectId, iconId, type, requiredWeapon,
       manualKey, sourceRef, levels, skillClass, sectId, routeId, targetMode, castRange, radius,
       lineLength, lineWidth, healPct, castTime, castWhileMoving, cost, vfxProfile, devOnly, tags,
       slowSec, buffPct, buffSec, allyRadius, autoHealPct, autoHealBelow, autoHealCd, auraHpPct);

/// A skill as far as the player has learned it.
struct ZarnSkillState {
    std::optional<ZarnSkillDef> def;
    bool learned = false;
    std::vector<std::string> lockReasons;
    bool usableNow = true;
    int level = 1;
    int maxLevel = 1;
    std::vector<ZarnRequirement> nextRequirements;
    bool canUpgrade = false;
};
RECORD(ZarnSkillState, def, learned, lockReasons, usableNow, level, maxLevel, nextRequirements,
       canUpgrade);

/// The skill ids in the slots of each class.
struct ZarnLoadoutView {
    std::vector<std::string> active;
    std::vector<std::string> passive;
    std::vector<std::string> internalSlots;
    std::vector<std::string> aura;
    std::vector<bool> activeAuto;  ///< automatic casting of each active slot
};
RECORD(ZarnLoadoutView, active, passive, internalSlots, aura, activeAuto);

namespace Data {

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

}  // namespace Data

}  // namespace Orvessa::Keepwright
