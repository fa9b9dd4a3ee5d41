// The town's grid: where cells lie, which buildings stand on them, and what still fits.
#pragma once

#include <vector>

#include "base/grid/cell_layout.hpp"
#include "data/kinds.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class Building;

/// Reached through `UI_Main::instanse->_grid`. Battles and viewed towns borrow it.
class BuildGrid : public Component {
public:
    explicit BuildGrid(const CellLayout& layout = {}) : grid(layout) {}

    /// The bottom corner of a cell, at z 0.
    Vec3 CellToWorld(int x, int y) const { return PointToWorld(Vec2(x, y)); }
    /// The same for a position in fractions of cells, as battles have them.
    Vec3 PointToWorld(Vec2 cells) const { return {Vec2(grid.ToWorld(cells)), 0.0f}; }
    Vec3 GetStartPosition(int x, int y) const { return grid.ToWorld(Vec2(x, y)); }
    Int2 WorldToCell(Vec3 position) const { return grid.ToCell(position); }
    Vec3 GetCenterPosition(int x, int y, int rows, int columns) const;
    /// The far corner of a footprint, where its screen widgets are anchored.
    Vec3 GetEndPosition(int x, int y, int rows, int columns) const;
    Vec3 GetEndPosition(Handle<Building> building) const;

    static bool IsGridPositionIsOnBuilding(Int2 cell, int x, int y, int rows, int columns);
    /// Always false: positions are tested by their cell.
    static bool IsWorldPositionIsOnPlane(Vec3 position, int x, int y, int rows, int columns);

    bool CanPlaceBuilding(int x, int y, int rows, int columns) const;
    /// Whether the building fits where it stands now.
    bool CanPlaceBuilding(Handle<Building> building) const;
    /// The free cell nearest the centre; the centre itself when nothing is free.
    Int2 GetBestBuildingPlace(int rows, int columns) const;

    /// Among `buildings`.
    Handle<Building> GetBuilding(std::int64_t databaseID) const;
    Handle<Building> GetBuildingAt(Int2 cell) const;
    /// Among `unidentifiedBuildings`.
    Handle<Building> GetBuilding(Data::BuildingID id, int x, int y) const;
    void AddUnidentifiedBuilding(Handle<Building> building);
    void RemoveUnidentifiedBuilding(Handle<Building> building);

    /// The living buildings of both lists, the confirmed ones first.
    std::vector<Handle<Building>> AllBuildings() const;
    void RefreshBuildings();
    /// Destroys every building of both lists.
    void Clear();

    bool debug = true;
    // How far beyond the layout's origin the camera may show, in world units.
    float right = 10;
    float left = 10;
    float up = 10;
    float down = 10;
    CellLayout grid;
    std::vector<Handle<Building>> buildings;              ///< confirmed by the server
    std::vector<Handle<Building>> unidentifiedBuildings;  ///< placed, and in no sync yet
    float cellSize = 1;                                   ///< the length of a cell's side
    Vec2 xDirection{1, 0};
    Vec2 yDirection{0, 1};

private:
    void OnCreated() override;
    void Start() override;
    bool Fits(const Footprint& footprint, Handle<Building> skipped) const;
};

}  // namespace Orvessa::Keepwright
