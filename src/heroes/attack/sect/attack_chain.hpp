// Chooses the clip of a hero's next normal attack, and knows when that clip lands.
#pragma once

#include "heroes/figure/hero_clips.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// A lone attack thrusts. Quick ones alternate with the sweep, and the spear sect adds a lift.
class AttackChain {
public:
    explicit AttackChain(HeroRig& rig);

    /// When the normal attack of the current model family lands, in seconds of its clip.
    static float ContactS();
    /// The same for the step of the chain that plays.
    float SectContactS() const;
    float AttackLen() const;
    /// How much faster than authored a normal attack plays.
    float AtkVisSpeed() const { return speed_; }

    /// Puts the next attack's clip into the `ATTACK` slot.
    void SectChainNext();
    /// The same, and swings it the way that the unit faces.
    void StartNext();
    /// Nothing happens without a clip.
    void SetAttackClip(const Clip& clip);
    /// Plays a clip that is no step of the chain, facing a point of the 2D view.
    void StartAside(const Clip& clip, Vec3 target);

    /// The spear sect thrusts so many times in one attack, for a skill.
    void SectPlayAttack(Vec3 target, int thrusts);
    /// The attack of a figure in a real-time room.
    void MpNormalAttack(Vec3 target, bool hasTarget);
    /// Swings whatever the slot holds.
    void TriggerAttackPreview();

    /// A normal attack plays, and is not yet well past its contact.
    bool TvNormalPending() const;
    std::string TvAtkDebug() const;

private:
    enum class Step { Thrust, Sweep, Lift };

    bool AdvChainNext();
    Step StepAfter(float pause);

    HeroRig& rig_;
    const bool chains_;
    const bool isSpear_;  ///< with the times of `TVQ`
    const float speed_;
    const Clip sectBaseAtk_;
    const Clip tvThrustClip_;
    Step step_ = Step::Thrust;
    int tvChainI_ = 0;  ///< the place in the chain of three, which a skill does not reset
    float tvLastAtk_ = -99;
    int advAtkI_ = 0;
};

}  // namespace Orvessa::Keepwright
