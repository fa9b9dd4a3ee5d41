/*
 * Captures, blends and shows poses as weights and times of the core clips and the guard. Snapshot
 * and FadedTo give weights that add up to 1, and ComboApply scales them by the master weight.
 */
#include "heroes/attack/combo/combo_pose.hpp"

#include <numeric>

namespace Orvessa::Keepwright {

using HeroSlot::CORE_A;
using HeroSlot::GUARD;

// The loop in Snapshot reaches the guard as the slot right after the core clips.
static_assert(CORE_A + ComboPose::kGuard == GUARD);

ComboPose ComboPose::Snapshot(const HeroGraph& graph, bool isAtRest) {
    ComboPose pose;
    for (int clip = 0; clip <= kGuard; ++clip) {
        pose.weights[clip] = graph.Weight(CORE_A + clip);
        pose.times[clip] = graph.TimeOf(CORE_A + clip);
    }
    const float sum = std::reduce(pose.weights.begin(), pose.weights.end());
    if (isAtRest || sum < 0.001f) {
        return ComboPose().FadedTo(kGuard, pose.times[kGuard], 1);
    }
    // Weights of 0.3 and 0.1 become 0.75 and 0.25.
    for (float& weight : pose.weights) {
        weight /= sum;
    }
    return pose;
}

ComboPose ComboPose::FadedTo(int clip, float time, float share) const {
    ComboPose pose = *this;
    // The clip's old weight is cleared, so the others share out exactly 1 - share.
    pose.weights.at(clip) = 0;
    const float others = std::reduce(pose.weights.begin(), pose.weights.end());
    const bool isAlone = others < 0.0001f;
    for (float& weight : pose.weights) {
        weight *= isAlone ? 0 : (1 - share) / others;
    }
    pose.weights[clip] = isAlone ? 1 : share;
    pose.times[clip] = time;
    return pose;
}

void ComboPose::ComboApply(HeroGraph& graph, float master) const {
    CoreSequence::Mix mix;
    std::copy_n(weights.begin(), kGuard, mix.weights.begin());
    std::copy_n(times.begin(), kGuard, mix.times.begin());
    graph.ShowCore(mix, master);
    // A guard without weight keeps its time, but its weight is still written, which turns it off.
    if (weights[kGuard] > 0) {
        graph.SetT(GUARD, times[kGuard]);
    }
    graph.SetWeight(GUARD, weights[kGuard] * master);
}

}  // namespace Orvessa::Keepwright
