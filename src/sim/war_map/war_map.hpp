// The ground of the ten-against-ten war as it is played, and its file.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "core/bytes.hpp"
#include "sim/war_map/war_grid.hpp"
#include "sim/war_map/war_point.hpp"

namespace Orvessa::Keepwright {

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

}  // namespace Orvessa::Keepwright
