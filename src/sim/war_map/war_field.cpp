#include "sim/war_map/war_field.hpp"

#include "sim/war_map/site_choice.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLowestSoftened = 1.2f;

/// Ground that softening must not move.
WarGrid<char> FixedGround(const ZARN_KvTerrain& terrain) {
    constexpr float kShareOfPlot = 0.7f;  // of its area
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

/// The nearest of some places to another, which is not among its own neighbours.
const WarPoint& NearestPlot(const std::vector<WarPoint>& plots, const WarPoint& to) {
    return *BestSite(plots, [&](const WarPoint& plot) {
        const bool isItself = &plot == &to;
        return isItself ? std::nullopt : std::optional(-SquaredDistance(plot, to));
    });
}

bool Linked(const std::vector<WarLine>& roads, const WarPoint& a, const WarPoint& b) {
    return std::ranges::any_of(roads, [&](const WarLine& road) {
        return (road[0] == a && road[1] == b) || (road[0] == b && road[1] == a);
    });
}

}  // namespace

WarField WarField::Grow(int seed) {
    WarField field;
    field.terrain.Generate(seed);
    Soften(field.terrain);
    field.roads = MakeRoads(field.terrain);
    return field;
}

float WarField::RoadDist(float x, float z) const {
    return DistToPolylines(roads, {x, z});
}

void Soften(ZARN_KvTerrain& terrain) {
    constexpr int kPasses = 5;
    const WarGrid<char> fixed = FixedGround(terrain);
    for (int pass = 0; pass < kPasses; ++pass) {
        const WarGrid<float> before = terrain.H;
        for (int iz = 0; iz < before.nz; ++iz) {
            for (int ix = 0; ix < before.nx; ++ix) {
                if (!fixed.At(ix, iz)) {
                    terrain.H.At(ix, iz) = std::max(MeanAround(before, ix, iz), kLowestSoftened);
                }
            }
        }
    }
}

std::vector<WarLine> MakeRoads(const ZARN_KvTerrain& terrain) {
    std::vector<WarLine> roads = terrain.Roads;
    const auto half = terrain.Plots.begin() + terrain.Plots.size() / 2;
    for (const std::vector<WarPoint>& side :
         {std::vector(terrain.Plots.begin(), half), std::vector(half, terrain.Plots.end())}) {
        for (const WarPoint& plot : side) {
            const WarPoint& neighbour = NearestPlot(side, plot);
            if (!Linked(roads, neighbour, plot)) {
                roads.push_back({plot, neighbour});
            }
        }
    }
    for (const WarPoint& village : terrain.NeutralVillages) {
        roads.push_back({village, NearestPlot(terrain.Plots, village)});
    }
    return roads;
}

}  // namespace Orvessa::Keepwright
