// The hero's skills: definitions, progress and loadout.
#pragma once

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

}  // namespace Orvessa::Keepwright
