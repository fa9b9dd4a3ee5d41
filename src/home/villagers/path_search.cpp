/*
 * Finds a way over the grid with A* and pulls it straight. FindPath turns both points into cells,
 * lets PathSearch find the cells between them, puts the exact goal in place of the last cell's
 * centre and hands the way to Straightened, which drops the points that Los can see past. Los
 * follows three parallel lines through the cells, or samples one line in test mode. A search
 * without a result is counted in walkCounts.
 */
#include "home/villagers/path_search.hpp"

#include <algorithm>
#include <map>
#include <set>
#include <tuple>

#include "launch/device.hpp"

namespace Orvessa::Keepwright {
namespace {

// Bounds the time of a hopeless search. If the goal has been reached but not yet taken from the
// open set by then, the way found so far is still returned, though a shorter one may exist.
constexpr int kMostExpansions = 6000;
constexpr float kDiagonalCost = 1.414f;

struct Step {
    Int2 by;
    float cost = 1;
};
/// Straight steps come first: of two equal ways, the one found first stays.
constexpr Step kSteps[] = {{{1, 0}},
                           {{-1, 0}},
                           {{0, 1}},
                           {{0, -1}},
                           {{1, 1}, kDiagonalCost},
                           {{1, -1}, kDiagonalCost},
                           {{-1, 1}, kDiagonalCost},
                           {{-1, -1}, kDiagonalCost}};

/// A* from cell to cell.
class PathSearch {
public:
    PathSearch(const CityGrid& grid, Int2 start, Int2 goal) : grid_(grid), goal_(goal) {
        // The start is its own parent, which is the mark where WayToGoal stops.
        Reach(start, {.parent = start});
    }

    /// The cells after the start, up to the goal; none without a way.
    std::vector<Int2> Run() {
        for (int count = 0; !open_.empty() && count < kMostExpansions; ++count) {
            const Int2 cell = open_.extract(open_.begin()).value().cell;
            if (cell == goal_) {
                break;
            }
            const float cost = visits_.at(cell).cost;
            for (const Step& step : kSteps) {
                if (CanStep(cell, step.by)) {
                    Reach(cell + step.by, {.cost = cost + step.cost, .parent = cell});
                }
            }
        }
        return WayToGoal();
    }

private:
    struct Visit {
        float cost = 0;  ///< of the best way there so far
        Int2 parent{0};
    };
    // Ordered by estimate, so the most promising cell is the first in the set. The coordinates
    // break ties; without them the set would take two cells with equal estimates for one and lose
    // the second.
    struct Candidate {
        bool operator<(const Candidate& other) const {
            return std::tie(estimate, cell.x, cell.y) <
                   std::tie(other.estimate, other.cell.x, other.cell.y);
        }

        float estimate = 0;  ///< of a whole way through the cell
        Int2 cell;
    };

    // Must give the same estimate for the same cell and cost each time, since Reach uses it both
    // to insert an entry and to find it again.
    Candidate CandidateAt(Int2 cell, float cost) const {
        return {.estimate = cost + Distance(Vec2(cell), Vec2(goal_)), .cell = cell};
    }

    /// The goal may lie in a building, but no corner is cut.
    bool CanStep(Int2 cell, Int2 by) const {
        // A diagonal step needs both cells beside it free: from (2, 3) by (1, 1) these are (3, 3)
        // and (2, 4). This holds for the step into the goal too.
        const bool cutsCorner =
            by.x != 0 && by.y != 0 &&
            (grid_.IsBlocked({cell.x + by.x, cell.y}) || grid_.IsBlocked({cell.x, cell.y + by.y}));
        return !cutsCorner && (cell + by == goal_ || !grid_.IsBlocked(cell + by));
    }

    void Reach(Int2 cell, const Visit& visit) {
        const auto [known, isNew] = visits_.try_emplace(cell, visit);
        if (!isNew) {
            if (known->second.cost <= visit.cost) {
                return;
            }
            // The old entry is found by its old cost, so it has to go before the visit is
            // overwritten. If the cell was already expanded, nothing is erased and the insert
            // below opens it again.
            open_.erase(CandidateAt(cell, known->second.cost));
            known->second = visit;
        }
        open_.insert(CandidateAt(cell, visit.cost));
    }

    std::vector<Int2> WayToGoal() const {
        std::vector<Int2> way;
        // Follows the parents back from the goal. A goal that was not reached is missing from the
        // visits and gives an empty way.
        for (auto visit = visits_.find(goal_);
             visit != visits_.end() && visit->first != visit->second.parent;
             visit = visits_.find(visit->second.parent)) {
            way.push_back(visit->first);
        }
        std::ranges::reverse(way);
        return way;
    }

