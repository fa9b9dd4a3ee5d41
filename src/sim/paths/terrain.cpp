/*
 * Keeps the blocked cells of the battle grid in step with the tiles that buildings put on them,
 * and measures the routes found there. `Block` and `Free` walk a footprint and pass each real
 * change to `search`, whose kept trees depend on hearing of it. `unlimitedGrid_` is not touched by
 * either, which is why its routes lead through buildings. A route becomes a `Path` only after its
 * ends have been checked.
 */
#include "sim/paths/terrain.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Sim {
namespace {

// Only for cells on the grid; another cell could give the index of a wrong one.
int IndexOf(BattleVector2Int cell) {
    return cell.x * kBattleGridSize + cell.y;
}

/// Visits the cells of a footprint that lie on the grid, `inset` cells in from each edge.
template <class Visit>
void ForEachCell(const Data::Building& building, int inset, Visit visit) {
    // Both ends are clipped, so a footprint that juts over the edge is visited in part. At x = 3
    // with 4 columns, an inset of 1 leaves columns 4 and 5.
    const int endX = std::min(building.x + building.columns - inset, kBattleGridSize);
    const int endY = std::min(building.y + building.rows - inset, kBattleGridSize);
    for (int x = std::max(building.x + inset, 0); x < endX; ++x) {
        for (int y = std::max(building.y + inset, 0); y < endY; ++y) {
            visit(BattleVector2Int{x, y});
        }
    }
}

}  // namespace

std::optional<Path> Path::Create(RouteSearch& search, BattleVector2Int start,
                                 BattleVector2Int end) {
    Path path{.start = start, .end = end, .points = search.Find(start, end)};
    // The plain search also returns a route when it could not arrive, ending at some other cell;
    // this turns it down.
    if (!IsValid(path.points, start, end)) {
        return std::nullopt;
    }
    path.length = GetPathLength(path.points);
    return path;
}

bool Path::IsValid(std::span<const BattleVector2Int> points, BattleVector2Int start,
                   BattleVector2Int end) {
    return !points.empty() && points.back() == end && points.front() == start;
}

float GetPathLength(std::span<const BattleVector2Int> points, bool includeCellSize) {
    float length = 0.0f;
    for (std::size_t index = 1; index < points.size(); ++index) {
        length += BattleVector2::Distance(points[index - 1], points[index]);
    }
    // One straight and one diagonal step make 2.414 cells, times `kCell` in world units.
    return includeCellSize ? length * kCell : length;
}

BattleVector2 GetPathPosition(std::span<const BattleVector2Int> points, float t) {
    // Measured in world units, as `before` and `after` are, so that their quotients are fractions
    // of the whole way.
    const float total = GetPathLength(points);
    t = Clamp01(t);
    float before = 0.0f;
    for (std::size_t index = 1; index < points.size(); ++index) {
        const float after =
            before + BattleVector2::Distance(points[index - 1], points[index]) * kCell;
        // Finds the leg that holds `t` and how far along it lies. On three cells in a row, t =
        // 0.75 passes the first leg, which ends at 0.5, and gives a share of 0.5 on the second.
        if (t <= after / total) {
            const float share = (t - before / total) / (after / total - before / total);
            return BattleVector2::LerpUnclamped(GridToWorldPosition(points[index - 1]),
                                                GridToWorldPosition(points[index]), share);
        }
        before = after;
    }
    return GridToWorldPosition(points.front());
}

std::vector<BattleVector2Int> RouteSearch::Find(BattleVector2Int start, BattleVector2Int goal) {
    const AStarPathfinding::Vector2Int from{start.x, start.y};
    const AStarPathfinding::Vector2Int to{goal.x, goal.y};
    const auto locations = keepTrees_ ? kept_.Find(from, to) : plain_.Find(from, to);
    std::vector<BattleVector2Int> cells;
    cells.reserve(locations.size());
    for (const AStarPathfinding::Vector2Int location : locations) {
        cells.push_back({location.X, location.Y});
    }
    return cells;
}

bool RouteSearch::Connects(BattleVector2Int start, BattleVector2Int goal) {
    if (keepTrees_) {
        return kept_.Connects({start.x, start.y}, {goal.x, goal.y});
    }
    // A route that is not empty proves nothing here: the plain search may have stopped short of
    // the goal.
    return Path::IsValid(Find(start, goal), start, goal);
}

void Terrain::Block(const Data::Building& building, int index) {
    // With an inset of 1, a building of 3 by 3 blocks its middle cell alone, and one of 2 by 2
    // blocks none.
    const bool whole =
        building.id == Data::BuildingID::wall || building.columns < 2 || building.rows < 2;
    ForEachCell(building, whole ? 0 : 1, [&](BattleVector2Int cell) {
        SetBlocked(cell, true);
        blockedTiles_[IndexOf(cell)].push_back(
            {.id = building.id, .position = cell, .index = index});
        ++tileCount_;
    });
}

void Terrain::Free(const Data::Building& building) {
    // Visits the rim as well, which `Block` may have left free; a cell without a tile leaves the
    // count alone.
    ForEachCell(building, 0, [&](BattleVector2Int cell) {
        SetBlocked(cell, false);
        std::vector<Tile>& tiles = blockedTiles_[IndexOf(cell)];
        if (!tiles.empty()) {
            tiles.erase(tiles.begin());
            --tileCount_;
        }
    });
}

void Terrain::SetBlocked(BattleVector2Int cell, bool blocked) {
    bool& current = grid_[{cell.x, cell.y}].Blocked;
    // Telling the search costs it all its regions and the trees nearby, so a cell that stays as it
    // was is not reported.
    if (current != blocked) {
        current = blocked;
        search.CellChanged(cell);
    }
}

const Tile* Terrain::FirstTile(BattleVector2Int cell) const {
    if (!IsOnBattleGrid(cell)) {
        return nullptr;
    }
    const std::vector<Tile>& tiles = blockedTiles_[IndexOf(cell)];
    // Points into the cell's list, so it must not be held across a `Block` or `Free` that touches
    // the cell.
    return tiles.empty() ? nullptr : &tiles.front();
}

bool Terrain::ZarnWalkable(BattleVector2 point) const {
    const BattleVector2Int cell = WorldToGridPosition(point);
    return IsOnBattleGrid(cell) && !grid_[{cell.x, cell.y}].Blocked;
}

bool Terrain::ZarnIsBlockedWorld(BattleVector2 point) const {
    // Goes by tiles, not by the blocked flag. A point off the grid is neither walkable nor
    // blocked.
    return FirstTile(WorldToGridPosition(point)) != nullptr;
}

}  // namespace Orvessa::Keepwright::Sim
