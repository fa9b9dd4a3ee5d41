// The river that parts the two sides, its two branches in the mountains, and their fords.
#include <cmath>

#include "sim/war_map/kv_terrain.hpp"
#include "sim/war_map/war_noise.hpp"

namespace Orvessa::Keepwright {
using namespace WarNoise;
namespace {

// Shared by CarveRiver and FillFord, so that the fords of the river and of the branches lie
// equally deep.
constexpr float kFordDepth = 0.32f;
constexpr float kWaterLineDepth = 0.12f;
constexpr float kSpringZ = 224.0f;  ///< where the branches leave the river

/// The cut of a channel across its course, in metres from its middle.
struct Channel {
    // Both half and edge are measured from the middle, and half must be less than edge; bank is a
    // width that is added to edge.
    float half = 0.0f;  ///< of the bed
    float edge = 0.0f;  ///< the water line
    float bank = 0.0f;  ///< how far the banks reach beyond it
    float bed = 0.0f;   ///< height of the bed
    float sea = 0.0f;

    float Outer() const { return edge + bank; }

    /// The height that ground at `height` is cut down to.
    float ChannelTarget(float height, float distance) const {
        // The parts meet without a step: a flat bed, a straight slope up to the water line, then a
        // smooth bank up to the land. For a branch with half 3.2, edge 4.8 and a bed 1 below the
        // sea, a point at 4.0 is halfway up the slope and lies 0.56 below the sea.
        const float waterLine = sea - kWaterLineDepth;
        if (distance <= half) {
            return bed;
        }
        if (distance <= edge) {
            return Lerp(bed, waterLine, InverseLerp(half, edge, distance));
        }
        return distance > Outer() ? height : Lerp(waterLine, height, Fade(distance));
    }

    /// How much of the river is felt there.
    float Mask(float distance) const { return distance <= edge ? 1.0f : 1 - Fade(distance); }

private:
    // 0 at the water line and 1 where the bank ends. The bank's height and the mask share it, so
    // the mask runs out just where the cut does.
    float Fade(float distance) const { return SStep(edge, Outer(), distance); }
};

}  // namespace

float ZARN_KvTerrain::RiverX(float z) const {
    // The two waves can carry the river up to 21 metres from the middle of the map, so its course
    // is not its own mirror image.
    return _cx + 15 * std::sin(0.0125f * z) + 6 * std::sin(0.031f * z + 1.7f);
}

float ZARN_KvTerrain::RiverBedHalf(float z) const {
    return RiverHalfWidth + 0.8f * std::sin(0.0173f * z + 0.7f);
}

float ZARN_KvTerrain::RiverHalfAt(float z) const {
    return RiverBedHalf(z) + RiverWaterEdge;
}

// 1 up to 5 metres from a ford along z and 0 from 14. The fords lie at least 36 apart, so no two
// of them overlap.
float ZARN_KvTerrain::FordWeight(float z) const {
    float weight = 0.0f;
    for (const float ford : _fordZ) {
        weight = std::max(weight, 1 - SStep(5, 14, std::abs(z - ford)));
    }
    return weight;
}

void ZARN_KvTerrain::BuildRiver() {
    // Must be set before CarveRiver, which asks FordWeight for the shallow places.
    _fordZ = {88, 124, 160, 196, 244, 284};
    const WarPoint spring{RiverX(kSpringZ), 0, kSpringZ};
    // Each branch bends once on its way out. Past the shared spring, the two mirror each other
    // about the middle of the map.
    _branchLines = {{spring, {_cx - 62, 0, 262}, {_cx - 120, 0, 292}},
                    {spring, {_cx + 62, 0, 262}, {_cx + 120, 0, 292}}};
    CarveRiver();
    for (const WarLine& line : _branchLines) {
        CarvePolyline(line, 3.2f, 7, SeaLevel - 1);
    }

    Crossings.clear();
    for (const float ford : _fordZ) {
        Crossings.push_back({RiverX(ford), ford});
    }
    for (const WarLine& line : _branchLines) {
        // Fords on the branches come after the carving, since FillFord raises only a bed that is
        // already too deep. Crossings holds the river's fords first, then two for each branch.
        for (const float share : {0.4f, 0.8f}) {
            const MpPoint ford = PointAlong(line, share).Ground();
            Crossings.push_back(ford);
            FillFord(ford);
        }
    }
}

void ZARN_KvTerrain::CarveRiver() {
    constexpr float kIntoTheSea = 6.0f;
    ForEachNear({0, 0}, {SizeX, SizeZ}, 0, [&](int ix, int iz, MpPoint at) {
        const float distance = std::abs(at.x - RiverX(at.z));
        Channel channel{.half = RiverBedHalf(at.z),
                        .edge = RiverHalfAt(at.z),
                        .bank = RiverBankWidth,
                        .sea = SeaLevel};
        // Leaves the sea floor alone from 6 metres beyond the shore, and saves the noise where the
        // channel does not reach.
        if (at.z < ShoreZ(FromMiddle(at.x)) - kIntoTheSea || distance > channel.Outer()) {
            return;
        }
        const float ripple = 2 * Perlin(0.06f * at.x + _off[1].x, 0.06f * at.z + _off[1].z) - 1;
        // A weight of 1 leaves out the ripple, so the middle of a ford is always kFordDepth deep.
        channel.bed = SeaLevel - Lerp(RiverDepth + 0.3f * ripple, kFordDepth, FordWeight(at.z));
        float& height = H.At(ix, iz);
        // A channel may only lower the ground, so land already below the target stays as it is.
        height = std::min(height, channel.ChannelTarget(height, distance));
        float& river = _river.At(ix, iz);
        river = std::max(river, channel.Mask(distance));
    });
}

void ZARN_KvTerrain::CarvePolyline(const WarLine& line, float halfWidth, float bank, float bed) {
    const Channel channel{halfWidth, halfWidth + 1.6f, bank, bed, SeaLevel};
    // Ground near a bend is visited once for each segment; min and max then keep the deeper cut
    // and the stronger mask.
    for (std::size_t i = 1; i < line.size(); ++i) {
        const MpPoint from = line[i - 1].Ground();
        const MpPoint to = line[i].Ground();
        ForEachNear(from, to, channel.Outer(), [&](int ix, int iz, MpPoint at) {
            const float distance = DistToSegmentXZ(from, to, at);
            if (distance > channel.Outer()) {
                return;
            }
            float& height = H.At(ix, iz);
            height = std::min(height, channel.ChannelTarget(height, distance));
            float& river = _river.At(ix, iz);
            river = std::max(river, channel.Mask(distance));
        });
    }
}

/// Raises the bed until one can wade.
void ZARN_KvTerrain::FillFord(MpPoint ford) {
    constexpr float kReach = 9.0f;
    constexpr float kLevel = 5.0f;
    const float bed = SeaLevel - kFordDepth;
    ForEachNear(ford, ford, kReach, [&](int ix, int iz, MpPoint at) {
        const float distance = Distance(ford, at);
        float& height = H.At(ix, iz);
        // Ground above the ford's bed is left alone. A branch bed 1 below the sea rises by 0.68
        // within 5 metres of the ford, and by less and less out to 9.
        if (distance <= kReach && height < bed) {
            height += (1 - SStep(kLevel, kReach, distance)) * (bed - height);
        }
    });
}

}  // namespace Orvessa::Keepwright
