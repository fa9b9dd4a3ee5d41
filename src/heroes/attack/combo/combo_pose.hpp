// One pose of the combo, as a mix of the three core clips and the guard stance.
#pragma once

#include <array>

#include "heroes/figure/hero_graph.hpp"

namespace Orvessa::Keepwright {

/// A cross-fade starts from a frozen one, and so needs no clip players of its own.
struct ComboPose {
    static constexpr int kGuard = CoreSequence::kClips;

    /// What the graph shows now; the guard alone when that is nothing, or when `isAtRest`.
    static ComboPose Snapshot(const HeroGraph& graph, bool isAtRest);

    /// This pose, giving way by `share` to one clip at one time.
    ComboPose FadedTo(int clip, float time, float share) const;
    void ComboApply(HeroGraph& graph, float master) const;

    std::array<float, kGuard + 1> weights{};
    std::array<float, kGuard + 1> times{};
};

}  // namespace Orvessa::Keepwright
