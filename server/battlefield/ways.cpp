/*
 * Finds ways over the grid by flooding it with step counts from the goal and walking down those
 * counts. BfWays::Next returns the goal if the way is clear, and otherwise asks ChartTo for a
 * chart and follows it for some cells. Charts are kept by team and by the goal's neighbourhood, so
 * walkers with nearby goals share one search. They hold what the grid was when they were made, so
 * a change to it needs Forget.
 */
#include "server/battlefield/ways.hpp"

#include <algorithm>
#include <limits>

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::uint16_t kFar = std::numeric_limits<std::uint16_t>::max();
constexpr std::size_t kMostCharts = 48;
constexpr int kNeighbourhood = 6;  ///< cells a side, whose goals share a chart

/// Calls `visit` for the cells around one that can be walked to from it.
template <class Visit>
void ForNeighbours(const ZarnMpGrid& grid, int cell, int team, Visit visit) {
    const int x = cell / grid.N;
    const int z = cell % grid.N;
    for (int nx = std::max(x - 1, 0); nx <= std::min(x + 1, grid.N - 1); ++nx) {
        for (int nz = std::max(z - 1, 0); nz <= std::min(z + 1, grid.N - 1); ++nz) {
            const int neighbour = nx * grid.N + nz;
            // A diagonal step needs both cells beside it free: from (2, 2) to (3, 3), neither (3,
            // 2) nor (2, 3) may be blocked. The rule is the same in both directions, so counts
            // flooded from the goal hold for a walker coming towards it.
            const bool cutsCorner =
                nx != x && nz != z &&
                (grid.Cb(nx * grid.N + z, team) || grid.Cb(x * grid.N + nz, team));
            if (neighbour != cell && !cutsCorner && !grid.Cb(neighbour, team)) {
                visit(neighbour);
            }
        }
    }
}

/// The goal's cell, or the free ones around the building that stands there.
std::vector<int> CellsAt(const ZarnMpGrid& grid, int goal, int team) {
    constexpr int kWidest = 6;
    std::vector<int> cells;
    // Ring 0 is the goal itself. Each later round scans the whole square again, but it runs only
    // if the smaller one had no free cell, so what it finds lies on its edge. If nothing is free
    // within 6 cells, the list stays empty and the whole chart stays at kFar.
    for (int ring = 0; ring <= kWidest && cells.empty(); ++ring) {
        for (int dx = -ring; dx <= ring; ++dx) {
            for (int dz = -ring; dz <= ring; ++dz) {
                const int x = goal / grid.N + dx;
                const int z = goal % grid.N + dz;
                const bool isInside = x >= 0 && z >= 0 && x < grid.N && z < grid.N;
                if (isInside && !grid.Cb(x * grid.N + z, team)) {
                    cells.push_back(x * grid.N + z);
                }
            }
        }
    }
    return cells;
}

std::vector<std::uint16_t> StepsTo(const ZarnMpGrid& grid, int goal, int team) {
    std::vector<std::uint16_t> steps(static_cast<std::size_t>(grid.N) * grid.N, kFar);
    std::vector<int> queue = CellsAt(grid, goal, team);
    for (const int cell : queue) {
        steps[cell] = 0;
    }
    // A breadth-first search in which the vector is the queue. It goes by index because push_back
    // may move the elements. A cell gets its count when it is queued, so it enters once and with
    // the smallest count.
    for (std::size_t next = 0; next < queue.size(); ++next) {
        const int cell = queue[next];
        ForNeighbours(grid, cell, team, [&](int neighbour) {
            if (steps[neighbour] == kFar) {
                steps[neighbour] = static_cast<std::uint16_t>(steps[cell] + 1);
                queue.push_back(neighbour);
            }
        });
    }
    return steps;
}

}  // namespace

MpPoint BfWays::Next(const ZarnMpGrid& grid, MpPoint from, MpPoint to, int team) {
    constexpr int kFarthest = 16;  ///< cells ahead
    const std::optional<int> start = grid.CellIndex(from);
    if (!start || !grid.CellIndex(to) || grid.Clear(from, to, team)) {
        return to;
    }
    const std::vector<std::uint16_t>& steps = ChartTo(grid, to, team).steps;
    int cell = *start;
    std::optional<MpPoint> farthest;
    for (int i = 0; i < kFarthest && steps[cell] > 0; ++i) {
        // Of equally short ways, the straightest.
        const auto cost = [&](int one) {
            // The pair compares steps first, and distance decides only between equal steps.
            return std::pair(steps[one], Distance(grid.CentreOf(one), to));
        };
        int best = cell;
        ForNeighbours(grid, cell, team, [&](int neighbour) {
            best = cost(neighbour) < cost(best) ? neighbour : best;
        });
        // The first step is taken without a look at the line to it, so that a walker at a corner
        // still gets a cell to go to. Later cells count only while the straight line from the
        // start is clear.
        if (best == cell || (farthest && !grid.Clear(from, grid.CentreOf(best), team))) {
            break;
        }
        cell = best;
        farthest = grid.CentreOf(cell);
    }
    return farthest.value_or(to);
}

const BfWays::Chart& BfWays::ChartTo(const ZarnMpGrid& grid, MpPoint goal, int team) {
    const int cell = grid.CellIndex(goal).value_or(0);
    // Cells 12 to 17 along a side all give 2, so their goals share the chart that was searched for
    // the first of them.
    const int x = cell / grid.N / kNeighbourhood;
    const int z = cell % grid.N / kNeighbourhood;
    Chart& chart = charts_[{team, x * grid.N + z}];
    // Empty means that the lookup above has just made the entry.
    if (chart.steps.empty()) {
        chart.steps = StepsTo(grid, cell, team);
    }
    chart.lastUse = ++uses_;
    if (charts_.size() > kMostCharts) {
        // The chart just used has the highest lastUse, so another one goes, and the reference
        // returned below stays valid because a map does not move its other entries.
        charts_.erase(std::ranges::min_element(
            charts_, {}, [](const auto& entry) { return entry.second.lastUse; }));
    }
    return chart;
}

}  // namespace Orvessa::Keepwright::Server
