/*
 * Turns the heights of a map into a grid of cells, numbered row by row, and answers where each
 * team can stand and walk. The efforts and the mainland are worked out once, on construction, and
 * stay fixed. `Build` and `Clear` change only who holds a cell and whom it bars. The searches and
 * the test for a straight walk read both layers through `IsOpen`, so they follow the buildings as
 * they come and go.
 */
#include "server/war/simulation/ground.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

/// Metres up or down for each metre ahead.
float SteepnessAt(const WarMap& map, MpPoint at) {
    // The heights are taken half a map cell to either side, a whole `map.Cell` apart, hence the
    // division. With a cell of 2 m, rises of 0.6 along x and 0.8 along z give 1.0 / 2 = 0.5.
    const float reach = map.Cell / 2;
    const float alongX = map.HeightAt(at.x + reach, at.z) - map.HeightAt(at.x - reach, at.z);
    const float alongZ = map.HeightAt(at.x, at.z + reach) - map.HeightAt(at.x, at.z - reach);
    return std::hypot(alongX, alongZ) / map.Cell;
}

int EffortAt(const WarMap& map, MpPoint at) {
    constexpr float kGentle = 0.3f;
    constexpr float kEffortOfSteepness = 60.0f;
    constexpr int kInWater = 16;
    constexpr int kMost = 45;
    if (map.Deep(at.x, at.z)) {
        return 0;
    }
    // Only steepness beyond 0.3 costs anything. At 0.47 the excess of 0.17 gives 10.2, cut to 10,
    // so 20 on dry land and 26 in shallows. At 1.0 it would be 52, and the cap makes it 45. That
    // keeps the value within a byte, and below the 255 at which `IsClear` by default ignores
    // effort.
    const float steep = std::max(SteepnessAt(map, at) - kGentle, 0.0f);
    const int level = map.HeightAt(at.x, at.z) < map.SeaLevel ? kInWater : Ground::kEven;
    return std::min(level + ToInt(kEffortOfSteepness * steep), kMost);
}

}  // namespace

MpPoint Footprint::NearestTo(MpPoint point) const {
    return {Clamp(point.x, low.x, high.x), Clamp(point.z, low.z, high.z)};
}

// `CellCount()` sizes the vectors, so `columns_` and `rows_` have to be declared before them:
// members are initialised in the order of their declaration. `FindMainland` reads `efforts_` and
// must come after the loop that fills it.
Ground::Ground(const WarMap& map)
    : columns_(ToInt(map.SizeX / kCell)),
      rows_(ToInt(map.SizeZ / kCell)),
      efforts_(CellCount()),
      barriers_(CellCount()),
      houses_(CellCount(), kNobody),
      mainland_(CellCount()) {
    for (int cell = 0; cell < CellCount(); ++cell) {
        efforts_[cell] = static_cast<std::uint8_t>(EffortAt(map, CentreOf(cell)));
    }
    FindMainland();
}

/// The largest piece of land that hangs together. Fords join the banks of the river.
void Ground::FindMainland() {
    std::vector<bool> seen(CellCount());
    std::vector<int> largest;
    for (int first = 0; first < CellCount(); ++first) {
        std::vector<int> piece;
        const auto visit = [&](int cell) {
            if (efforts_[cell] != 0 && !seen[cell]) {
                seen[cell] = true;
                piece.push_back(cell);
            }
        };
        // Deep water and cells of an earlier piece leave `piece` empty, and the loop below does
        // not run. Otherwise `piece` is both the queue of the flood and its result.
        visit(first);
        for (std::size_t next = 0; next < piece.size(); ++next) {
            const int cell = piece[next];
            const int column = cell % columns_;
            // At the edge of the map the neighbour falls back to the cell itself, which is already
            // seen. With 4 columns and 3 rows, cell 1 looks up to max(-3, 1) = 1, and cell 9 looks
            // down to min(13, 9) = 9.
            visit(column > 0 ? cell - 1 : cell);
            visit(column < columns_ - 1 ? cell + 1 : cell);
            visit(std::max(cell - columns_, column));
            visit(std::min(cell + columns_, CellCount() - columns_ + column));
        }
        if (piece.size() > largest.size()) {
            largest = std::move(piece);
        }
    }
    for (const int cell : largest) {
        mainland_[cell] = true;
    }
}

int Ground::CellOf(MpPoint place) const {
    const int column = Clamp(ToInt(place.x / kCell), 0, columns_ - 1);
    const int row = Clamp(ToInt(place.z / kCell), 0, rows_ - 1);
    return row * columns_ + column;
}

// With 100 columns, the place (2.3, 3.2) lies in cell 302, and the centre of that cell is (2.5,
// 3.5).
MpPoint Ground::CentreOf(int cell) const {
    return {(static_cast<float>(cell % columns_) + 0.5f) * kCell,
            (static_cast<float>(cell / columns_) + 0.5f) * kCell};
}

