// What a boss's strikes draw on the ground.
#pragma once

#include "data/building.hpp"
#include "engine/math/color.hpp"

namespace Orvessa::Keepwright::StrikeMarks {

// Values of `zarnSlamKind`. Any other ultimate is a ring of frost round the boss.
inline constexpr int kCleave = 2;
inline constexpr int kThunder = 3;

// `radius` is in cells, `delay` the seconds until it lands.
void WarnOfSlam(Vec3 centre, float radius, float delay);
void LandSlam(Vec3 centre, float radius);

/// Thunder is one of these for each of its three bolts.
struct Ultimate {
    const Data::Building& boss;
    Vec3 origin;
    Vec3 aim;
};

void WarnOf(const Ultimate& ultimate, float delay);
void Land(const Ultimate& ultimate);
Color TintOf(int kind);

}  // namespace Orvessa::Keepwright::StrikeMarks
