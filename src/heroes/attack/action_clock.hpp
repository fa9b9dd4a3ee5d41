// Runs a hero's attack or skill from its first frame, through its contact, to its end.
#pragma once

namespace Orvessa::Keepwright {

class HeroRig;

class ActionClock {
public:
    explicit ActionClock(HeroRig& rig);

    void Tick(float dt);

private:
    /// Seconds of the action that pass in this frame.
    float StepOf(float dt) const;
    /// True when the step reaches a contact at which the action stops for this frame.
    bool StopsAtContact(float step);
    void EndIfOver();

    HeroRig& rig_;
    const int fxMode_;
};

}  // namespace Orvessa::Keepwright
