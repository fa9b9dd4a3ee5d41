// The ground of a battle: which cells are blocked, by what, and the routes over them.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "data/building.hpp"
#include "data/kinds.hpp"
#include "sim/paths/search.hpp"
#include "sim/state/geometry.hpp"

namespace Orvessa::Keepwright::Sim {

/// Finds routes on one grid. Both ways of searching give the same cells.
class RouteSearch {
public:
    explicit RouteSearch(AStarPathfinding::Grid& grid) : plain_(grid), kept_(grid) {}

    /// Whether to read routes from kept trees, or to search afresh each time.
    void KeepTrees(bool keep) { keepTrees_ = keep; }
    void CellChanged(BattleVector2Int cell) { kept_.CellChanged({cell.x, cell.y}); }

    /// Ends at `goal` only when that can be reached.
    std::vector<BattleVector2Int> Find(BattleVector2Int start, BattleVector2Int goal);
    bool Connects(BattleVector2Int start, BattleVector2Int goal);

private:
    AStarPathfinding::AStarSearch plain_;
    AStarPathfinding::SearchTrees kept_;
    bool keepTrees_ = true;
};

/// A cell that a building blocks.
struct Tile {
    Data::BuildingID id = Data::BuildingID::townhall;
    BattleVector2Int position;
    int index = -1;  ///< of the building
};

/// A route over the battle grid, as a unit walks it.
struct Path {
    BattleVector2Int start;  ///< the cells that the search was asked for
    BattleVector2Int end;
    std::vector<BattleVector2Int> points;
    float length = 0.0f;
    std::vector<Tile> blocks;  ///< the standing walls that it crosses

    /// The measured route between two cells, without `blocks`; nothing when there is none.
    static std::optional<Path> Create(RouteSearch& search, BattleVector2Int start,
                                      BattleVector2Int end);

    static bool IsValid(std::span<const BattleVector2Int> points, BattleVector2Int start,
                        BattleVector2Int end);
};

float GetPathLength(std::span<const BattleVector2Int> points, bool includeCellSize = true);

/// The point at fraction `t` of the way. There must be at least one cell.
BattleVector2 GetPathPosition(std::span<const BattleVector2Int> points, float t);

class Terrain {
    AStarPathfinding::Grid grid_{kBattleGridSize, kBattleGridSize};
    AStarPathfinding::Grid unlimitedGrid_{kBattleGridSize, kBattleGridSize};

public:
    Terrain() = default;
    Terrain(const Terrain&) = delete;
    Terrain& operator=(const Terrain&) = delete;

    /// A wall or a thin building blocks its whole footprint; any other leaves its rim free.
    void Block(const Data::Building& building, int index);
    /// Frees the whole footprint and takes the first tile off each of its cells, whoever owns it.
    void Free(const Data::Building& building);

    /// The tile that was put on the cell first; null when it has none.
    const Tile* FirstTile(BattleVector2Int cell) const;
    int BlockedTileCount() const { return tileCount_; }

    /// The point lies on the grid, in a cell that is not blocked.
    bool ZarnWalkable(BattleVector2 point) const;
    /// The point's cell holds a tile.
    bool ZarnIsBlockedWorld(BattleVector2 point) const;

    RouteSearch search{grid_};                    ///< around standing buildings
    RouteSearch unlimitedSearch{unlimitedGrid_};  ///< through everything

private:
    void SetBlocked(BattleVector2Int cell, bool blocked);

    /// By cell, each cell's in the order in which they were put there.
    std::vector<std::vector<Tile>> blockedTiles_{kBattleGridSize * kBattleGridSize};
    int tileCount_ = 0;
};

}  // namespace Orvessa::Keepwright::Sim
