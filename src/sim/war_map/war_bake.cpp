/*
 * Turns a grown field into the map that is played, with a byte of flags for each grid point.
 * `BakeWarMap` copies the terrain's grid and places, then `FlagPoints` combines the ground's own
 * limits with roads and fords. Last come teams, plot heights and a summary line that counts the
 * flags, so it has to follow the flagging.
 */
#include <algorithm>

#include <fmt/format.h>

#include "sim/war_map/war_field.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSteepest = 0.866f;   ///< the upward part of the normal: about 30 degrees
constexpr float kDeepest = 0.55f;     ///< below the sea's surface
constexpr float kShallowest = 0.05f;  ///< above it
constexpr float kRoadWidth = 2.5f;
constexpr float kFordRadius = 5.5f;

/// What the ground itself allows at a grid point, before fords are laid.
std::uint8_t GroundFlag(const ZARN_KvTerrain& terrain, int ix, int iz) {
    const float x = terrain.Cell * static_cast<float>(ix);
    const float z = terrain.Cell * static_cast<float>(iz);
    const float height = terrain.H.At(ix, iz) - terrain.SeaLevel;
    // The outermost points are blocked whatever their height, which puts a closed rim round the
    // map.
    const bool onEdge = ix == 0 || iz == 0 || ix == terrain.H.nx - 1 || iz == terrain.H.nz - 1;
    // With the sea at 0, a bed at -0.6 is blocked and one at -0.3 is shallow, provided it isn't
    // too steep.
    if (onEdge || height < -kDeepest || terrain.NormalAt(x, z).y < kSteepest) {
        return kWarBlocked;
    }
    return height < kShallowest ? kWarShallow : 0;
}

bool IsFord(const ZARN_KvTerrain& terrain, MpPoint at) {
    return std::ranges::any_of(terrain.Crossings, [&](const MpPoint& ford) {
        // Compares squares, which spares the root; a point exactly 5.5 m away still belongs to the
        // ford.
        return (at - ford).SquaredLength() <= kFordRadius * kFordRadius;
    });
}

int CountFlag(const WarMap& map, WarFlag flag) {
    return static_cast<int>(std::ranges::count_if(
        map.F.values, [&](std::uint8_t flags) { return (flags & flag) != 0; }));
}

/// Returns how many points lie on roads.
int FlagPoints(WarMap& map, const WarField& field) {
    int onRoads = 0;
    for (int iz = 0; iz < map.NZ(); ++iz) {
        for (int ix = 0; ix < map.NX(); ++ix) {
            const MpPoint at{map.Cell * static_cast<float>(ix), map.Cell * static_cast<float>(iz)};
            std::uint8_t& flags = map.F.At(ix, iz);
            flags = GroundFlag(field.terrain, ix, iz);
            if (field.RoadDist(at.x, at.z) < kRoadWidth) {
                // A road adds its flag but lifts no block, so steep ground under it stays closed.
                flags |= kWarRoad;
                ++onRoads;
            }
            if (IsFord(field.terrain, at)) {
                // Has to come after the ground's flag, which it overrides. The shallow flag
                // survives, and points reached only through a ford aren't in `onRoads`.
                flags = (flags & ~kWarBlocked) | kWarRoad;
            }
        }
    }
    return onRoads;
}

}  // namespace

std::optional<BakedWarMap> BakeWarMap(const WarField& field) {
    const ZARN_KvTerrain& terrain = field.terrain;
    // This counts one side's plots; the places not found lie at the map's corner and can't be
    // played.
    if (terrain.LastPlotChosen < ZARN_KvTerrain::kPlotsPerSide) {
        return std::nullopt;
    }
    WarMap map{.SizeX = terrain.SizeX,
               .SizeZ = terrain.SizeZ,
               .Cell = terrain.Cell,
               .SeaLevel = terrain.SeaLevel,
               .H = terrain.H,
               .F = WarGrid<std::uint8_t>(terrain.H.nx, terrain.H.nz),
               .Plots = terrain.Plots,
               .PlotTeam = {},
               .Fords = terrain.Crossings,
               .Villages = {}};
    const int onRoads = FlagPoints(map, field);
    for (std::size_t i = 0; i < map.Plots.size(); ++i) {
        // Relies on the left side's plots coming first: of 20, numbers 0 to 9 go to team 0 and 10
        // to 19 to team 1.
        map.PlotTeam.push_back(i < map.Plots.size() / 2 ? 0 : 1);
        // Taken from the baked grid, just as `ReadWarMap` does it, so a map read back from a file
        // has its plots at the same heights.
        map.Plots[i].y = map.HeightAt(map.Plots[i].x, map.Plots[i].z);
    }
    for (const WarPoint& village : terrain.NeutralVillages) {
        map.Villages.push_back(village.Ground());
    }
    std::string summary =
        fmt::format("{}x{} chan={} can={} duong={} plots={} fords={}", map.NX(), map.NZ(),
                    CountFlag(map, kWarBlocked), CountFlag(map, kWarShallow), onRoads,
                    map.Plots.size(), map.Fords.size());
    // The map is moved out only now, since the summary above still reads it.
    return BakedWarMap{std::move(map), std::move(summary)};
}

}  // namespace Orvessa::Keepwright
