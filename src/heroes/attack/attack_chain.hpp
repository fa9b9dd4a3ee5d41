// The normal attacks of a hero: which clip comes next and when it lands, and that a sect's hero
// stops to swing.
#pragma once

#include "heroes/attack/swing_start.hpp"
#include "heroes/figure/hero_clips.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// A lone attack thrusts. Quick ones alternate with the sweep, and the spear sect adds a lift.
class AttackChain {
public:
    explicit AttackChain(HeroRig& rig);

    /// When the normal attack of the current model family lands, in seconds of its clip.
    static float ContactS();
    /// When the step of the chain that plays lands, in seconds of its clip.
    float SectContactS() const;
    float AttackLen() const;
    /// How much faster than authored a normal attack plays.
    float AtkVisSpeed() const { return speed_; }

    /// Puts the next attack's clip into the `ATTACK` slot.
    void SectChainNext();
    /// Puts the next attack's clip into the slot, and swings it the way that the unit faces.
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

/// Keeps a sect hero from swinging while it walks. An attack waits for the stop or is dropped, and
/// a swing ends when its hero walks on.
class SectStopFirst {
public:
    explicit SectStopFirst(HeroRig& rig);

    /// The simulation asks for an attack.
    void Request();
    void Tick(float dt);

    bool SectMoving() const;

    static inline int SkillKeep = 0;     ///< attacks not shown, as a skill had the figure
    static inline int SectDeferred = 0;  ///< attacks and skills that started after waiting,
    static inline int SectDropped = 0;   ///< or never did
    static inline int SectCut = 0;       ///< swings ended by walking,
    static inline int MoveCuts = 0;      ///< and those of them that had already struck

private:
    void CutRecovery();
    void SectStopFirstTick(float dt);
    void TickWaitingAttack();
    void TickWaitingSkill();
    bool MayWalkOn() const;

    HeroRig& rig_;
    const bool stopsFirst_;
    const bool cutsRecovery_;
    StopWait wait_;
    float sectMoveInClip_ = 0;  ///< seconds walked during this swing
};

}  // namespace Orvessa::Keepwright
