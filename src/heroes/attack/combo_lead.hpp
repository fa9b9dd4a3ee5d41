// Decides when the combo is asked to swing: ahead of the simulation's blow, and never on the walk.
#pragma once

#include "engine/math/vectors.hpp"
#include "heroes/attack/swing_start.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

class ComboLead {
public:
    explicit ComboLead(HeroRig& rig);

    /// The simulation asks for an attack.
    void Request();
    void Tick(float dt);
    /// Logs how the blade clears the head, and how fast it moves, once the pose is final.
    void ComboMeasure(float dt);

private:
    void ComboSimRequest();
    void ComboPredict();
    void StopFirstTick(float dt);

    HeroRig& rig_;
    const bool stopsFirst_;
    StopWait wait_;
    SwingPrediction prediction_;
    float movingInPhrase_ = 0;
    Vec3 cbPrevTip_{0};
};

}  // namespace Orvessa::Keepwright
