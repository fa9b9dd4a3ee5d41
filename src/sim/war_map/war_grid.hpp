// One value for every grid point of the war map.
#pragma once

#include <algorithm>
#include <vector>

#include "core/numbers.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

/// Rows run along x, and lie one after the other along z.
template <class Value>
struct WarGrid {
    int nx = 0;
    int nz = 0;
    std::vector<Value> values;

    WarGrid() = default;
    WarGrid(int columns, int rows)
        : nx(columns), nz(rows), values(static_cast<std::size_t>(columns) * rows) {}

    bool operator==(const WarGrid&) const = default;

    Value& At(int ix, int iz) { return values[static_cast<std::size_t>(iz) * nx + ix]; }
    const Value& At(int ix, int iz) const { return values[static_cast<std::size_t>(iz) * nx + ix]; }

    /// The grid point nearest to a place that is given in cells; the edge's for one beyond it.
    const Value& Nearest(float column, float row) const {
        return At(Clamp(RoundToInt(column), 0, nx - 1), Clamp(RoundToInt(row), 0, nz - 1));
    }
};

/// The height between the grid points, at a place that is given in cells.
inline float Interpolate(const WarGrid<float>& heights, float column, float row) {
    column = Clamp(column, 0.0f, static_cast<float>(heights.nx) - 1.001f);
    row = Clamp(row, 0.0f, static_cast<float>(heights.nz) - 1.001f);
    const int ix = ToInt(column);
    const int iz = ToInt(row);
    const float tx = column - static_cast<float>(ix);
    const float tz = row - static_cast<float>(iz);
    return LerpUnclamped(LerpUnclamped(heights.At(ix, iz), heights.At(ix + 1, iz), tx),
                         LerpUnclamped(heights.At(ix, iz + 1), heights.At(ix + 1, iz + 1), tx), tz);
}

/// How steeply the ground rises along x and along z at a grid point, from the points beside it.
inline MpPoint RiseAt(const WarGrid<float>& heights, float cell, int ix, int iz) {
    const int left = std::max(ix - 1, 0);
    const int right = std::min(ix + 1, heights.nx - 1);
    const int front = std::max(iz - 1, 0);
    const int back = std::min(iz + 1, heights.nz - 1);
    return {
        (heights.At(right, iz) - heights.At(left, iz)) / (static_cast<float>(right - left) * cell),
        (heights.At(ix, back) - heights.At(ix, front)) / (static_cast<float>(back - front) * cell)};
}

}  // namespace Orvessa::Keepwright
