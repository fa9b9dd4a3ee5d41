/*
 * Settles by chance whether a unit dodges and whether an attack or a skill's hit turns critical.
 * Each roll is a hash of the frame, those involved and fixed offsets. There is no generator state
 * to advance, so equal inputs roll alike in whatever order the functions are called.
 */
#include "sim/damage/blows.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

// Offsets that keep the rolls of different decisions apart within one frame.
constexpr int kDodgeUnitSalt = 577;
constexpr int kDodgeSalt = 13;
constexpr int kGearUnitSalt = 911;
constexpr int kGearAttackSalt = 7;
constexpr int kGearHitSalt = 50;

float RollGearCritical(BattleState& battle, const Data::Unit& gear, int building, int roll,
                       float damage) {
    constexpr float kUsualFactor = 1.5f;
    if (gear.zarnCritPct <= 0) {
        return damage;
    }
    ++battle.stats.zarnGearRolls;
    // A roll must lie below the chance: at 25, rolls 0 to 24 succeed; at 100, all do.
    if (roll >= gear.zarnCritPct) {
        return damage;
    }
    damage *= gear.zarnCritMul > 1.0f ? gear.zarnCritMul : kUsualFactor;
    ++battle.stats.zarnGearCrits;
    battle.RaiseEvent(HeroEvent::kCritical, building, damage);
    return damage;
}

}  // namespace

// Works in unsigned numbers because their overflow wraps by definition, whereas overflow of `int`
// is undefined.
int ZarnRoll100(int frameCount, int b, int i, int hero) {
    constexpr std::uint32_t kPrimes[] = {0x9E3779B1, 0x85EBCA77, 0xC2B2AE3D, 0x27D4EB2F};
    const auto bits = [](int value) { return static_cast<std::uint32_t>(value); };
    std::uint32_t hash = (bits(frameCount) * kPrimes[0]) ^ ((bits(b) + 1) * kPrimes[1]) ^
                         ((bits(i) + 7) * kPrimes[2]) ^ ((bits(hero) + 3) * kPrimes[3]);
    hash ^= hash >> 15;
    hash *= kPrimes[1];
    hash ^= hash >> 13;
    hash *= kPrimes[2];
    hash ^= hash >> 16;
    return static_cast<int>(hash % 100);
}

bool RollGearDodge(BattleState& battle, int unit, int attackingBuilding) {
    const int chance = battle._units[unit].unit.zarnDodgePct;
    if (chance <= 0) {
        return false;
    }
    ++battle.stats.zarnGearRolls;
    return ZarnRoll100(battle.frameCount, attackingBuilding, unit + kDodgeUnitSalt, kDodgeSalt) <
           chance;
}

float RollAttackCritical(BattleState& battle, int unit, float damage) {
    const Unit& attacker = battle._units[unit];
    const int roll =
        ZarnRoll100(battle.frameCount, attacker.target, unit + kGearUnitSalt, kGearAttackSalt);
    return RollGearCritical(battle, attacker.unit, attacker.target, roll, damage);
}

// The skill's own chance goes first, and only a miss lets the gear roll, so one hit never gets
// both factors.
float RollSkillCritical(BattleState& battle, const Data::ZarnHeroSlot& slot, int hero, int building,
                        int hitNumber, float damage) {
    if (slot.critPct >
        static_cast<float>(ZarnRoll100(battle.frameCount, building, hitNumber, hero))) {
        damage *= slot.critMult;
        ++battle.stats.zarnCrits;
        battle.RaiseEvent(HeroEvent::kCritical, building, damage);
        return damage;
    }
    // The offsets give a fresh roll. With the first one used again, a gear chance no higher than
    // the skill's could never succeed after the skill's miss.
    const int roll =
        ZarnRoll100(battle.frameCount, building, hitNumber + kGearHitSalt, hero + kGearUnitSalt);
    return RollGearCritical(battle, battle._units[hero].unit, building, roll, damage);
}

}  // namespace Orvessa::Keepwright::Sim
