// Blends a troop's clips into the pose of its model.
#pragma once

#include "engine/animation/animation_graph.hpp"
#include "figures/troops/troop_action.hpp"

namespace Orvessa::Keepwright {

/// How a figure covered the ground in one frame.
struct TroopGait {
    bool isMoving = false;
    float metres = 0;           ///< of ground
    float metresPerSecond = 0;  ///< on the screen, smoothed
};

/// Walking and running go by the distance covered, not by time, so that feet do not slide.
class TroopPoser {
public:
    /// Each starts at a moment and a pace of its own, so that a crowd does not breathe as one.
    TroopPoser(const TroopAssets& assets, Handle<Node> model);

    /// Fades toward the action, or else toward the gait.
    void Blend(const TroopAction& action, const TroopGait& gait, float delta);
    /// Moves the cycles on, and sets every clip's time.
    void Advance(const TroopAction& action, const TroopGait& gait, float delta);
    void Evaluate() { graph_.Evaluate(); }

    /// Poses the model at a moment of its idle clip alone. False without that clip.
    bool ShowIdle(float seconds);

    float Weight(TroopClip::Slot slot) const { return mixer_->Weight(slot); }
    float MetresWalked() const { return walkDist_; }

private:
    using Weights = std::array<float, TroopClip::kCount>;

    Weights WantedWeights(const TroopAction& action, const TroopGait& gait) const;
    /// 0 at the walk's own speed and below, 1 from the run's.
    float RunShare(float metresPerSecond) const;
    void SetCycle(TroopClip::Slot slot, float cycles);
    /// 0 for an empty slot.
    float Length(TroopClip::Slot slot) const;

    const TroopAssets& assets_;
    Ref<BlendMixer> mixer_ = std::make_shared<BlendMixer>(TroopClip::kCount);
    std::array<Ref<ClipPlayer>, TroopClip::kCount> players_;
    AnimationGraph graph_;
    Weights weights_{};
    float idleRate_;
    float idleSeconds_;
    float runDist_;  ///< metres
    float walkDist_ = 0;
};

}  // namespace Orvessa::Keepwright
