/*
 * Reads a building's cells and chosen door side from its own data, and its health from the running
 * battle.
 */
#include "world3d/city/site.hpp"

#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {

CellRect CellRect::Of(const Building& building) {
    return {.xMin = building.currentX(),
            .yMin = building.currentY(),
            .width = std::max(building.columns(), 1),
            .height = std::max(building.rows(), 1)};
}

float Site::Hp01() const {
    return BattleHealth(simIndex);
}

int ChosenDoorSide(const Building& building) {
    // Stored turns 1 to 4 become sides 0 to 3; 0 gives -1.
    const int rotation = building.data().zarnRot;
    return rotation >= 1 && rotation <= 4 ? rotation - 1 : -1;
}

float BattleHealth(int simIndex) {
    const std::shared_ptr<Battle>& battle = Stage::RunningBattle();
    if (!battle || !InRange(simIndex, battle->_buildings)) {
        return 1;
    }
    const Sim::Building& building = battle->_buildings[simIndex];
    // The divisor is at least 1, so a full health of 0 cannot divide by zero; 50 of 200 gives
    // 0.25.
    return Clamp01(building.health / std::max<float>(building.building.health, 1));
}

}  // namespace Orvessa::Keepwright