template <class Visit>
void Ground::ForEachCell(const Footprint& footprint, const Visit& visit) {
    // A cell belongs to whatever covers its middle, so a wall of one town cell has no gaps.
    const auto first = [](float edge) { return CeilToInt(edge / kCell - 0.5f); };
    // The upper bound is exclusive. From 2.0 to 4.4 the columns are 2 and 3; up to 4.6 column 4
    // joins them, as its middle at 4.5 is now covered. Footprints that only share an edge
    // therefore never share a cell.
    const int lastColumn = std::min(first(footprint.high.x), columns_);
    const int lastRow = std::min(first(footprint.high.z), rows_);
    for (int row = std::max(first(footprint.low.z), 0); row < lastRow; ++row) {
        for (int column = std::max(first(footprint.low.x), 0); column < lastColumn; ++column) {
            visit(row * columns_ + column);
        }
    }
}

// `team` has to be 0 or 1, as the foe is `1 - team`. For team 0, a house gives the bits 1 | 2 = 3
// and bars both teams. A wall gives 1 | 2 | 8 = 11, so that team 1 may also break it, and a gate 2
// | 8 = 10, open to its owners.
void Ground::Build(int house, const Footprint& footprint, Barrier barrier, int team) {
    const int foe = 1 - team;
    const int forOwners = barrier == Barrier::Gate ? 0 : Shut(team);
    const int forFoes = Shut(foe) | (barrier == Barrier::House ? 0 : Breach(foe));
    ForEachCell(footprint, [&](int cell) {
        if (houses_[cell] == kNobody) {
            houses_[cell] = house;
            barriers_[cell] = static_cast<std::uint8_t>(forOwners | forFoes);
        }
    });
}

// Needs the footprint that was given to `Build`, since cells outside it keep their barrier. Cells
// in it that belong to another house are left alone.
void Ground::Clear(int house, const Footprint& footprint) {
    ForEachCell(footprint, [&](int cell) {
        if (houses_[cell] == house) {
            houses_[cell] = kNobody;
            barriers_[cell] = 0;
        }
    });
}

bool Ground::IsClear(MpPoint from, MpPoint to, int team, int effort) const {
    constexpr float kSampleGap = 0.45f;
    // The added 1 keeps the gap below 0.45 m and the divisor above zero. Over 2 m it makes 5
    // samples, 0.4 m apart. The cell at `from` is not tested itself, so a man may set out from a
    // closed one.
    const int samples = ToInt(Distance(from, to) / kSampleGap) + 1;
    const MpPoint step = (to - from) / static_cast<float>(samples);
    int last = CellOf(from);
    for (int i = 1; i <= samples; ++i) {
        const int cell = CellOf(from + step * static_cast<float>(i));
        if (cell == last) {
            continue;
        }
        if (!IsOpen(cell, team) || efforts_[cell] > effort) {
            return false;
        }
        last = cell;
    }
    return true;
}

// A flood in steps of one cell, so nearer cells, counted in steps, come first. The starting cell
// is in the result even if it is closed. `far` is measured straight from `place`, not along the
// walk, and a step off the map lands in the same edge cell, already seen.
std::vector<int> Ground::ReachedFrom(MpPoint place, int team, float far) const {
    std::vector<bool> seen(CellCount());
    std::vector<int> reached = {CellOf(place)};
    const auto visit = [&](int cell) {
        if (!seen[cell] && IsOpen(cell, team) && Distance(CentreOf(cell), place) <= far) {
            seen[cell] = true;
            reached.push_back(cell);
        }
    };
    seen[reached.front()] = true;
    for (std::size_t next = 0; next < reached.size(); ++next) {
        const MpPoint at = CentreOf(reached[next]);
        for (const MpPoint step : {MpPoint{kCell, 0}, {-kCell, 0}, {0, kCell}, {0, -kCell}}) {
            visit(CellOf(at + step));
        }
    }
    return reached;
}

int Ground::NearestOpen(MpPoint place, int team) const {
    const int middle = CellOf(place);
    const int column = middle % columns_;
    const int row = middle / columns_;
    const int farthest = std::max(columns_, rows_);
    // Square rings grow around the place, and the first with a fitting cell decides; distances are
    // compared only within that ring. Ring 2 tests 5 cells in its top and bottom rows and 2 in
    // each of the 3 rows between, 16 in all.
    for (int ring = 0; ring < farthest; ++ring) {
        int nearest = kNobody;
        float shortest = 1e9f;
        for (int z = std::max(row - ring, 0); z <= std::min(row + ring, rows_ - 1); ++z) {
            // Only the ring's edge is new.
            const int stride = std::abs(z - row) == ring ? 1 : std::max(2 * ring, 1);
            for (int x = column - ring; x <= column + ring; x += stride) {
                const int cell = z * columns_ + x;
                if (x < 0 || x >= columns_ || !mainland_[cell] || !IsOpen(cell, team)) {
                    continue;
                }
                const float away = Distance(CentreOf(cell), place);
                if (away < shortest) {
                    shortest = away;
                    nearest = cell;
                }
            }
        }
        if (nearest != kNobody) {
            return nearest;
        }
    }
    return middle;
}

}  // namespace Orvessa::Keepwright::Server::Kharu
