/*
 * Builds the curves that dragons fly along and finds points on them by distance. Both builders add
 * points through `Add`, which keeps the running length beside each point, and `PathAt` searches
 * those lengths. `s1` is the distance at which the path meets its target.
 */
#include "skills/voz_eved/dragon/flight_path.hpp"

#include <algorithm>

#include "skills/toolkit/aim.hpp"

namespace Orvessa::Keepwright::Skills {

void FlightPath::Add(Vec3 point) {
    pathS.push_back(pathP.empty() ? 0 : pathS.back() + Distance(pathP.back(), point));
    pathP.push_back(point);
}

Vec3 FlightPath::PathAt(float distance) const {
    // Finds the first point beyond `distance`, so the stretch before it never has zero length,
    // even with repeated points. With lengths 0, 2 and 5, a distance of 3 lies a third of the way
    // from the second point to the third. The path needs at least one point.
    const auto next = std::ranges::upper_bound(pathS, distance);
    if (next == pathS.begin()) {
        return pathP.front();
    }
    if (next == pathS.end()) {
        return pathP.back();
    }
    const auto i = next - pathS.begin();
    return Lerp(pathP[i - 1], pathP[i], InverseLerp(pathS[i - 1], pathS[i], distance));
}

FlightPath BuildPath(Vec3 from, Vec3 to, const Sway& sway, bool steep) {
    constexpr float kStep = 0.03f;
    constexpr float kRunOut = 3;
    const Vec3 way = to - from;
    // The lower bound keeps the divisions by `span` valid when both ends coincide.
    const float span = std::max(Length(way), 0.5f);
    const Vec3 aside =
        Cross(kUp, Flat(way)) * (sway.side * sway.width * Clamp(0.2f * span, 0.45f, 0.85f));
    const Vec3 arch = kUp * (sway.height * (steep ? Clamp(0.42f * span, 1.4f, 2.4f)
                                                  : Clamp(0.2f * span, 0.55f, 1)));
    FlightPath path;
    const int steps = FloorToInt(span / kStep);
    for (int i = 0; i <= steps; ++i) {
        const float share = kStep * i / span;
        const float bulge = std::sin(kPi * share);
        // `bulge` is 0 at both ends, so the curve starts and ends on the straight line. The
        // sideways part changes sign halfway, about 0.71 at a quarter and -0.71 at three quarters,
        // which gives an S.
        path.Add(from + way * share + aside * (bulge * std::sin(2 * kPi * share)) + arch * bulge);
    }
    // The steps rarely end exactly on the target, so it is added by itself before `s1` is taken.
    // The points after it let the head fly on.
    path.Add(to);
    path.s1 = path.Length();
    for (float beyond = kStep; beyond <= kRunOut; beyond += kStep) {
        path.Add(to + way * (beyond / span));
    }
    return path;
}

// Winds upward from 3.2 below zero to 4.6 above, narrowing from 0.85 to 0.35. Heights are
// absolute, and `around.y` is not used.
FlightPath BuildPathErupt(Vec3 around, float side, float phase) {
    constexpr int kSteps = 140;
    constexpr float kLowest = -3.2f;
    constexpr float kRise = 7.8f;
    constexpr float kTurns = 1.15f;
    constexpr float kMeetsAt = 1;  // metres above the ground
    FlightPath path;
    for (int i = 0; i <= kSteps; ++i) {
        const float share = static_cast<float>(i) / kSteps;
        const float height = kLowest + kRise * share;
        const float radius = 0.85f - 0.5f * Clamp01((height + 0.5f) / 5);
        const float angle = (phase + share * side * kTurns * 360) * kDegToRad;
        path.Add(
            {around.x + radius * std::cos(angle), height, around.z + radius * std::sin(angle)});
        // Zero means not yet set, so only the first point high enough counts, which is step 76 of
        // 140.
        if (path.s1 == 0 && height >= kMeetsAt) {
            path.s1 = path.Length();
        }
    }
    return path;
}

}  // namespace Orvessa::Keepwright::Skills
