/*
 * Writes a war map to bytes, reads it back, and lays out places on a plot. `WriteWarMap` and
 * `ReadWarMap` must name the same fields in the same order and sizes, since the file has no field
 * names. The reader checks sizes and numbers as it goes, gathers any fault in one flag and returns
 * no map if it is set. `WarPlot` turns a plot by quarter turns so that it faces the middle of the
 * map.
 */
#include "sim/war_map/war_map.hpp"

#include <bit>
#include <cmath>
#include <cstring>

namespace Orvessa::Keepwright {
namespace {

// Numbers are copied to and from the file byte for byte, without any swapping.
static_assert(std::endian::native == std::endian::little, "the file is little-endian");

constexpr std::int32_t kVersion = 1;

class Writer {
public:
    // Writes its arguments from left to right, each at the full size of its own type, so a change
    // of type changes the file's layout.
    template <class... Numbers>
    void Put(Numbers... numbers) {
        (PutArray(&numbers, 1), ...);
    }

    template <class Number>
    void PutArray(const Number* numbers, std::size_t count) {
        const auto* raw = reinterpret_cast<const std::uint8_t*>(numbers);
        bytes.insert(bytes.end(), raw, raw + count * sizeof(Number));
    }

    void PutPoints(const std::vector<MpPoint>& points) {
        Put(static_cast<std::int32_t>(points.size()));
        for (const MpPoint& point : points) {
            Put(point.x, point.z);
        }
    }

    Bytes bytes;
};

/// Goes on giving zeros once the file has failed, so that its reader asks only at the end.
class Reader {
public:
    explicit Reader(ByteView file) : left_(file) {}

    // Only ever set, never cleared: a later good read can't hide an earlier fault.
    bool failed = false;

    template <class Number>
    Number Get() {
        Number number{};
        GetArray(&number, 1);
        return number;
    }

    /// A length or a height.
    float Finite() {
        const float number = Get<float>();
        // An infinity or a NaN would pass through comparisons and spoil later sums, so it counts
        // as a fault.
        failed |= !std::isfinite(number);
        return number;
    }

    float Positive() {
        const float number = Finite();
        failed |= number <= 0;
        return number;
    }

    /// How many records of so many bytes follow; 0 when the file cannot hold them.
    int Count(std::size_t recordSize) {
        const auto count = Get<std::int32_t>();
        // Divides the bytes left instead of multiplying the count, which could overflow: with 100
        // bytes left and records of 12, at most 8 are accepted. The sign is tested before the
        // cast, which would make a negative count huge.
        failed |= count < 0 || static_cast<std::size_t>(count) > left_.size() / recordSize;
        return failed ? 0 : count;
    }

    template <class Number>
    WarGrid<Number> Grid(std::int32_t nx, std::int32_t nz) {
        const std::size_t room = left_.size() / sizeof(Number);
        // Two points each way are the least that `Interpolate` needs. The test on `nz` comes first
        // and so guards the division, and the size is checked against the file before memory is
        // taken for it.
        failed |= nx < 2 || nz < 2 || static_cast<std::size_t>(nx) > room / nz;
        if (failed) {
            return {};
        }
        WarGrid<Number> grid(nx, nz);
        GetArray(grid.values.data(), grid.values.size());
        return grid;
    }

    MpPoint Point() {
        const float x = Finite();
        return {x, Finite()};
    }

    std::vector<MpPoint> Points() {
        std::vector<MpPoint> points(Count(2 * sizeof(float)));
        for (MpPoint& point : points) {
            point = Point();
        }
        return points;
    }

private:
    template <class Number>
    void GetArray(Number* numbers, std::size_t count) {
        const std::size_t size = count * sizeof(Number);
        // Copies the whole array or nothing; after a failure the target keeps the zeros it was
        // made with.
        failed |= size > left_.size();
        if (!failed) {
            std::memcpy(numbers, left_.data(), size);
            left_ = left_.subspan(size);
        }
    }

