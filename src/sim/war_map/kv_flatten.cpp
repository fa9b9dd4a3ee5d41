// Level ground under plots and villages, and the roads that lead from the plots to the river.
#include <cmath>

#include "sim/war_map/kv_terrain.hpp"
#include "sim/war_map/site_choice.hpp"
#include "sim/war_map/war_noise.hpp"

namespace Orvessa::Keepwright {

/// Level ground, and the ring round it that leads back to the land.
struct ZARN_KvTerrain::Disc {
    MpPoint centre;
    float height = 0.0f;
    float radius = 0.0f;
    float falloff = 0.0f;
};

// The heights come from the y of the plots and villages, so both lists must be filled before
// FlattenAll asks for the discs.
std::vector<ZARN_KvTerrain::Disc> ZARN_KvTerrain::Discs() const {
    std::vector<Disc> discs;
    for (const WarPoint& plot : Plots) {
        discs.push_back({plot.Ground(), plot.y, PlotRadius, PlotFalloff});
    }
    for (const WarPoint& village : NeutralVillages) {
        discs.push_back({village.Ground(), village.y, 14, 8});
    }
    return discs;
}

// Works in two passes: FlattenInner levels the inside of the discs, then a walk over the whole map
// blends the rings round them into the land.
void ZARN_KvTerrain::FlattenAll() {
    const std::vector<Disc> discs = Discs();
    for (const Disc& disc : discs) {
        FlattenInner(disc);
    }
    ForEachNear({0, 0}, {SizeX, SizeZ}, 0, [&](int ix, int iz, MpPoint at) {
        float strongest = 0.0f;
        float target = 0.0f;
        for (const Disc& disc : discs) {
            const float distance = Distance(disc.centre, at);
            if (distance <= disc.radius) {
                // Ground inside a disc is level by now, and a neighbour's ring must not tilt it.
                return;
            }
            const float weight =
                1 - WarNoise::SStep(disc.radius, disc.radius + disc.falloff, distance);
            // One disc decides, the one felt most; a tie goes to the earlier. A village is felt
            // fully at 14 metres and not at all from 22. Where no disc reaches, the weight stays 0
            // and the land keeps its height.
            if (weight > strongest) {
                strongest = weight;
                target = disc.height;
            }
        }
        H.At(ix, iz) = Lerp(H.At(ix, iz), target, strongest);
    });
}

void ZARN_KvTerrain::FlattenInner(const Disc& disc) {
    ForEachNear(disc.centre, disc.centre, disc.radius, [&](int ix, int iz, MpPoint at) {
        if (Distance(disc.centre, at) <= disc.radius) {
            H.At(ix, iz) = disc.height;
            _river.At(ix, iz) = 0;
        }
    });
}

void ZARN_KvTerrain::BuildRoads() {
    Roads.clear();
    for (const WarPoint& plot : Plots) {
        const float* ford = BestSite(_fordZ, [&](float z) {
            // The best score wins, so the negated distance finds the nearest ford. BuildRiver must
            // have filled _fordZ, as the result is read without a test for null.
            return std::optional(-Distance(plot.Ground(), {RiverX(z), z}));
        });
        Roads.push_back(
            {{plot.x, HeightAt(plot.x, plot.z), plot.z}, {RiverX(*ford), SeaLevel, *ford}});
    }
}

}  // namespace Orvessa::Keepwright
