#include "sim/step/frame.hpp"

#include <utility>

#include "sim/hero/frame_begin.hpp"
#include "sim/step/defences.hpp"
#include "sim/step/hero_buildings.hpp"
#include "sim/step/projectiles.hpp"
#include "sim/step/spells.hpp"
#include "sim/step/unit_step.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

void AdmitUnits(BattleState& battle) {
    std::vector<Unit> queue = std::exchange(battle._unitsToAdd, {});
    for (auto queued = queue.rbegin(); queued != queue.rend(); ++queued) {
        battle.unitsDeployed =
            ToInt(static_cast<double>(battle.unitsDeployed) + queued->unit.hosing);
        const Unit& unit = battle._units.emplace_back(std::move(*queued));
        Raise(unit.callbacks.spawnCallback, unit.unit.databaseID);
    }
}

void AdmitSpells(BattleState& battle) {
    std::vector<Spell> queue = std::exchange(battle._spellsToAdd, {});
    for (auto queued = queue.rbegin(); queued != queue.rend(); ++queued) {
        const Spell& spell = battle._spells.emplace_back(std::move(*queued));
        Raise(spell.callbacks.spawnCallback, spell.spell.databaseID, spell.spell.id,
              spell.positionOnGrid(), spell.Row().radius);
    }
}

void StepBuildings(BattleState& battle) {
    for (int index = 0; index < Count(battle._buildings); ++index) {
        const Building& building = battle._buildings[index];
        if (!building.IsStanding() || building.zarnStunT > 0.0) {
            continue;
        }
        const double dt = building.zarnSlow > 0.0 ? kFrameSeconds / 2.0 : kFrameSeconds;
        if (building.IsZarnMaster()) {
            ZarnHandleMaster(battle, index, dt);
        } else if (building.building.targetType != Data::BuildingTargetType::none) {
            HandleBuilding(battle, index, dt);
        }
    }
}

void StepUnits(BattleState& battle) {
    for (int index = 0; index < Count(battle._units); ++index) {
        Unit& unit = battle._units[index];
        if (!unit.IsAlive()) {
            continue;
        }
        if (unit.unit.zarnSkillCooldown > 0.0f) {
            unit.zarnSkillTimer += kFrameSeconds;
        }
        if (unit.unit.zarnSkill2Cooldown > 0.0f) {
            unit.zarnSkill2Timer += kFrameSeconds;
        }
        if (unit.target < 0) {
            ++battle.stats.idleUnitFrames;
        }
        HandleUnit(battle, index, kFrameSeconds);
    }
}

void StepSpells(BattleState& battle) {
    for (Spell& spell : battle._spells) {
        if (!spell.done) {
            HandleSpell(battle, spell, kFrameSeconds);
        }
    }
}

}  // namespace

void ExecuteFrame(BattleState& battle) {
    AdmitUnits(battle);
    AdmitSpells(battle);
    ZarnBeginFrame(battle);
    StepBuildings(battle);
    StepUnits(battle);
    StepSpells(battle);
    AdvanceProjectiles(battle);
    ++battle.frameCount;
}

}  // namespace Orvessa::Keepwright::Sim
