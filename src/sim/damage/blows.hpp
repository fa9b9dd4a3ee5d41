// A blow before it lands: what the fighter's two timed skills make of it, and what chance does.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// A damage, held to `cap` when that is positive.
inline float Capped(float damage, float cap) {
    return cap > 0.0f && damage > cap ? cap : damage;
}

struct Blow {
    float damage = 0.0f;
    float splash = 0.0f;
    int slot = 0;  ///< 0 for a basic attack, else the skill
};

/// An ordinary blow of a hero or a hero building, or the stronger one that a timed skill turns it
/// into. Fires the second skill if it is ready, or else the first, and restarts its timer.
/// `Fighter` is a unit or a building, and `Record` its record.
template <class Fighter, class Record>
Blow NextBlow(Fighter& fighter, const Record& record, float damage) {
    if (record.zarnSkill2Cooldown > 0.0f && fighter.zarnSkill2Timer >= record.zarnSkill2Cooldown) {
        fighter.zarnSkill2Timer = 0.0;
        return {.damage = Capped(record.zarnSkill2Mult * damage + record.zarnSkill2Flat,
                                 record.zarnSkillCap),
                .splash = record.zarnSkill2Splash,
                .slot = 2};
    }
    if (record.zarnSkillCooldown > 0.0f && fighter.zarnSkillTimer >= record.zarnSkillCooldown) {
        fighter.zarnSkillTimer = 0.0;
        return {.damage = Capped(record.zarnSkillMult * damage + record.zarnSkillFlat,
                                 record.zarnSkillCap),
                .splash = record.zarnSkillSplash,
                .slot = 1};
    }
    return {.damage = damage};
}

/// The share of a skill that its splash deals.
inline constexpr float kSkillSplashShare = 0.5f;

/// The simulation's only source of chance: a hash of who is involved, and of the frame. 0 to 99.
int ZarnRoll100(int frameCount, int b, int i, int hero);

/// Whether the unit's gear lets it dodge a hit from a building (-1 for none).
bool RollGearDodge(BattleState& battle, int unit, int attackingBuilding);

/// The damage of a unit's own attack, after its gear's chance of a critical hit.
float RollAttackCritical(BattleState& battle, int unit, float damage);

/// The damage of one hit of a skill, after the skill's chance of a critical hit or else the gear's.
float RollSkillCritical(BattleState& battle, const Data::ZarnHeroSlot& slot, int hero, int building,
                        int hitNumber, float damage);

}  // namespace Orvessa::Keepwright::Sim
