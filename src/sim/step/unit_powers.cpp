/*
 * Works out a unit's damage and speed from its record, the active spells and its own timed
 * effects, without changing the battle.
 */
#include "sim/step/unit_powers.hpp"

namespace Orvessa::Keepwright::Sim {

float GetUnitDamage(const BattleState& battle, const Unit& unit) {
    float damage = unit.unit.damage;
    for (const Spell& spell : battle._spells) {
        if (spell.IsActive(Data::SpellID::rage)) {
            // Taken from the base, so rages add up: two of 0.5 turn 20 into 40, not 45.
            damage += unit.unit.damage * spell.Row().pulsesValue;
        }
    }
    return unit.zarnBuffT > 0.0 ? damage * (1.0f + unit.zarnBuffPct) : damage;
}

float GetUnitMoveSpeed(const BattleState& battle, const Unit& unit) {
    float speed = unit.unit.moveSpeed;
    for (const Spell& spell : battle._spells) {
        if (spell.IsActive(Data::SpellID::rage)) {
            speed += spell.Row().pulsesValue2;
        } else if (spell.IsActive(Data::SpellID::haste)) {
            speed += spell.Row().pulsesValue;
        }
    }
    if (unit.zarnSlow > 0.0) {
        // Halves the spell gains too: 2 plus 1 becomes 1.5.
        speed *= 0.5f;
    }
    return unit.zarnMoveBuffT > 0.0 ? speed * (1.0f + unit.zarnMoveBuffPct) : speed;
}

}  // namespace Orvessa::Keepwright::Sim
