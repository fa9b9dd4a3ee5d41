/*
 * Checks and changes where a town's buildings stand, at home and on the war layout, and handles
 * walls, gates and doors. SideOf gives the footprint that Fits tests against the grid and the
 * other buildings, and Move writes a cell only after Fits accepts it. The wall and door functions
 * look a building up by id, change the Town in place and return a sentence for the player.
 */
#include "server/town/layout.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "data/building_limits.hpp"
#include "data/constants.hpp"
#include "data/progression.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr const char* kNoSuchWall = "Không tìm thấy ô tường này.";

TownBuilding* FindWall(Town& town, std::int64_t id) {
    TownBuilding* building = town.Find(id);
    return building && building->kind == Data::BuildingID::wall ? building : nullptr;
}

}  // namespace

int SideOf(const Town& town, const TownBuilding& building) {
    // A building at level 3 with work under way is measured at level 4, so Fits already keeps the
    // ground it will need.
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
        // Squares that only touch are clear: side 3 at x = 10 covers 10 to 12, so a neighbour at x
        // = 13 passes.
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
    const bool isRooted = building->kind == Data::BuildingID::obstacle && layout == Layout::Home;
    // An obstacle at home gets the same answer as a blocked cell. The building's own id goes to
    // Fits, so a shift by one cell does not collide with itself.
    if (isRooted || !Fits(town, layout, cell, SideOf(town, *building), id)) {
        return MoveStatus::PlaceTaken;
    }
    if (layout == Layout::War) {
        building->war = cell;
    } else {
        building->home = cell;
    }
    return MoveStatus::Moved;
}

std::vector<Cell> CellsOf(const Fence& fence) {
    std::vector<Cell> cells;
    for (int y = fence.from.y; y <= fence.to.y; ++y) {
        for (int x = fence.from.x; x <= fence.to.x; ++x) {
            // Keeps the rim, with each corner once: from (0, 0) to (3, 2) gives 10 of the 12
            // cells.
            if (x == fence.from.x || x == fence.to.x || y == fence.from.y || y == fence.to.y) {
                cells.push_back({x, y});
            }
        }
    }
    return cells;
}

int WallCap(int hallLevel) {
    const auto limit = Data::LimitsByTable(hallLevel, Data::BuildingID::wall);
    return limit ? limit->count : 0;
}

std::string ToggleGate(Town& town, std::int64_t id) {
    TownBuilding* wall = FindWall(town, id);
    if (!wall) {
        return kNoSuchWall;
    }
    const int allowed = Data::ZarnGateCells(town.HallLevel());
    // The cap is tested only when a gate is added, so a town at or over it can still turn gates
    // back into walls.
    if (!wall->gate && std::ranges::count_if(town.buildings, &TownBuilding::gate) >= allowed) {
        return fmt::format("Nhà Chính cấp {} chỉ cho {} ô cổng.", town.HallLevel(), allowed);
    }
    wall->gate = !wall->gate;
    return wall->gate ? "Đã làm cổng." : "Đã bỏ cổng.";
}

std::string RemoveWall(Town& town, std::int64_t id, bool confirmed) {
    const TownBuilding* wall = FindWall(town, id);
    if (!wall) {
        return kNoSuchWall;
    }
    if (wall->gate) {
        return "Hãy bỏ cổng trước khi tháo tường.";
    }
    if (!confirmed) {
        return "Chưa xác nhận tháo tường.";
    }
    town.Remove(id);
    return "Đã tháo 1 ô tường.";
}

std::string TurnDoor(Town& town, std::int64_t id, int doorSide) {
    constexpr int kSides = 4;
    TownBuilding* building = town.Find(id);
    if (!building || building->kind == Data::BuildingID::wall || doorSide < 1 ||
        doorSide > kSides) {
        return "Không xoay được công trình này.";
    }
    building->doorSide = doorSide;
    return "Đã xoay công trình.";
}

}  // namespace Orvessa::Keepwright::Server
