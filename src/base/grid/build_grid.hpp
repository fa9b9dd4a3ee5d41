// The town's grid: where cells lie, which buildings stand on them, and what still fits.
#pragma once

#include <vector>

#include "core/numbers.hpp"
#include "data/kinds.hpp"
#include "engine/math/vectors.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// From the origin, the x axis of the cells runs up to the right and the y axis up to the left.
struct CellLayout {
    Vec2 cellSize{1.0f, 0.5f};  ///< of a cell's diamond
    Vec3 origin{0.0f};

    /// Whole numbers are the bottom corners of cells.
    Vec3 ToWorld(Vec2 cells) const {
        return origin + Vec3(Vec2(cells.x - cells.y, cells.x + cells.y) * cellSize / 2.0f, 0.0f);
    }

    Int2 ToCell(Vec3 world) const {
        const Vec2 along = Vec2(world - origin) / cellSize;
        return {FloorToInt(along.y + along.x), FloorToInt(along.y - along.x)};
    }
};

/// The cells that a building covers: `columns` along x and `rows` along y.
struct Footprint {
    int x = 0;
    int y = 0;
    int rows = 1;
    int columns = 1;

    bool Contains(Int2 cell) const {
        return cell.x >= x && cell.x < x + columns && cell.y >= y && cell.y < y + rows;
    }

    /// Sharing an edge is no overlap.
    bool Overlaps(const Footprint& other) const {
        return y + rows > other.y && x + columns > other.x && x < other.x + other.columns &&
               y < other.y + other.rows;
    }
};

class Building;

/// Reached through `UI_Main::instanse->_grid`. Battles and viewed towns borrow it.
class BuildGrid : public Component {
public:
    explicit BuildGrid(const CellLayout& layout = {}) : grid(layout) {}

    /// The bottom corner of a cell, at z 0.
    Vec3 CellToWorld(int x, int y) const { return PointToWorld(Vec2(x, y)); }
    /// A position in fractions of cells, as battles have them, at z 0.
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
