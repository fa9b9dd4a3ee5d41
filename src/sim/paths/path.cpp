/*
 * Builds a measured route from a search result and finds positions along it. Points are grid
 * cells, while lengths and positions come out in world units unless a caller asks for cells.
 */
#include "sim/paths/path.hpp"

#include "sim/paths/terrain.hpp"

namespace Orvessa::Keepwright::Sim {

std::optional<Path> Path::Create(RouteSearch& search, BattleVector2Int start,
                                 BattleVector2Int end) {
    Path path{.start = start, .end = end, .points = search.Find(start, end)};
    // A result that misses either requested end counts as no route.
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

// Cells (0,0), (1,0), (2,1) measure about 2.41 before scaling. Fewer than two points give 0.
float GetPathLength(std::span<const BattleVector2Int> points, bool includeCellSize) {
    float length = 0.0f;
    for (std::size_t index = 1; index < points.size(); ++index) {
        length += BattleVector2::Distance(points[index - 1], points[index]);
    }
    return includeCellSize ? length * kCell : length;
}

BattleVector2 GetPathPosition(std::span<const BattleVector2Int> points, float t) {
    const float total = GetPathLength(points);
    t = Clamp01(t);
    float before = 0.0f;
    for (std::size_t index = 1; index < points.size(); ++index) {
        const float after =
            before + BattleVector2::Distance(points[index - 1], points[index]) * kCell;
        // With legs of 1 and 3 cells and t at 0.5, the first leg ends at 0.25, so the second is
        // used with a share of 0.25 / 0.75, a third.
        if (t <= after / total) {
            const float share = (t - before / total) / (after / total - before / total);
            return BattleVector2::LerpUnclamped(GridToWorldPosition(points[index - 1]),
                                                GridToWorldPosition(points[index]), share);
        }
        before = after;
    }
    // A path of one cell has no legs and ends up here.
    return GridToWorldPosition(points.front());
}

}  // namespace Orvessa::Keepwright::Sim