    const CityGrid& grid_;
    Int2 goal_;
    std::set<Candidate> open_;
    std::map<Int2, Visit, CellOrder> visits_;
};

/// Leaves out every point that can be passed by.
std::vector<Vec2> Straightened(const CityGrid& grid, Vec2 start, const std::vector<Vec2>& way) {
    std::vector<Vec2> legs;
    Vec2 from = start;
    for (int next = 0; next < Count(way);) {
        // Tries the farthest point first. The very next one is taken without asking Los, so the
        // loop moves on in any case: if point 3 of 0 to 4 is seen but not 4, the legs are 3 and
        // then 4.
        int farthest = Count(way) - 1;
        while (farthest > next && !Los(grid, from, way[farthest])) {
            --farthest;
        }
        from = way[farthest];
        legs.push_back(from);
        next = farthest + 1;
    }
    return legs;
}

bool LosSampled(const CityGrid& grid, Vec2 from, Vec2 to) {
    constexpr float kSpacing = 0.3f;
    // Looks between the ends but not at them: a distance of 1 gives 4 parts and samples at 0.25,
    // 0.5 and 0.75.
    const int count = CeilToInt(Distance(from, to) / kSpacing);
    for (int sample = 1; sample < count; ++sample) {
        const float share = static_cast<float>(sample) / static_cast<float>(count);
        if (grid.IsBlocked(CellAt(Lerp(from, to, share)))) {
            return false;
        }
    }
    return true;
}

/// One coordinate of a line that is followed from cell to cell. Times run from 0 to 1 along it.
struct LineAxis {
    // From 2.25 to 4.25 the length is 2, so a cell takes 0.5 and the border at 3 is met at 0.375.
    // A coordinate that hardly changes keeps the largest float for both times, so the other axis
    // leads.
    LineAxis(float from, float to) : step(to > from ? 1 : -1) {
        constexpr float kLevel = 1e-6f;
        const float length = std::abs(to - from);
        if (length > kLevel) {
            const float border = std::floor(from) + (step > 0 ? 1.0f : 0.0f);
            perCell = 1 / length;
            next = std::abs(border - from) * perCell;
        }
    }
    void Advance() { next += perCell; }

    int step;
    float perCell = std::numeric_limits<float>::max();
    float next = std::numeric_limits<float>::max();  ///< when it enters the next cell
};

/// The line crosses no blocked cell, but for the two that it starts and ends in.
bool LosLine(const CityGrid& grid, Vec2 from, Vec2 to) {
    constexpr int kMostSteps = 400;
    constexpr float kSameMoment = 1e-5f;
    const Int2 first = CellAt(from);
    const Int2 last = CellAt(to);
    const auto isShut = [&](Int2 cell) {
        return cell != first && cell != last && grid.IsBlocked(cell);
    };

    LineAxis x(from.x, to.x);
    LineAxis y(from.y, to.y);
    Int2 cell = first;
    for (int count = 0; cell != last; ++count) {
        // A line that needs more steps than this counts as blocked.
        if (count == kMostSteps) {
            return false;
        }
        const bool atCorner = std::abs(x.next - y.next) < kSameMoment;
        // Through a corner the line touches both cells beside it, so both must be open; then it
        // steps along both axes at once.
        if (atCorner && (isShut({cell.x + x.step, cell.y}) || isShut({cell.x, cell.y + y.step}))) {
            return false;
        }
        // The next border lies past the end of the line. Rounding can make the walk miss `last`,
        // and this ends it.
        if (!atCorner && std::min(x.next, y.next) > 1) {
            return true;
        }
        const bool alongX = atCorner || x.next < y.next;
        const bool alongY = atCorner || !alongX;
        if (alongX) {
            cell.x += x.step;
            x.Advance();
        }
        if (alongY) {
            cell.y += y.step;
            y.Advance();
        }
        if (isShut(cell)) {
            return false;
        }
    }
    return true;
}

}  // namespace

std::vector<Vec2> FindPath(const CityGrid& grid, Vec2 start, Vec2 goal) {
    if (CellAt(start) == CellAt(goal)) {
        return {goal};
    }
    std::vector<Vec2> way;
    for (const Int2 cell : PathSearch(grid, CellAt(start), CellAt(goal)).Run()) {
        way.push_back(Vec2(cell) + 0.5f);
    }
    // The two cells differ here, so an empty way means that the search failed.
    if (way.empty()) {
        ++walkCounts.NoPath;
        return {start};
    }
    way.back() = goal;
    return Straightened(grid, start, way);
}

bool Los(const CityGrid& grid, Vec2 from, Vec2 to) {
    constexpr float kHalfWidth = 0.25f;
    if (ZARN_Device::TestMode() && SamplesSight()) {
        return LosSampled(grid, from, to);
    }
    const Vec2 along = to - from;
    // Too short a line has no usable direction to set the side lines off from.
    if (LengthSquared(along) < 1e-6f) {
        return true;
    }
    const Vec2 aside = Normalized(Vec2(-along.y, along.x)) * kHalfWidth;
    return LosLine(grid, from, to) && LosLine(grid, from + aside, to + aside) &&
           LosLine(grid, from - aside, to - aside);
}

}  // namespace Orvessa::Keepwright
