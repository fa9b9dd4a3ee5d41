/*
 * Runs spells in timed pulses and answers what a spell covers. HandleSpell gathers time and calls
 * Pulse, which acts only for lightning and healing. Freeze and invisibility work through IsFrozen
 * and IsUnitCanBeSeen, which look through the battle's active spells when asked.
 */
#include "sim/step/spells.hpp"

#include <algorithm>

#include "sim/state/building_groups.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

void StrikeWithLightning(BattleState& battle, const Spell& spell) {
    for (Building& building : battle._buildings) {
        if (!building.IsStanding() || !IsBuildingCanBeAttacked(building.building.id)) {
            continue;
        }
        const double share = GetBuildingInSpellRangePercentage(spell, building);
        // Rounded up, so that any share of a positive value deals at least 1.
        const auto damage = static_cast<float>(std::ceil(share * spell.Row().pulsesValue));
        if (damage > 0.0f) {
            building.TakeDamage(damage, battle.terrain, battle);
        }
    }
}

void Pulse(BattleState& battle, const Spell& spell) {
    if (spell.spell.id == Data::SpellID::lightning) {
        StrikeWithLightning(battle, spell);
    } else if (spell.spell.id == Data::SpellID::healing) {
        for (Unit& unit : battle._units) {
            if (spell.Covers(unit.position)) {
                unit.Heal(spell.Row().pulsesValue);
            }
        }
    }
    Raise(spell.callbacks.pulseCallback, spell.spell.databaseID);
}

}  // namespace

bool HandleSpell(BattleState& battle, Spell& spell, double dt) {
    spell.palsesTimer += dt;
    if (spell.palsesTimer >= spell.Row().pulsesDuration) {
        // Subtracting keeps the surplus time, so pulses do not drift. A surplus of a whole pulse
        // or more waits for the next frame.
        spell.palsesTimer -= spell.Row().pulsesDuration;
        ++spell.palsesDone;
        Pulse(battle, spell);
    }
    spell.done = spell.palsesDone >= spell.Row().pulsesCount;
    if (spell.done) {
        Raise(spell.callbacks.doneCallback, spell.spell.databaseID);
    }
    return spell.done;
}

double GetBuildingInSpellRangePercentage(const Spell& spell, const Building& building) {
    // The building is taken as round, with its longer side as the diameter.
    const auto side =
        static_cast<float>(std::max(building.building.columns, building.building.rows));
    const float half = kCell * side * 0.5f;
    const float distance = building.worldCenterPosition.DistanceTo(spell.position);
    // Zero or more when the whole building fits inside. For radius 3 and a building 2 cells wide,
    // a distance of 2 gives 1, 3 gives 0.5, 3.5 gives 0.75, and 4 gives 0.
    const float gap = spell.Row().radius * kCell - (distance + half);
    if (gap >= 0.0f) {
        return 1.0;
    }
    return -gap < 2.0f * half ? -gap / (2.0f * half) : 0.0f;
}

bool IsFrozen(const BattleState& battle, const Building& building) {
    return std::ranges::any_of(battle._spells, [&](const Spell& spell) {
        // Any share above zero freezes the building entirely.
        return spell.IsActive(Data::SpellID::freeze) &&
               GetBuildingInSpellRangePercentage(spell, building) > 0.0;
    });
}

bool IsUnitCanBeSeen(const BattleState& battle, const Unit& unit) {
    return std::ranges::none_of(battle._spells, [&](const Spell& spell) {
        return spell.IsActive(Data::SpellID::invisibility) && spell.Covers(unit.position);
    });
}

}  // namespace Orvessa::Keepwright::Sim
