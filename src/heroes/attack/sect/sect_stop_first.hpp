// Keeps a sect hero from swinging while it walks.
#pragma once

#include "heroes/attack/stop_wait.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// An attack waits for the stop or is dropped, and a swing ends when its hero walks on.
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
