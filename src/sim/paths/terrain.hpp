// The ground of a battle: which cells are blocked, by what, and the searches over them.
#pragma once

#include <vector>

#include "data/building.hpp"
#include "sim/astar/astar_search.hpp"
#include "sim/astar/search_trees.hpp"
#include "sim/paths/path.hpp"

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
