/*
 * Answers which building stands where and whether a footprint is free. Buildings sit in two lists:
 * placement looks at both, while lookups by database id or by cell search the confirmed list
 * alone. The lists may hold handles of buildings that are gone, so the searches run through
 * FirstOf and the loops through AllBuildings, which both skip them.
 */
#include "base/grid/build_grid.hpp"

#include <algorithm>
#include <limits>

#include "base/building/building.hpp"
#include "data/constants.hpp"

namespace Orvessa::Keepwright {
namespace {

// The test is given living buildings only, so it may use the reference freely. No match gives an
// empty handle.
template <class Test>
Handle<Building> FirstOf(const std::vector<Handle<Building>>& list, Test test) {
    const auto found = std::ranges::find_if(
        list, [&](const Handle<Building>& building) { return building && test(*building); });
    return found == list.end() ? Handle<Building>() : *found;
}

}  // namespace

void BuildGrid::OnCreated() {
    // Half the diamond's diagonals are the legs of a cell's side: a diamond of 1 by 0.5 has sides
    // of about 0.56. These values are taken once, so a later change of the layout does not reach
    // them.
    cellSize = Length(grid.cellSize / 2.0f);
    xDirection = Normalized(grid.cellSize);
    yDirection = Normalized(Vec2(-grid.cellSize.x, grid.cellSize.y));
}

void BuildGrid::Start() {
    // Both handles are static and outlast a grid, so a new one must begin without them.
    Building::buildInstanse = {};
    Building::selectedInstanse = {};
}

Vec3 BuildGrid::GetCenterPosition(int x, int y, int rows, int columns) const {
    // The midpoint between the near and far corners. Mind the order of parameters: rows come
    // first, yet columns go with x.
    return (GetStartPosition(x, y) + GetStartPosition(x + columns, y + rows)) / 2.0f;
}

Vec3 BuildGrid::GetEndPosition(int x, int y, int rows, int columns) const {
    return CellToWorld(x + columns, y + rows);
}

Vec3 BuildGrid::GetEndPosition(Handle<Building> building) const {
    return GetEndPosition(building->currentX(), building->currentY(), building->rows(),
                          building->columns());
}

bool BuildGrid::IsGridPositionIsOnBuilding(Int2 cell, int x, int y, int rows, int columns) {
    return Footprint{x, y, rows, columns}.Contains(cell);
}

bool BuildGrid::IsWorldPositionIsOnPlane(Vec3, int, int, int, int) {
    return false;
}

bool BuildGrid::Fits(const Footprint& footprint, Handle<Building> skipped) const {
    // The last start that fits is the grid's size less the footprint's: on 40 cells, 3 columns may
    // start at 37 but not at 38.
    if (footprint.x < 0 || footprint.y < 0 || footprint.x > Data::gridSize - footprint.columns ||
        footprint.y > Data::gridSize - footprint.rows) {
        return false;
    }
    const auto inTheWay = [&](const Building& other) {
        // A building already in a list would otherwise be in its own way when it is tested where
        // it stands.
        return &other != skipped.Get() && footprint.Overlaps(other.GetFootprint());
    };
    return !FirstOf(buildings, inTheWay) && !FirstOf(unidentifiedBuildings, inTheWay);
}

bool BuildGrid::CanPlaceBuilding(int x, int y, int rows, int columns) const {
    return Fits({x, y, rows, columns}, {});
}

bool BuildGrid::CanPlaceBuilding(Handle<Building> building) const {
    return Fits(building->GetFootprint(), building);
}

Int2 BuildGrid::GetBestBuildingPlace(int rows, int columns) const {
    const Vec2 centre(Data::gridSize / 2.0f);
    Int2 best(centre);
    float bestDistance = std::numeric_limits<float>::infinity();
    for (int x = 0; x < Data::gridSize; ++x) {
        for (int y = 0; y < Data::gridSize; ++y) {
            const float distance = Distance(centre, Vec2(x, y));
            // The costly search for room comes last, so it runs only for cells nearer than the
            // best so far. Distance is taken from the footprint's first cell, and on a tie the
            // earlier cell stays.
            if (distance > 0 && distance < bestDistance && CanPlaceBuilding(x, y, rows, columns)) {
                best = {x, y};
                bestDistance = distance;
            }
        }
    }
    return best;
}

Handle<Building> BuildGrid::GetBuilding(std::int64_t databaseID) const {
    return FirstOf(buildings,
                   [&](const Building& building) { return building.databaseID == databaseID; });
}

Handle<Building> BuildGrid::GetBuildingAt(Int2 cell) const {
    return FirstOf(buildings, [&](const Building& building) {
        return IsGridPositionIsOnBuilding(cell, building.currentX(), building.currentY(),
                                          building.rows(), building.columns());
    });
}

Handle<Building> BuildGrid::GetBuilding(Data::BuildingID id, int x, int y) const {
    return FirstOf(unidentifiedBuildings, [&](const Building& building) {
        // Without an id from the server, kind and cell are what is left to tell such a building
        // by.
        return building.databaseID < 1 && building.id == id && building.currentX() == x &&
               building.currentY() == y;
    });
}

void BuildGrid::AddUnidentifiedBuilding(Handle<Building> building) {
    unidentifiedBuildings.push_back(building);
}

void BuildGrid::RemoveUnidentifiedBuilding(Handle<Building> building) {
    std::erase(unidentifiedBuildings, building);
}

std::vector<Handle<Building>> BuildGrid::AllBuildings() const {
    // A copy, so the caller's loop is not upset when a building leaves the lists meanwhile.
    std::vector<Handle<Building>> all = buildings;
    all.insert(all.end(), unidentifiedBuildings.begin(), unidentifiedBuildings.end());
    std::erase_if(all, [](const Handle<Building>& building) { return !building; });
    return all;
}

void BuildGrid::RefreshBuildings() {
    for (const Handle<Building>& building : AllBuildings()) {
        building->AdjustUI(true);
    }
}

void BuildGrid::Clear() {
    for (const Handle<Building>& building : AllBuildings()) {
        building->GetNode()->Destroy();
    }
    buildings.clear();
    unidentifiedBuildings.clear();
}

}  // namespace Orvessa::Keepwright
