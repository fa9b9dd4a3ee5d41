#include "server/town/layout.hpp"

#include <algorithm>

#include "data/constants.hpp"

namespace Orvessa::Keepwright::Server {

int SideOf(const Town& town, const TownBuilding& building) {
    return WholeAt(KindOf(town.realm, building.kind).side,
                   building.level + (building.work ? 1 : 0));
}

bool Fits(const Town& town, Layout layout, Cell cell, int side, std::int64_t apartFrom) {
    const int last = Data::gridSize - side;
    if (cell.x < 0 || cell.y < 0 || cell.x > last || cell.y > last) {
        return false;
    }
    return std::ranges::none_of(town.buildings, [&](const TownBuilding& other) {
        const std::optional<Cell> at = layout == Layout::War ? other.war : other.home;
        if (!at || other.id == apartFrom || at->x >= cell.x + side || at->y >= cell.y + side) {
            return false;
        }
        const int otherSide = SideOf(town, other);
        return cell.x < at->x + otherSide && cell.y < at->y + otherSide;
    });
}

MoveStatus Move(Town& town, std::int64_t id, Layout layout, Cell cell) {
    TownBuilding* building = town.Find(id);
    if (!building) {
        return MoveStatus::NoBuilding;
    }
    if (building->kind == Data::BuildingID::obstacle ||
        !Fits(town, layout, cell, SideOf(town, *building), id)) {
        return MoveStatus::PlaceTaken;
    }
    if (layout == Layout::War) {
        building->war = cell;
    } else {
        building->home = cell;
    }
    return MoveStatus::Moved;
}

}  // namespace Orvessa::Keepwright::Server
