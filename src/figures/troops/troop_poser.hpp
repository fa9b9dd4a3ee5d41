// What a troop figure is doing, and the pose that its clips are blended into.
#pragma once

#include <optional>
#include <string>

#include "engine/animation/animation_graph.hpp"
#include "figures/troops/troop_library.hpp"

namespace Orvessa::Keepwright {

/// An attack, a flinch or death. Troops on foot stop before they strike: an attack that is asked
/// for on the move waits a moment, and one that is walked away from ends.
class TroopAction {
public:
    static constexpr float ARCHER_LEAD_S = 0.35f;  ///< the start of its clip that an archer skips

    explicit TroopAction(const std::string& kind);

    /// None while it stands or walks.
    std::optional<TroopClip::Slot> Slot() const { return slot_; }
    /// Into the clip.
    float Seconds() const { return seconds_; }
    bool IsAttack() const { return slot_ == TroopClip::Attack || slot_ == TroopClip::Attack2; }

    /// Starts, holds back or cuts attacks, once a frame. True when one started.
    bool Decide(bool isAsked, bool isMoving, float delta);
    void Start(TroopClip::Slot slot);
    /// Death holds its last pose; the others end with their clip.
    void Advance(float delta);

    /// True once for each attack: when it is first asked at or after that moment.
    bool Release(float moment);

private:
    void StartAtk();
    bool StopFirst() const;
    bool EndsWait(bool isMoving);
    void CutIfWalking(bool isMoving, float delta);

    std::string kind_;
    const TroopAssets& assets_;
    std::optional<TroopClip::Slot> slot_;
    float seconds_ = 0;
    int attacks_ = 0;
    bool released_ = false;
    std::optional<float> waitingSince_;
    float movingInAttack_ = 0;  ///< seconds
};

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
