/*
 * Measures a blade against a target's upright axis, and its edge against its motion. One function
 * tries 21 evenly spaced points on the blade; the other takes a signed angle in the plane across
 * it.
 */
#include "heroes/blade/slice/blade_measure.hpp"

#include <limits>

#include "engine/math/directions.hpp"

namespace Orvessa::Keepwright {

BladeTouch NearestTouch(Vec3 root, Vec3 tip, const IZarnHitTarget& target) {
    constexpr int kSteps = 20;
    constexpr float kLowest = 0.1f;
    constexpr float kOverHead = 0.02f;
    constexpr float kMissPenalty = 1;

    BladeTouch nearest;
    float bestScore = std::numeric_limits<float>::max();
    for (int step = 0; step <= kSteps; ++step) {
        const Vec3 point = Lerp(root, tip, static_cast<float>(step) / kSteps);
        const Vec3 offset = point - target.AxisBase();
        const bool misses = offset.y < kLowest || offset.y > target.Height() + kOverHead;
        // A point below or above the body counts as 1 metre farther: 0.5 away at a good height
        // beats 0.1 away over the head. The gap keeps this penalty.
        const float score = Length(Level(offset)) + (misses ? kMissPenalty : 0);
        if (score < bestScore) {
            bestScore = score;
            nearest = {.point = point, .gap = score - target.BodyRadius(offset.y)};
        }
    }
    return nearest;
}

std::optional<float> EdgeToVelocity(const HeroMarks& marks, Vec3 velocity) {
    if (!marks.mTip || !marks.mMid || !marks.mEdge || !HasDirection(velocity)) {
        return std::nullopt;
    }
    const Vec3 middle = marks.mMid->Position();
    const Vec3 blade = Normalized(marks.mTip->Position() - middle);
    const Vec3 edge = Normalized(ProjectOnPlane(marks.mEdge->Position() - middle, blade));
    // Motion along the blade does not cut, so only the part across it is compared with the edge.
    const Vec3 cut = ProjectOnPlane(velocity, blade);
    return std::atan2(Dot(blade, Cross(edge, cut)), Dot(edge, cut)) * kRadToDeg;
}

}  // namespace Orvessa::Keepwright
