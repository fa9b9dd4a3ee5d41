// Units, spells, and which troop kinds a player has learned.
#pragma once

#include "data/hero_skill.hpp"
#include "data/kinds.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright {

namespace Data {

/// One unit of the army, or the hero. Distances are in cells, times in seconds, `Pct` fields from 0
/// to 100.
struct Unit {
    UnitID id = UnitID::barbarian;
    int level = 0;
    std::int64_t databaseID = 0;  ///< the hero has `zarnHeroDatabaseID`
    int zarnStartHealth = 0;      ///< an injured hero's health; 0: full
    int hosing = 1;               ///< housing space taken (spelt so on the wire)
    bool trained = false;
    bool ready = false;  ///< housed and available for battle
    int health = 0;
    int trainTime = 0;
    float trainedTime = 0.0f;
    float moveSpeed = 1.0f;
    float attackSpeed = 1.0f;  ///< seconds between attacks
    float attackRange = 1.0f;
    float damage = 1.0f;
    float splashRange = 0.0f;
    float rangedSpeed = 5.0f;  ///< projectile speed, cells a second
    TargetPriority priority = TargetPriority::none;
    UnitMoveType movement = UnitMoveType::ground;
    float priorityMultiplier = 1.0f;  ///< damage factor against the preferred kind

    float zarnSkillCooldown = 0.0f;  ///< 0: no first built-in skill
    float zarnSkillMult = 1.0f;
    float zarnSkillSplash = 0.0f;
    int zarnSkillLevel = 0;
    std::string zarnVisual;  ///< the hero's look, composed by the server
    std::string zarnSect;
    float zarnSkill2Cooldown = 0.0f;  ///< 0: no second built-in skill
    float zarnSkill2Mult = 1.0f;
    float zarnSkill2Splash = 0.0f;
    int zarnSkill2Level = 0;
    std::string zarnSkillFx;
    std::string zarnSkill2Fx;
    std::string zarnSkillName;
    std::string zarnSkill2Name;
    float zarnSkillFlat = 0.0f;
    float zarnSkill2Flat = 0.0f;
    float zarnSkillCap = 0.0f;  ///< bound of a skill hit; 0 or less: none

    int zarnElement = 0;  ///< 0 none, or 1 to 5
    float zarnElemPower = 0.0f;
    int zarnWeaponElem = 0;
    float zarnWeaponElemRatio = 0.0f;
    float zarnWeaponFx = 0.0f;  ///< strength of the weapon element's extra effect
    int zarnCritPct = 0;
    float zarnCritMul = 1.5f;
    int zarnDodgePct = 0;
    int zarnResistElem = 0;
    float zarnResistPct = 0.0f;

    std::vector<ZarnHeroSlot> zarnSlots;  ///< commands address them by index, 0 to 3
    float zarnResourceMax = 0.0f;
    float zarnResourceRegen = 0.0f;  ///< a second
    std::vector<std::string> zarnPassiveIds;
    float zarnAutoHealPct = 0.0f;
    float zarnAutoHealBelow = 0.0f;  ///< fraction of `health` below which the heal fires
    float zarnAutoHealCd = 0.0f;     ///< cooldown of that heal
    float zarnBasicMul = 1.0f;       ///< factor of basic attacks when positive
    float zarnAuraDotPct = 0.0f;     ///< burns enemy buildings in the aura
    float zarnAuraRegenPct = 0.0f;   ///< heals allies in the aura each second
    float zarnAuraRadius = 0.0f;
    std::string zarnBasicVfx;
    std::string zarnRoute;  ///< with `zarnSect` it names the hero's model; old replays lack it
};
RECORD(Unit, id, level, databaseID, zarnStartHealth, hosing, trained, ready, health, trainTime,
       trainedTime, moveSpeed, attackSpeed, attackRange, damage, splashRange, rangedSpeed, priority,
       movement, priorityMultiplier, zarnSkillCooldown, zarnSkillMult, zarnSkillSplash,
       zarnSkillLevel, zarnVisual, zarnSect, zarnSkill2Cooldown, zarnSkill2Mult, zarnSkill2Splash,
       zarnSkill2Level, zarnSkillFx, zarnSkill2Fx, zarnSkillName, zarnSkill2Name, zarnSkillFlat,
       zarnSkill2Flat, zarnSkillCap, zarnElement, zarnElemPower, zarnWeaponElem,
       zarnWeaponElemRatio, zarnWeaponFx, zarnCritPct, zarnCritMul, zarnDodgePct, zarnResistElem,
       zarnResistPct, zarnSlots, zarnResourceMax, zarnResourceRegen, zarnPassiveIds,
       zarnAutoHealPct, zarnAutoHealBelow, zarnAutoHealCd, zarnBasicMul, zarnAuraDotPct,
       zarnAuraRegenPct, zarnAuraRadius, zarnBasicVfx, zarnRoute);

/// One level of a spell kind. Times are in seconds.
struct ServerSpell {
    std::int64_t databaseID = 0;
    SpellID id = SpellID::lightning;
    int level = 0;
    int requiredGold = 0;
    int requiredElixir = 0;
    int requiredGems = 0;
    int requiredDarkElixir = 0;
    int brewTime = 0;
    int housing = 1;
    float radius = 0.0f;  ///< cells
    int pulsesCount = 0;
    float pulsesDuration = 0.0f;  ///< seconds between pulses
    float pulsesValue = 0.0f;     ///< damage, heal or boost, by kind
    float pulsesValue2 = 0.0f;
    int researchTime = 0;
    int researchGold = 0;
    int researchElixir = 0;
    int researchDarkElixir = 0;
    int researchGems = 0;
    int researchXp = 0;
};
RECORD(ServerSpell, databaseID, id, level, requiredGold, requiredElixir, requiredGems,
       requiredDarkElixir, brewTime, housing, radius, pulsesCount, pulsesDuration, pulsesValue,
       pulsesValue2, researchTime, researchGold, researchElixir, researchDarkElixir, researchGems,
       researchXp);

/// One brewed or brewing spell of the player.
struct Spell {
    std::int64_t databaseID = 0;
    SpellID id = SpellID::lightning;
    int level = 0;
    int hosing = 1;  ///< only carried; `housing` counts
    bool brewed = false;
    bool ready = false;
    int brewTime = 0;  ///< seconds
    float brewedTime = 0.0f;
    int housing = 1;
    std::optional<ServerSpell> server;  ///< its level's row, filled before a cast
};
RECORD(Spell, databaseID, id, level, hosing, brewed, ready, brewTime, brewedTime, housing, server);

}  // namespace Data

/// The first field of a request `TROOPLAB`.
enum class TroopLabOperation { State = 1, Learn = 2 };

/// Kinds are `UnitID` names. The four lists after `ids` are parallel to it.
struct ZarnTroopLabState {
    bool hasResult = false;  ///< this answers a request to learn
    bool ok = false;
    std::string message;
    std::vector<std::string> learned;
    std::vector<std::string> ids;  ///< the kinds that can be learned
    std::vector<int> unlockGold;
    std::vector<int> unlockFood;
    std::vector<int> needTH;  ///< town-hall level
    std::vector<int> needBarracks;
    int townHall = 0;
    int barracks = 0;
    int lab = 0;  ///< 0 without a laboratory
};
RECORD(ZarnTroopLabState, hasResult, ok, message, learned, ids, unlockGold, unlockFood, needTH,
       needBarracks, townHall, barracks, lab);

}  // namespace Orvessa::Keepwright
