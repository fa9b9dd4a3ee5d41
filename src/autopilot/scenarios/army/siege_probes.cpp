/*
 * Answers questions about the battle on show from two sources: SiegeUnit and CountAlive read the
 * field of the battle screen, the others read the simulation. The latter build on one another,
 * SimTarget on TargetOf and that on SimUnit, so a missing battle or a bad index passes up as null
 * and ends as "-". Nothing is kept between calls, so each answer holds for the moment of asking.
 */
#include "autopilot/scenarios/army/siege_probes.hpp"

#include <algorithm>

#include "autopilot/steps/battle_probes.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Probe {

Handle<BattleUnit> SiegeUnit(Data::UnitID kind) {
    for (const Handle<BattleUnit>& figure : UI_Battle::instanse->field.unitsOnGrid) {
        if (figure && figure->data.id == kind) {
            return figure;
        }
    }
    return {};
}

const Battle::Unit* SimUnit(int index) {
    const auto battle = Sim();
    return battle && InRange(index, battle->_units) ? &battle->_units[index] : nullptr;
}

const Battle::Building* TargetOf(int index) {
    const Battle::Unit* unit = SimUnit(index);
    // The range test comes before the index is used, so a unit that aims at nothing valid gives
    // null.
    const bool hasTarget = unit != nullptr && InRange(unit->target, Sim()->_buildings);
    return hasTarget ? &Sim()->_buildings[unit->target] : nullptr;
}

std::string SimTarget(int index) {
    const Battle::Building* target = TargetOf(index);
    if (target == nullptr) {
        return "-";
    }
    const Data::Building& record = target->building;
    return fmt::format("{}{}@{},{} HP {}/{}", Data::ToString(record.id),
                       record.zarnTag == Data::BuildingTag::kGate ? "(cong)" : "", record.x,
                       record.y, RoundToInt(target->health), record.health);
}

int CountAlive(Data::BuildingID kind) {
    const auto stands = [kind](const BuildingOnGrid& entry) {
        return entry.building && entry.building->data().id == kind;
    };
    return static_cast<int>(
        std::ranges::count_if(UI_Battle::instanse->field.buildingsOnGrid, stands));
}

int InsideRing() {
    // Both limits are exclusive: a unit at 33.4 counts, one at 33.5 does not, and both axes must
    // pass.
    const auto isWithin = [](double cell) { return cell > 19.5 && cell < 33.5; };
    const auto isInside = [&](const Battle::Unit& unit) {
        const Battle::BattleVector2 place = unit.positionOnGrid();
        return unit.health > 0 && isWithin(place.x) && isWithin(place.y);
    };
    const auto battle = Sim();
    return battle ? static_cast<int>(std::ranges::count_if(battle->_units, isInside)) : 0;
}

}  // namespace Orvessa::Keepwright::Probe
