/*
 * Searches a grid of places ahead of the hero for the one where a whole sequence of swings crosses
 * a target's chest best. At a given height of the body, each swing is reduced to the edge points
 * that pass through the chest band while the blade is fast. A spot is then rated by the swing that
 * serves it worst, so one good hit cannot make up for a miss. Bad timing and raise are priced in
 * metres, so they can be added to distance.
 */
#include "heroes/blade/target/stand_search.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {
namespace {

// Metres.
constexpr float kRaises[] = {0, 0.08f, 0.16f, 0.24f};
constexpr float kGridReach = 1.3f;
constexpr float kGridStep = 0.03f;
constexpr float kNearest = 0.8f;
constexpr float kChestTop = 1.56f;
// The first swing must pass between 1.2 and 1.56; later ones may come as low as 1.02.
constexpr float kChestBottomOfFirst = 1.2f;
constexpr float kChestBottom = 1.02f;

constexpr float kLeastAhead = 0.2f;        // the cosine of the angle from straight ahead
constexpr float kLeastSpeedShare = 0.55f;  // of the swing's top speed
// A pass 4 frames off costs as much as one 0.06 m farther away.
constexpr float kCostPerFrame = 0.015f;    // away from the hit's own frame
constexpr float kCostPerRaise = 0.25f;

/// A pass that could be the contact, and what it costs for being early or late.
struct Candidate {
    BladePass pass;
    float timingCost = 0;
};
using Candidates = std::vector<Candidate>;

/// Of the tip at each pose, in metres a frame.
std::vector<float> TipSpeeds(const std::vector<BladePose>& poses) {
    // Each speed spans both neighbours: with poses at frames 10, 11 and 12, the middle one gets
    // the distance from 10 to 12 over 2. The end poses use their one neighbour, and a lone pose
    // gets 0.
    std::vector<float> speeds;
    for (int i = 0; i < Count(poses); ++i) {
        const BladePose& before = poses[std::max(i - 1, 0)];
        const BladePose& after = poses[std::min(i + 1, Count(poses) - 1)];
        speeds.push_back(Distance(before.blade.tip, after.blade.tip) /
                         std::max(after.frame - before.frame, kNoLength));
    }
    return speeds;
}

Candidates FastPassesBetween(const SampledSwing& swing, float low, float high) {
    const std::vector<float> speeds = TipSpeeds(swing.poses);
    const float top = speeds.empty() ? 0 : std::ranges::max(speeds);
    Candidates found;
    for (int i = 0; i < Count(speeds); ++i) {
        // The floor under the top speed drops the poses of a blade at rest, which would otherwise
        // pass as 0 against 0.
        if (speeds[i] < kLeastSpeedShare * std::max(top, kNoLength)) {
            continue;
        }
        const BladePose& pose = swing.poses[i];
        for (const Vec3& point : EdgePoints(pose.blade)) {
            if (point.y >= low && point.y <= high) {
                found.push_back(
                    {.pass = {.frame = pose.frame, .point = point},
                     .timingCost = std::abs(pose.frame - swing.hitFrame) * kCostPerFrame});
            }
        }
    }
    return found;
}

std::vector<Vec3> SpotsAhead(Vec3 forward) {
    std::vector<Vec3> spots;
    for (float x = -kGridReach; x <= kGridReach; x += kGridStep) {
        for (float z = -kGridReach; z <= kGridReach; z += kGridStep) {
            const float distance = std::sqrt(x * x + z * z);
            // Multiplying by the distance saves a division, but needs `forward` to have length 1.
            if (distance >= kNearest && forward.x * x + forward.z * z >= kLeastAhead * distance) {
                spots.emplace_back(x, 0, z);
            }
        }
    }
    return spots;
}

struct Nearest {
    const Candidate* candidate = nullptr;
    float score = 0;
};

// Compares level distance alone, as the candidates were already chosen by height. The result
// points into `candidates`, which must outlive it, and is null when that list is empty.
Nearest NearestTo(const Vec3& spot, const Candidates& candidates) {
    Nearest best;
    for (const Candidate& candidate : candidates) {
        const float x = candidate.pass.point.x - spot.x;
        const float z = candidate.pass.point.z - spot.z;
        const float score = std::sqrt(x * x + z * z) + candidate.timingCost;
        if (best.candidate == nullptr || score < best.score) {
            best = {.candidate = &candidate, .score = score};
        }
    }
    return best;
}

/// Each list of `swings` holds at least one candidate.
std::optional<TargetStand> BestAtRaise(float raise, std::span<const Vec3> spots,
                                       std::span<const Candidates> swings) {
    std::optional<TargetStand> best;
    for (const Vec3& spot : spots) {
        float worst = 0;
        for (const Candidates& swing : swings) {
            // Scores of 0.04 and 0.1 give 0.1; at a raise of 0.08 the spot then costs 0.25 * 0.08
            // + 0.1 = 0.12.
            worst = std::max(worst, NearestTo(spot, swing).score);
        }
        if (const float cost = kCostPerRaise * raise + worst; !best || cost < best->cost) {
            best = {.at = spot, .raise = raise, .cost = cost, .passes = {}};
        }
    }
    if (best) {
        for (const Candidates& swing : swings) {
            best->passes.push_back(NearestTo(best->at, swing).candidate->pass);
        }
    }
    return best;
}

}  // namespace

std::vector<Vec3> EdgePoints(const BladeEnds& blade) {
    std::vector<Vec3> points;
    for (const float share : {0.55f, 0.64f, 0.73f, 0.82f, 0.91f, 1.0f}) {
        points.push_back(blade.At(share));
    }
    return points;
}

std::optional<TargetStand> FindStand(std::span<const SampledSwing> swings, Vec3 forward) {
    const std::vector<Vec3> spots = SpotsAhead(forward);
    std::optional<TargetStand> best;
    for (const float raise : kRaises) {
        // The raises ascend and the rest of the cost is at least 0, so no later raise can beat
        // this one. A best of 0.018 ends the search at 0.08, which costs 0.02 by itself.
        if (best && best->cost <= kCostPerRaise * raise) {
            break;
        }
        std::vector<Candidates> candidates;
        for (const SampledSwing& swing : swings) {
            // Each swing adds a list, even an empty one, so `candidates` is empty for the first
            // swing alone.
            const float bottom = candidates.empty() ? kChestBottomOfFirst : kChestBottom;
            candidates.push_back(FastPassesBetween(swing, bottom + raise, kChestTop + raise));
        }
        // One swing without a pass rules out this raise but not the next, and BestAtRaise reads a
        // candidate from each list.
        if (std::ranges::any_of(candidates, &Candidates::empty)) {
            continue;
        }
        const std::optional<TargetStand> stand = BestAtRaise(raise, spots, candidates);
        if (stand && (!best || stand->cost < best->cost)) {
            best = stand;
        }
    }
    return best;
}

}  // namespace Orvessa::Keepwright
