// What the parts of the slice layer share: the figure, the options, the events and the blade's
// roll.
#pragma once

#include "heroes/blade/slice/slice_events.hpp"
#include "heroes/blade/slice/slice_options.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

/// One frame, as the slice layer sees it.
struct SliceFrame {
    bool IsAttacking() const { return time >= 0; }

    float dt = 0;
    float time = HeroAction::kNone;  ///< in the attack
    float previousTime = HeroAction::kNone;
    bool inHold = false;
    Vec3 tipVelocity{0};
};

class SliceSwing {
public:
    /// Without a core sequence there are no events, and every sub-layer is off.
    explicit SliceSwing(HeroRig& figure);

    /// Makes the events anew from the sequence, and logs them.
    void BuildEvents();

    bool SL(std::string_view word) const { return options.SL(word); }
    float RollW(float time) const { return events.RollW(time, options.ROLL_IN, options.ROLL_OUT); }
    /// Turns the weapon further about its blade, by that share of the whole roll.
    void ApplyRoll(float weight) const;

    HeroRig& rig;
    const SliceOptions options;
    SliceEvents events;
};

}  // namespace Orvessa::Keepwright
