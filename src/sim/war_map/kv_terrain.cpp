#include "sim/war_map/kv_terrain.hpp"

#include "sim/war_map/war_noise.hpp"

namespace Orvessa::Keepwright {

void ZARN_KvTerrain::Generate(int seed) {
    _ready = false;
    _seed = seed;
    EnsureGrid();
    constexpr float kFieldOfLand = 917.0f;
    constexpr float kFieldOfTrees = 733.0f;
    for (int i = 0; i < Count(_off); ++i) {
        _off[i] = MpPoint{WarNoise::Hash01(seed, 2 * i + 1), WarNoise::Hash01(seed, 2 * i + 2)} *
                  kFieldOfLand;
    }
    _treeOff = MpPoint{WarNoise::Hash01(seed, 91), WarNoise::Hash01(seed, 92)} * kFieldOfTrees;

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
    const int nx = std::max(kSmallest, RoundToInt(SizeX / cell) + 1);
    const int nz = std::max(kSmallest, RoundToInt(SizeZ / cell) + 1);
    H = WarGrid<float>(nx, nz);
    _river = WarGrid<float>(nx, nz);
    _cx = SizeX * 0.5f;
}

float ZARN_KvTerrain::HeightAt(float x, float z) const {
    return H.nx > 1 && H.nz > 1 ? Interpolate(H, x / Cell, z / Cell) : SeaLevel;
}

WarPoint ZARN_KvTerrain::NormalAt(float x, float z) const {
    const float step = std::max(Cell, 0.5f);
    const float along = HeightAt(x - step, z) - HeightAt(x + step, z);
    const float across = HeightAt(x, z - step) - HeightAt(x, z + step);
    const float length = std::hypot(along, 2 * step, across);
    return {along / length, 2 * step / length, across / length};
}

float ZARN_KvTerrain::SlopeAtPoint(float x, float z) const {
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

}  // namespace Orvessa::Keepwright
