/*
 * Measures how near a point, cell or unit is to a building. Hero buildings are measured from their
 * centre, others by their footprint.
 */
#include "sim/paths/reach.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Sim {

float ZarnPointTo(BattleVector2 point, const Building& building) {
    constexpr float kMasterRadius = 0.5f;
    if (building.IsZarnMaster()) {
        return std::max(0.0f, point.DistanceTo(building.worldCenterPosition) - kMasterRadius);
    }
    const Data::Building& record = building.building;
    const auto low = BattleVector2::Of(record.x, record.y);
    const auto high = BattleVector2::Of(record.x + record.columns, record.y + record.rows);
    // On each axis at most one difference is positive, and between the edges the result is 0. With
    // edges at 4 and 7, a point at 2 gives 2 and one at 5 gives 0.
    const BattleVector2 outside{std::max({low.x - point.x, 0.0f, point.x - high.x}),
                                std::max({low.y - point.y, 0.0f, point.y - high.y})};
    return outside.Length();
}

bool ZarnAdjacentToBuilding(BattleVector2Int cell, const Building& building) {
    const Data::Building& record = building.building;
    // The upper bounds are inclusive: a building at x 4 with 3 columns covers 4 to 6 and accepts 3
    // to 7.
    return cell.x >= record.x - 1 && cell.x <= record.x + record.columns &&
           cell.y >= record.y - 1 && cell.y <= record.y + record.rows;
}

float CloseRange(const Unit& unit) {
    return std::max(unit.unit.attackRange, 1.0f) * kCell;
}

bool IsBuildingInRange(const Unit& unit, const Building& building) {
    if (building.IsZarnMaster()) {
        return unit.position.DistanceTo(building.worldCenterPosition) <= CloseRange(unit);
    }
    // The columns bound both axes; stored battles rely on that.
    const Data::Building& record = building.building;
    const int last = record.columns - 1;
    const BattleVector2Int cell = unit.Cell();
    const BattleVector2Int nearest{Clamp(cell.x, record.x, record.x + last),
                                   Clamp(cell.y, record.y, record.y + last)};
    // Without columns `last` is -1 and the clamp range is inverted, so this test must reject the
    // building.
    return last >= 0 &&
           GridToWorldPosition(nearest).DistanceTo(unit.position) <= unit.unit.attackRange;
}

}  // namespace Orvessa::Keepwright::Sim
