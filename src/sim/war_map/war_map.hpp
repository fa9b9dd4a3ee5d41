// The ground of the ten-against-ten war as it is played, and its file.
#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <vector>

#include "core/bytes.hpp"
#include "core/numbers.hpp"
#include "sim/rooms/mp_point.hpp"
#include "sim/war_map/war_point.hpp"

namespace Orvessa::Keepwright {

/// One value for every grid point of the war map. Rows run along x, and lie one after the other
/// along z.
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

/// What a grid point of the war map says about its ground.
enum WarFlag : std::uint8_t { kWarBlocked = 1, kWarShallow = 2, kWarRoad = 4 };

/// Both ends of a war read the same file, so both know where a man can stand, and how high.
struct WarMap {
    static constexpr std::int32_t MAGIC = 0x314D564B;  ///< "KVM1"
    static constexpr float kWading = 0.6f;             ///< metres of water

    float SizeX = 0.0f;  ///< metres
    float SizeZ = 0.0f;
    float Cell = 0.0f;  ///< metres between two grid points
    float SeaLevel = 0.0f;
    WarGrid<float> H;         ///< heights
    WarGrid<std::uint8_t> F;  ///< `WarFlag`s
    std::vector<WarPoint> Plots;
    std::vector<int> PlotTeam;  ///< 0 or 1, one for each plot
    std::vector<MpPoint> Fords;
    std::vector<MpPoint> Villages;  ///< those that belong to nobody

    bool operator==(const WarMap&) const = default;

    int NX() const { return H.nx; }
    int NZ() const { return H.nz; }
    /// Beyond the map it is the edge's.
    float HeightAt(float x, float z) const { return Interpolate(H, x / Cell, z / Cell); }
    bool Blocked(float x, float z) const { return (FlagAt(x, z) & kWarBlocked) != 0; }
    /// Too deep to wade through.
    bool Deep(float x, float z) const { return HeightAt(x, z) < SeaLevel - kWading; }
    bool Road(float x, float z) const { return (FlagAt(x, z) & kWarRoad) != 0; }
    std::uint8_t FlagAt(float x, float z) const { return F.Nearest(x / Cell, z / Cell); }
};

Bytes WriteWarMap(const WarMap& map);

/// Nothing for a file that is short, foreign or beyond belief.
std::optional<WarMap> ReadWarMap(ByteView file);

/// Where the cells of a player's town lie on its plot. A town is laid out as at home, a little
/// larger, with its upper side towards the enemy.
struct WarPlot {
    static constexpr float CELL = 0.773f;   ///< metres to a cell, before `kScale`
    static constexpr float kScale = 1.35f;  ///< of the whole town
    static constexpr int kSide = 45;        ///< cells
    static constexpr float kCellOnTheMap = CELL * kScale;

    /// In metres from the middle of the own village: where its player looks at first, and finds the
    /// first squads.
    static constexpr MpPoint kFirstView{0.0f, -8.0f};

    static WarPlot Of(const WarMap& map, int plot);
    static WarPlot Facing(const WarPoint& centre, MpPoint middleOfMap);

    /// A point of the town's grid in metres from its middle, unscaled and unturned.
    static MpPoint Local(float column, float row) {
        constexpr float kMiddle = kSide / 2.0f;
        return {(column - kMiddle) * CELL, (row - kMiddle) * CELL};
    }
    /// That point on the map.
    MpPoint Place(float column, float row) const;
    float HeadingDegrees() const { return 90.0f * static_cast<float>(quarterTurns); }

    MpPoint centre;
    int quarterTurns = 0;  ///< clockwise, seen from above
};

}  // namespace Orvessa::Keepwright