    ByteView left_;
};

void ReadPlots(Reader& in, WarMap& map) {
    // A record is 12 bytes: x, z and the team. The height isn't in the file and stays 0 until
    // `ReadWarMap` sets it from the grid.
    const int count = in.Count(2 * sizeof(float) + sizeof(std::int32_t));
    for (int i = 0; i < count; ++i) {
        const MpPoint at = in.Point();
        const auto team = in.Get<std::int32_t>();
        in.failed |= team != 0 && team != 1;
        map.Plots.push_back({at.x, 0, at.z});
        map.PlotTeam.push_back(team);
    }
}

}  // namespace

Bytes WriteWarMap(const WarMap& map) {
    Writer out;
    // One pair of sizes serves both grids, so `F` must have as many columns and rows as `H`.
    out.Put(WarMap::MAGIC, kVersion, map.SizeX, map.SizeZ, map.Cell, map.SeaLevel, map.NX(),
            map.NZ());
    out.PutArray(map.H.values.data(), map.H.values.size());
    out.PutArray(map.F.values.data(), map.F.values.size());
    out.Put(static_cast<std::int32_t>(map.Plots.size()));
    for (std::size_t i = 0; i < map.Plots.size(); ++i) {
        out.Put(map.Plots[i].x, map.Plots[i].z, std::int32_t{map.PlotTeam[i]});
    }
    out.PutPoints(map.Fords);
    out.PutPoints(map.Villages);
    // A member isn't moved on return by itself; without the move all the bytes would be copied.
    return std::move(out.bytes);
}

std::optional<WarMap> ReadWarMap(ByteView file) {
    Reader in(file);
    if (in.Get<std::int32_t>() != WarMap::MAGIC) {
        return std::nullopt;
    }
    in.Get<std::int32_t>();  // the version says nothing yet
    WarMap map;
    map.SizeX = in.Positive();
    map.SizeZ = in.Positive();
    map.Cell = in.Positive();
    map.SeaLevel = in.Finite();
    const auto nx = in.Get<std::int32_t>();
    const auto nz = in.Get<std::int32_t>();
    map.H = in.Grid<float>(nx, nz);
    map.F = in.Grid<std::uint8_t>(nx, nz);
    for (const float height : map.H.values) {
        in.failed |= !std::isfinite(height);
    }
    ReadPlots(in, map);
    map.Fords = in.Points();
    map.Villages = in.Points();
    // Must come before the heights are looked up, which needs a filled grid and a cell size above
    // zero.
    if (in.failed) {
        return std::nullopt;
    }
    for (WarPoint& plot : map.Plots) {
        plot.y = map.HeightAt(plot.x, plot.z);
    }
    return map;
}

WarPlot WarPlot::Of(const WarMap& map, int plot) {
    // `at` throws for a plot number outside the list.
    return Facing(map.Plots.at(plot), {map.SizeX / 2, map.SizeZ / 2});
}

WarPlot WarPlot::Facing(const WarPoint& centre, MpPoint middleOfMap) {
    const MpPoint inward = middleOfMap - centre.Ground();
    // The angle is measured from +z towards +x. A plot at (40, 160) on a map with its middle at
    // (240, 160) looks along (200, 0), which is 90 degrees and one quarter turn.
    const float degrees = std::atan2(inward.x, inward.z) * kRadToDeg;
    return {.centre = centre.Ground(), .quarterTurns = RoundToInt(degrees / 90)};
}

MpPoint WarPlot::Place(float column, float row) const {
    MpPoint point = Local(column, row) * kScale;
    // Turns run from -2 to 2, and adding 4 makes the remainder positive: -1 becomes 3. Each step
    // takes +z to +x, the same direction in which `Facing` measures.
    for (int turn = (quarterTurns + 4) % 4; turn > 0; --turn) {
        point = {point.z, -point.x};
    }
    return centre + point;
}

}  // namespace Orvessa::Keepwright
