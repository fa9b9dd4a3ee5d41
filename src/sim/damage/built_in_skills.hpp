// The two timed skills that turn an ordinary blow of a hero, or of a hero building, into a stronger
// one.
#pragma once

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

/// Fires the second skill if it is ready, or else the first, and restarts its timer.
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

}  // namespace Orvessa::Keepwright::Sim
