// Grows the map of the ten-against-ten war from a seed: sea, river, mountains, and two sides that
// mirror each other. `war_field.hpp` makes the map that is played of it.
#pragma once

#include <array>
#include <optional>

#include "sim/war_map/war_map.hpp"
#include "sim/war_map/war_point.hpp"

namespace Orvessa::Keepwright {

/// A seed always gives one and the same map. All lengths are metres; set the sizes before
/// `Generate`.
class ZARN_KvTerrain {
public:
    static constexpr int kPlotsPerSide = 10;

    float SizeX = 480.0f;
    float SizeZ = 320.0f;
    float Cell = 2.0f;  ///< between two grid points
    float SeaLevel = 0.0f;
    float PlotRadius = 24.0f;  ///< of a plot's level disc
    float PlotFalloff = 12.0f;
    float MountainStartZ = 206.0f;
    float MountainHeight = 46.0f;
    float SeaDepth = 12.0f;
    float ShoreMin = 17.0f;
    float BeachWidth = 15.0f;
    float RiverHalfWidth = 3.2f;
    float RiverDepth = 1.5f;
    float RiverWaterEdge = 2.2f;  ///< the slope from the river's bed to its water line
    float RiverBankWidth = 12.0f;

    void Generate(int seed);

    WarGrid<float> H;
    std::vector<WarPoint> Plots;  ///< the left side's, then their mirror images
    std::vector<WarPoint> NeutralVillages;
    std::vector<MpPoint> Crossings;  ///< the river's fords, then those of its two branches
    std::vector<WarLine> Roads;      ///< from each plot to a ford

    // What the last search of a side's places came to.
    int LastPlotCandidates = 0;
    int LastPlotChosen = 0;  ///< the other plots are left at the map's corner
    int LastVillageCandidates = 0;

    float HeightAt(float x, float z) const;
    WarPoint NormalAt(float x, float z) const;
    float SlopeAtPoint(float x, float z) const;  ///< degrees, at the nearest grid point
    float SlopeDeg(int ix, int iz) const;
    bool IsWater(float x, float z) const;
    float RiverX(float z) const;
    float RiverHalfAt(float z) const;  ///< from the river's middle to its water line
    const std::vector<float>& FordZ() const { return _fordZ; }

    /// Up to `count` places for trees, clear of plots, villages, roads and water.
    std::vector<WarPoint> ScatterTrees(int seed, int count) const;

private:
    struct PlotLimits;
    struct Site {
        float x = 0.0f;
        float z = 0.0f;
        float height = 0.0f;
        float range = 0.0f;  ///< between the highest and the lowest ground round it
    };
    struct Disc;

    bool TreeGrowsAt(MpPoint at) const;

    // The land.
    void EnsureGrid();
    void BuildBaseTerrain();
    void MirrorRightHalf();
    float RidgedNoise(float dx, float z) const;
    float ShoreZ(float dx) const;
    float LandHeight(float x, float z, float dx) const;
    float BaseHeight(float x, float z, float dx) const;

    // The water.
    void BuildRiver();
    void CarveRiver();
    void CarvePolyline(const WarLine& line, float halfWidth, float bank, float bed);
    void FillFord(MpPoint ford);
    float RiverBedHalf(float z) const;
    float FordWeight(float z) const;

    // What stands on it.
    void PlacePlots();
    std::vector<Site> ScanForPlots(const PlotLimits& limits) const;
    std::optional<Site> PlotCandidate(float x, float z, const PlotLimits& limits) const;
    void PlaceVillages();
    std::vector<Site> ScanForVillages() const;
    std::optional<Site> VillageCandidate(float x, float z) const;
    float RingRange(float x, float z, float radius) const;
    void AddMirrored(std::vector<WarPoint>& places) const;
    std::vector<Disc> Discs() const;
    void FlattenAll();
    void FlattenInner(const Disc& disc);
    void BuildRoads();

    /// Calls `visit(ix, iz, point)` for the grid points of the box `reach` round two points.
    template <class Visit>
    void ForEachNear(MpPoint a, MpPoint b, float reach, const Visit& visit) const;

    float FromMiddle(float x) const { return std::abs(x - _cx); }

    float _cx = 0.0f;  ///< where the two sides meet
    int _seed = 0;
    bool _ready = false;
    WarGrid<float> _river;          ///< 1 in the water, fading over the banks
    std::array<MpPoint, 8> _off{};  ///< where in the field of noise each use of it reads
    MpPoint _treeOff;
    std::vector<float> _fordZ;
    std::vector<WarLine> _branchLines;
};

template <class Visit>
void ZARN_KvTerrain::ForEachNear(MpPoint a, MpPoint b, float reach, const Visit& visit) const {
    const int left = std::max(FloorToInt((std::min(a.x, b.x) - reach) / Cell), 0);
    const int right = std::min(CeilToInt((std::max(a.x, b.x) + reach) / Cell), H.nx - 1);
    const int front = std::max(FloorToInt((std::min(a.z, b.z) - reach) / Cell), 0);
    const int back = std::min(CeilToInt((std::max(a.z, b.z) + reach) / Cell), H.nz - 1);
    for (int iz = front; iz <= back; ++iz) {
        for (int ix = left; ix <= right; ++ix) {
            visit(ix, iz, MpPoint{static_cast<float>(ix) * Cell, static_cast<float>(iz) * Cell});
        }
    }
}

}  // namespace Orvessa::Keepwright
