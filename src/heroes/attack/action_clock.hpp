// Takes the requests for a hero's attacks, and runs an attack or a skill from its first frame,
// through its contact, to its end.
#pragma once

#include <string_view>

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

/// Gives each attack that a hero's sprite driver asks for to the path that fits the hero.
class AttackRequests {
public:
    explicit AttackRequests(HeroRig& rig);

    /// Takes the driver's latest request, and lets the path start, delay or cut its swing.
    void Tick(float dt);

    /// A developer's attack, as if the simulation had asked for it.
    void LabRequest();
    bool LabBusy() const;

private:
    enum class Path { Combo, Mx, Chain };

    static Path PathOf(const HeroRig& rig);
    void Take(std::string_view request);

    HeroRig& rig_;
    const Path path_;
    int lastOnce_ = 0;  ///< the driver's `RequestCount`, as far as it has been handled
};

}  // namespace Orvessa::Keepwright
