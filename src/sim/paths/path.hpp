// A route over the battle grid, as a unit walks it.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "data/kinds.hpp"
#include "sim/state/geometry.hpp"

namespace Orvessa::Keepwright::Sim {

class RouteSearch;

/// A cell that a building blocks.
struct Tile {
    Data::BuildingID id = Data::BuildingID::townhall;
    BattleVector2Int position;
    int index = -1;  ///< of the building
};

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

}  // namespace Orvessa::Keepwright::Sim
