// The great hand of light that points at the target.
#pragma once

#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {

/// Without its model it is only a point in the air.
class PhantomHand {
public:
    struct Pose {
        Vec3 at{0};  ///< of its middle
        Vec3 aim = kForward;
        float grown = 1;  ///< 1 is its full size
        float alpha = 1;
        float flare = 0;
    };

    PhantomHand() = default;
    explicit PhantomHand(Seq& fx);

    void Place(const Pose& pose);
    /// The tip of its finger.
    Vec3 Tip() const { return tip_; }

private:
    MA body_{};
    Vec3 reach_{0};  ///< from its middle to the fingertip, for a hand of length 1
    Vec3 tip_{0};
};

}  // namespace Orvessa::Keepwright::Skills
