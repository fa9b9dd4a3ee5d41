/*
 * Turns a seed into a height grid and answers questions about that ground. `Generate` runs its
 * stages in a fixed order, each working on what the earlier ones left in `H` and in the lists of
 * places. The base land is computed for every grid point, then its left half is copied over the
 * right before river, plots, villages and roads follow. The queries read the same `H`, so a stage
 * that calls them sees the land as it stands at that moment.
 */
#include "sim/war_map/kv_terrain.hpp"

#include <cmath>

#include "sim/war_map/war_noise.hpp"

namespace Orvessa::Keepwright {
using namespace WarNoise;

void ZARN_KvTerrain::Generate(int seed) {
    // Stays false until the last stage is done; `ScatterTrees` gives no trees while it is.
    _ready = false;
    _seed = seed;
    EnsureGrid();
    constexpr float kFieldOfLand = 917.0f;
    constexpr float kFieldOfTrees = 733.0f;
    for (int i = 0; i < Count(_off); ++i) {
        // Offset i takes hash numbers 2i + 1 and 2i + 2, so the eight of them use 1 to 16 and stay
        // clear of the trees' 91 and 92.
        _off[i] = MpPoint{Hash01(seed, 2 * i + 1), Hash01(seed, 2 * i + 2)} * kFieldOfLand;
    }
    _treeOff = MpPoint{Hash01(seed, 91), Hash01(seed, 92)} * kFieldOfTrees;

    BuildBaseTerrain();
    MirrorRightHalf();
    BuildRiver();
    PlacePlots();
    PlaceVillages();
    FlattenAll();
    BuildRoads();
    _ready = true;
}

void ZARN_KvTerrain::EnsureGrid() {
    constexpr float kFinest = 0.5f;
    constexpr int kSmallest = 4;
    const float cell = std::max(Cell, kFinest);
    // Both ends of a side get a grid point, hence the + 1: 480 m in cells of 2 m gives 241
    // columns, and 320 m gives 161 rows.
    const int nx = std::max(kSmallest, RoundToInt(SizeX / cell) + 1);
    const int nz = std::max(kSmallest, RoundToInt(SizeZ / cell) + 1);
    H = WarGrid<float>(nx, nz);
    _river = WarGrid<float>(nx, nz);
    _cx = SizeX * 0.5f;
}

float ZARN_KvTerrain::HeightAt(float x, float z) const {
    // Without a grid the sea level stands in for the ground. Places beyond the map get the height
    // of its edge, since `Interpolate` clamps them.
    return H.nx > 1 && H.nz > 1 ? Interpolate(H, x / Cell, z / Cell) : SeaLevel;
}

WarPoint ZARN_KvTerrain::NormalAt(float x, float z) const {
    const float step = std::max(Cell, 0.5f);
    // A fall of 4 m over the two steps of 2 m gives (4, 4, 0), which has an upward part of 0.707,
    // or 45 degrees. The middle term is above zero, so the length can't be zero even on flat
    // ground.
    const float along = HeightAt(x - step, z) - HeightAt(x + step, z);
    const float across = HeightAt(x, z - step) - HeightAt(x, z + step);
    const float length = std::hypot(along, 2 * step, across);
    return {along / length, 2 * step / length, across / length};
}

float ZARN_KvTerrain::SlopeAtPoint(float x, float z) const {
    // `RiseAt` divides by the distance between two neighbours, which would be zero on a grid one
    // point wide.
    if (H.nx < 2 || H.nz < 2) {
        return 0.0f;
    }
    return SlopeDeg(Clamp(RoundToInt(x / Cell), 0, H.nx - 1),
                    Clamp(RoundToInt(z / Cell), 0, H.nz - 1));
}

float ZARN_KvTerrain::SlopeDeg(int ix, int iz) const {
    const MpPoint rise = RiseAt(H, Cell, ix, iz);
    return std::atan(std::hypot(rise.x, rise.z)) * kRadToDeg;
}

bool ZARN_KvTerrain::IsWater(float x, float z) const {
    return HeightAt(x, z) < SeaLevel - 0.01f;
}

// The lie of the land: sea, beach, hills, terraces and mountains. `dx` is the distance from the
// line on which the two sides meet.

void ZARN_KvTerrain::BuildBaseTerrain() {
    for (int iz = 0; iz < H.nz; ++iz) {
        for (int ix = 0; ix < H.nx; ++ix) {
            const float x = static_cast<float>(ix) * Cell;
            H.At(ix, iz) = BaseHeight(x, static_cast<float>(iz) * Cell, FromMiddle(x));
        }
    }
}

void ZARN_KvTerrain::MirrorRightHalf() {
    const int last = H.nx - 1;
    for (int iz = 0; iz < H.nz; ++iz) {
        // Stops short of the middle column: of 241 columns, 0 to 119 are copied onto 240 to 121,
        // and column 120 keeps its own heights.
        for (int ix = 0; ix < last / 2; ++ix) {
            H.At(last - ix, iz) = H.At(ix, iz);
        }
    }
}

float ZARN_KvTerrain::BaseHeight(float x, float z, float dx) const {
    const float inland = z - ShoreZ(dx);
    if (inland <= 0) {
        constexpr float kShallowest = -0.06f;
        const float out = Clamp01(-inland / 62);
        // The bed reaches its full depth 62 m out, at about -12.35 before the noise. The cap below
        // keeps it at least 6 cm under zero wherever the noise would lift it out.
        const float floor = 0.35f + SeaDepth * std::pow(out, 0.9f) +
                            0.55f * Fbm(0.028f * x, 0.028f * z, 2, _off[5]);
        return std::min(-floor, kShallowest);
    }
    constexpr float kBeachHeight = 0.04f;
    // The dune is highest 7 m inland and gone at 16 m. It is added after the blend from beach to
    // land, so the blend doesn't flatten it.
    const float dune = 0.45f * Clamp01(1 - std::abs(inland - 7) / 9) *
                       (0.6f + 0.4f * Fbm(0.05f * x, 0.05f * z, 2, _off[6]));
    return Lerp(kBeachHeight, LandHeight(x, z, dx), SStep(0, BeachWidth, inland)) + dune;
}

/// Two bays, and a headland between them.
float ZARN_KvTerrain::ShoreZ(float dx) const {
    return ShoreMin + 5.5f * std::sin(0.021f * dx + 1.3f) + 15 * Gauss(dx, 92, 30) +
           9 * Gauss(dx, 198, 30) - 9 * Gauss(dx, 148, 20);
}

float ZARN_KvTerrain::LandHeight(float x, float z, float dx) const {
    const float swell = Fbm(0.0062f * x, 0.0062f * z, 4, _off[0]);
    const float rough = Fbm(0.019f * x, 0.019f * z, 3, _off[1]);
    const float hilly = SStep(0, 1, Fbm(0.0092f * x, 0.0092f * z, 3, _off[7]));
    const float knolls = 0.5f + 0.5f * Fbm(0.0155f * x, 0.0155f * z, 2, _off[3]);
    // With `knolls` at 0.5 the bracket is 7.75 m, of which hilly country gets 0.7, or 5.4 m, and
    // flat country 0.16, or 1.2 m.
    const float hills = 1.15f + 2.2f * swell + rough +
                        (4.5f + 6.5f * knolls) * (0.7f * hilly + 0.16f * (1 - hilly));

    const float terraces =
        15 * Gauss(z, 128, 27) * Gauss(dx, 118, 32) + 10 * Gauss(z, 92, 22) * Gauss(dx, 172, 24);

    const float inMountains = SStep(MountainStartZ, SizeZ - 6, z);
    const float valley = 1 - 0.8f * Gauss(dx, 88, 17);
    // At the middle line the first factor leaves at most 0.22 of 46 m, about 10 m, and the pass
    // adds up to 7 m; from 68 m out the factor is full, save in the valley about 88 m out.
    const float mountains = (0.22f + 0.78f * SStep(10, 68, dx)) * valley * RidgedNoise(dx, z) *
                            MountainHeight * inMountains;
    const float pass = (1 - SStep(6, 78, dx)) * 7 * inMountains;

    constexpr float kLowest = 0.55f;
    return std::max(hills + terraces + mountains + pass, kLowest);
}

float ZARN_KvTerrain::RidgedNoise(float dx, float z) const {
    const auto ridge = [&](float across, float along, MpPoint offset) {
        // Folds the noise at 0.5: that value becomes a crest of 1, and both 0 and 1 become 0.
        return 1 - std::abs(2 * Perlin(across * dx + offset.x, along * z + offset.z) - 1);
    };
    const float broad = ridge(0.0132f, 0.0104f, _off[2]);
    const float fine = ridge(0.0305f, 0.0271f, _off[3]);
    const float swell = Fbm(0.0042f * dx, 0.0042f * z, 3, _off[4]);
    // With both ridges at 1 and no swell this gives 0.55 + 0.25 + 0.225 - 0.15 = 0.875. The
    // subtraction sinks weak ridges to nothing, and the clamp cuts off sums above 1.
    return Clamp01(0.55f * broad * broad * broad + 0.25f * fine * fine +
                   0.45f * (0.5f * swell + 0.5f) - 0.15f);
}

}  // namespace Orvessa::Keepwright
