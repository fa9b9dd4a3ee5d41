/*
 * Makes the field from a seed and bakes it into the played map. `WarField::Grow` generates the
 * terrain, softens its heights and then joins plots and villages with roads. `BakeWarMap` takes
 * that finished field, flags each grid point by height, slope, roads and fords, and fills in teams
 * and plot heights. Softening changes `H` after the plots were placed, so baking reads their
 * heights anew.
 */
#include "sim/war_map/war_field.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "sim/war_map/war_point.hpp"

namespace Orvessa::Keepwright {
namespace {

// Serves twice: ground below it is left alone, and softened ground is never brought below it.
// Softening therefore can't turn dry land into shore or water.
constexpr float kLowestSoftened = 1.2f;

// Where a man can walk.
constexpr float kSteepest = 0.866f;   ///< the upward part of the normal: about 30 degrees
constexpr float kDeepest = 0.55f;     ///< below the sea's surface
constexpr float kShallowest = 0.05f;  ///< above it
constexpr float kRoadWidth = 2.5f;
constexpr float kFordRadius = 5.5f;

/// Ground that softening must not move.
WarGrid<char> FixedGround(const ZARN_KvTerrain& terrain) {
    constexpr float kShareOfPlot = 0.7f;  // of its area
    // A share of the area needs the root for the radius: 24 m times 0.837 gives about 20 m. The
    // outer ring of the disc is still softened, which blends the plot into the land round it.
    const float plot = terrain.PlotRadius * std::sqrt(kShareOfPlot);
    WarGrid<char> fixed(terrain.H.nx, terrain.H.nz);
    for (int iz = 0; iz < fixed.nz; ++iz) {
        for (int ix = 0; ix < fixed.nx; ++ix) {
            const MpPoint at{terrain.Cell * static_cast<float>(ix),
                             terrain.Cell * static_cast<float>(iz)};
            fixed.At(ix, iz) = terrain.H.At(ix, iz) < kLowestSoftened ||
                               terrain.IsWater(at.x, at.z) || Spacing(at, terrain.Plots) < plot;
        }
    }
    return fixed;
}

// Averages the point with its neighbours, up to nine in all. On the map's edge there are six and
// in a corner four, so the sum is divided by the number found.
float MeanAround(const WarGrid<float>& heights, int ix, int iz) {
    float sum = 0.0f;
    int count = 0;
    for (int z = std::max(iz - 1, 0); z <= std::min(iz + 1, heights.nz - 1); ++z) {
        for (int x = std::max(ix - 1, 0); x <= std::min(ix + 1, heights.nx - 1); ++x) {
            sum += heights.At(x, z);
            ++count;
        }
    }
    return sum / static_cast<float>(count);
}

/// Rounds off the hills, and leaves plots and water as they are.
void Soften(ZARN_KvTerrain& terrain) {
    constexpr int kPasses = 5;
    // Worked out once, before the first pass, so the same points stay fixed throughout even as the
    // land beside them changes.
    const WarGrid<char> fixed = FixedGround(terrain);
    for (int pass = 0; pass < kPasses; ++pass) {
        // Each pass reads from a copy; otherwise a point would be averaged with neighbours already
        // softened, and the result would lean in the direction of the loop.
        const WarGrid<float> before = terrain.H;
        for (int iz = 0; iz < before.nz; ++iz) {
            for (int ix = 0; ix < before.nx; ++ix) {
                if (!fixed.At(ix, iz)) {
                    // Fixed points still count in their neighbours' means, so hills settle towards
                    // the level of a plot's edge. With five passes a height can make itself felt
                    // up to five cells away.
                    terrain.H.At(ix, iz) = std::max(MeanAround(before, ix, iz), kLowestSoftened);
                }
            }
        }
    }
}

/// The nearest of some places to another, which is not among its own neighbours.
const WarPoint& NearestPlot(const std::vector<WarPoint>& plots, const WarPoint& to) {
    // The score is the negated squared distance, so 30 m (-900) beats 50 m (-2500). `plots` must
    // hold at least one place besides `to`, as the result is dereferenced unchecked.
    return *BestSite(plots, [&](const WarPoint& plot) {
        // Goes by address, not by value: `to` is skipped only if it is an element of this very
        // vector. A copy would be found as its own neighbour at distance 0.
        const bool isItself = &plot == &to;
        return isItself ? std::nullopt : std::optional(-SquaredDistance(plot, to));
    });
}

bool Linked(const std::vector<WarLine>& roads, const WarPoint& a, const WarPoint& b) {
    return std::ranges::any_of(roads, [&](const WarLine& road) {
        // A road counts in either direction, and the points must be exactly equal. Only its first
        // two points are looked at, so each road needs at least two.
        return (road[0] == a && road[1] == b) || (road[0] == b && road[1] == a);
    });
}

/// The roads to the fords, and those between neighbours and to the villages.
std::vector<WarLine> MakeRoads(const ZARN_KvTerrain& terrain) {
    std::vector<WarLine> roads = terrain.Roads;
    const auto half = terrain.Plots.begin() + terrain.Plots.size() / 2;
    // Each side is a vector of its own, so a plot is never joined to one across the middle. Both
    // `side` and `plot` come from that same copy, which the address test in `NearestPlot` depends
    // on.
    for (const std::vector<WarPoint>& side :
         {std::vector(terrain.Plots.begin(), half), std::vector(half, terrain.Plots.end())}) {
        for (const WarPoint& plot : side) {
            const WarPoint& neighbour = NearestPlot(side, plot);
            // Two plots are often each other's nearest: the first lays the road, and the second
            // finds it here and adds none.
            if (!Linked(roads, neighbour, plot)) {
                roads.push_back({plot, neighbour});
            }
        }
    }
    for (const WarPoint& village : terrain.NeutralVillages) {
        // Villages search the plots of both sides, so one near the middle may be joined to either.
        roads.push_back({village, NearestPlot(terrain.Plots, village)});
    }
    return roads;
}

/// What the ground itself allows at a grid point, before fords are laid.
std::uint8_t GroundFlag(const ZARN_KvTerrain& terrain, int ix, int iz) {
    const float x = terrain.Cell * static_cast<float>(ix);
    const float z = terrain.Cell * static_cast<float>(iz);
    const float height = terrain.H.At(ix, iz) - terrain.SeaLevel;
    // A rim one point wide is closed even where the ground would allow walking.
    const bool onEdge = ix == 0 || iz == 0 || ix == terrain.H.nx - 1 || iz == terrain.H.nz - 1;
    // Deep water and steep slopes block alike. The limit of 0.866 is the cosine of 30 degrees, and
    // a smaller upward part means a steeper slope.
    if (onEdge || height < -kDeepest || terrain.NormalAt(x, z).y < kSteepest) {
        return kWarBlocked;
    }
    return height < kShallowest ? kWarShallow : 0;
}

bool IsFord(const ZARN_KvTerrain& terrain, MpPoint at) {
    return std::ranges::any_of(terrain.Crossings, [&](const MpPoint& ford) {
        // Includes the rim of the circle, whereas the road test in `FlagPoints` leaves out points
        // at exactly its width.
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
            // Assigned, not added, so this must stay ahead of the road and ford flags.
            flags = GroundFlag(field.terrain, ix, iz);
            if (field.RoadDist(at.x, at.z) < kRoadWidth) {
                flags |= kWarRoad;
                // Counts points near a road even if they are blocked, but not those that become
                // road only through a ford.
                ++onRoads;
            }
            if (IsFord(field.terrain, at)) {
                // Opens the ground round a ford whatever its depth or slope, while its shallow
                // flag is kept.
                flags = (flags & ~kWarBlocked) | kWarRoad;
            }
        }
    }
    return onRoads;
}

}  // namespace

WarField WarField::Grow(int seed) {
    WarField field;
    // The order matters: softening needs the finished grid and the plots, which tell it what to
    // leave alone.
    field.terrain.Generate(seed);
    Soften(field.terrain);
    field.roads = MakeRoads(field.terrain);
    return field;
}

float WarField::RoadDist(float x, float z) const {
    return DistToPolylines(roads, {x, z});
}

std::optional<BakedWarMap> BakeWarMap(const WarField& field) {
    const ZARN_KvTerrain& terrain = field.terrain;
    // Without all ten places on a side there is no map, and the caller has to try another seed or
    // do without.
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
        // The second half holds the mirror images, so plots i and i + 10 belong to opposite teams.
        map.PlotTeam.push_back(i < map.Plots.size() / 2 ? 0 : 1);
        // The height kept in the terrain dates from before softening; this one agrees with the
        // ground in `H`.
        map.Plots[i].y = map.HeightAt(map.Plots[i].x, map.Plots[i].z);
    }
    for (const WarPoint& village : terrain.NeutralVillages) {
        map.Villages.push_back(village.Ground());
    }
    std::string summary =
        fmt::format("{}x{} chan={} can={} duong={} plots={} fords={}", map.NX(), map.NZ(),
                    CountFlag(map, kWarBlocked), CountFlag(map, kWarShallow), onRoads,
                    map.Plots.size(), map.Fords.size());
    return BakedWarMap{std::move(map), std::move(summary)};
}

}  // namespace Orvessa::Keepwright
