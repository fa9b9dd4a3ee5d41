/*
 * Gives the world point that stands for a building: the grid's centre of its cells, or the node of
 * its guard once the skin has a `ds`.
 */
#include "base/pieces/building_points.hpp"

#include "base/home/ui_main.hpp"
#include "sprites/skins/guard_skin.hpp"

namespace Orvessa::Keepwright {

Vec3 CellCenter(const Building& building) {
    return UI_Main::instanse->_grid->GetCenterPosition(building.currentX(), building.currentY(),
                                                       building.rows(), building.columns());
}

Vec3 VisualCenter(const Building& building) {
    const Handle<ZARN_GuardSkin> skin = building.GetNode()->Get<ZARN_GuardSkin>();
    return skin && skin->ds ? skin->ds->GetNode()->Position() : CellCenter(building);
}

}  // namespace Orvessa::Keepwright
