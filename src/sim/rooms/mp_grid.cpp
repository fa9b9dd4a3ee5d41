/*
 * Tells whether a hero's body fits somewhere on the square cells, and finds ways across them.
 * Points become cell indices first; a body is then tested by the cells under its four corners. A
 * path search tries the straight line, falls back on a breadth-first search over the cells, and
 * turns the result into one point to walk to. No way is kept between calls, so a walker has to ask
 * again as it moves.
 */
#include "sim/rooms/mp_grid.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Half the side of the square that a hero's body takes up on the grid.
constexpr float kHalfBody = 0.8f * ZarnMpCore::R_HERO;
/// A straight way is tested this often in each cell's length.
constexpr float kSampleGap = 0.2f;

constexpr int kUnvisited = -1;

/// The cells of a way, from the one beside the start to the target.
std::vector<int> WayFrom(const std::vector<int>& parents, int start, int target) {
    // Follows the parents back from the target, hence the reversal at the end. The start is left
    // out, so a target equal to it gives an empty way, a case that PathStep handles.
    std::vector<int> way;
    for (int cell = target; cell != start; cell = parents[cell]) {
        way.push_back(cell);
    }
    std::ranges::reverse(way);
    return way;
}

}  // namespace

// Floors rather than truncates: with the usual cell, 0.1 gives Off but -0.1 gives Off - 1.
int ZarnMpGrid::IndexAlong(float coordinate) const {
    // Clamped first: the offset must not overflow.
    const float cells = Clamp(std::floor(coordinate / Cell), -1e6f, 1e6f);
    return Off + ToInt(cells);
}

std::optional<int> ZarnMpGrid::CellIndex(MpPoint point) const {
    const int ix = IndexAlong(point.x);
    const int iz = IndexAlong(point.z);
    const bool isInside = ix >= 0 && iz >= 0 && ix < N && iz < N;
    return isInside ? std::optional(ix * N + iz) : std::nullopt;
}

MpPoint ZarnMpGrid::CentreOf(int cell) const {
    const auto along = [this](int index) {
        return Cell * (static_cast<float>(index - Off) + 0.5f);
    };
    return {along(cell / N), along(cell % N)};
}

bool ZarnMpGrid::Blocked(float x, float z, int team) const {
    const std::optional<int> cell = CellIndex({x, z});
    return !cell || Cb(*cell, team);
}

bool ZarnMpGrid::Cb(int cell, int team) const {
    // Team -1 looks for a gate of value 0, which is no gate, so every gate stops it. The index is
    // not checked and must lie on the grid.
    return B[cell] || (!Gt.empty() && Gt[cell] != 0 && Gt[cell] != team + 1);
}

// Four corners are enough while the body is narrower than a cell, 0.72 against the usual 0.773: no
// blocked cell can then hide between them.
bool ZarnMpGrid::Hit(MpPoint point, int team) const {
    return Blocked(point.x - kHalfBody, point.z - kHalfBody, team) ||
           Blocked(point.x - kHalfBody, point.z + kHalfBody, team) ||
           Blocked(point.x + kHalfBody, point.z - kHalfBody, team) ||
           Blocked(point.x + kHalfBody, point.z + kHalfBody, team);
}

bool ZarnMpGrid::Clear(MpPoint from, MpPoint to, int team) const {
    const MpPoint way = to - from;
    const int samples = ToInt(way.Length() / (Cell * kSampleGap)) + 1;
    // Begins at 1, so the starting point itself is not tested and a hero who already touches a
    // blocked cell can still walk out.
    for (int i = 1; i <= samples; ++i) {
        const MpPoint passed = way * static_cast<float>(i) / static_cast<float>(samples);
        if (Hit(from + passed, team)) {
            return false;
        }
    }
    return true;
}

std::optional<MpPoint> ZarnMpGrid::PathStep(MpPoint from, MpPoint to, int team, float reach) const {
    const std::optional<int> start = CellIndex(from);
    const std::optional<int> target = CellIndex(to);
    if (!start || !target) {
        return std::nullopt;
    }
    if (Clear(from, to, team)) {
        return to;
    }
    // The target's own cell is accepted even when blocked, but a cell that is merely within reach
    // has to be free.
    const std::optional<std::vector<int>> way = CellsToward(*start, team, [&](int cell) {
        return cell == *target || (Distance(CentreOf(cell), to) < reach && !Cb(cell, team));
    });
    if (!way) {
        return std::nullopt;
    }
    std::optional<MpPoint> farthest;
    // Skips ahead to the last centre that can be reached in a straight line, which cuts the zigzag
    // of the cells. It stops at the first that cannot.
    for (const int cell : *way) {
        if (!Clear(from, CentreOf(cell), team)) {
            break;
        }
        farthest = CentreOf(cell);
    }
    // The way is empty when the start cell already satisfies the search; the middle of that cell
    // is then the answer.
    if (farthest || way->empty()) {
        return farthest.value_or(CentreOf(*start));
    }
    // Between two corners a body has only this much to spare on either side of its cell's middle.
    const float spare = 0.9f * (Cell / 2 - kHalfBody);
    // With the usual cell the spare is about 0.024. A hero farther off than that goes to the
    // middle first, or its body would catch on a corner on the way to the next cell.
    const MpPoint middle = CentreOf(*start);
    return Distance(from, middle) > spare ? middle : CentreOf(way->front());
}

MpPoint ZarnMpGrid::NearestReachable(MpPoint from, MpPoint to, int team) const {
    if (!Hit(to, team) && PathStep(from, to, team)) {
        return to;
    }
    // Starting from the hero's own place, a centre must be strictly nearer to replace it, so
    // without any better cell the hero stays put.
    MpPoint nearest = from;
    const auto compare = [&](int cell) {
        const MpPoint centre = CentreOf(cell);
        if (Distance(centre, to) < Distance(nearest, to) && !Hit(centre, team)) {
            nearest = centre;
        }
        return false;  // and so the search goes on to the last cell
    };
    if (const std::optional<int> start = CellIndex(from)) {
        CellsToward(*start, team, compare);
    }
    return nearest;
}

/// Breadth first. The order in which neighbours are visited decides among equally short ways.
template <class IsThere>
std::optional<std::vector<int>> ZarnMpGrid::CellsToward(int start, int team,
                                                        IsThere isThere) const {
    std::vector<int> parents(static_cast<std::size_t>(N) * N, kUnvisited);
    std::vector<int> queue = {start};
    // Marks the start as visited and gives WayFrom its end.
    parents[start] = start;

    for (std::size_t next = 0; next < queue.size(); ++next) {
        const int cell = queue[next];
        if (isThere(cell)) {
            return WayFrom(parents, start, cell);
        }
        const int ix = cell / N;
        const int iz = cell % N;
        for (int x = std::max(ix - 1, 0); x <= std::min(ix + 1, N - 1); ++x) {
            for (int z = std::max(iz - 1, 0); z <= std::min(iz + 1, N - 1); ++z) {
                const int neighbour = x * N + z;
                // A diagonal step needs both cells beside it free, since the body would not fit
                // past a blocked corner.
                const bool cutsCorner =
                    x != ix && z != iz && (Cb(x * N + iz, team) || Cb(ix * N + z, team));
                // A blocked cell enters the queue only if it is the goal, and the search ends when
                // its turn comes, so no way leads through one.
                if (parents[neighbour] == kUnvisited && !cutsCorner &&
                    (!Cb(neighbour, team) || isThere(neighbour))) {
                    parents[neighbour] = cell;
                    queue.push_back(neighbour);
                }
            }
        }
    }
    return std::nullopt;
}

}  // namespace Orvessa::Keepwright
