#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// What lies to the left of a direction in the 2D view; zero for no direction.
inline Vec3 LeftOf(Vec3 direction) {
    const Vec2 ahead = Normalized(Vec2(direction));
    return {-ahead.y, ahead.x, 0};
}

/// The way of a dragon's head from a hero to a target, all in the 2D view.
struct DragonPath {
    struct Head {
        Vec3 at{0};
        float alpha = 1;
    };

    Vec3 hero{0};
    Vec3 blade{0};  ///< its tip
    Vec3 target{0};
    float M = 1;  ///< the figure's world units for each metre

    /// It winds up around the hero, draws back, and dives. `share` of the way runs 0..1.
    Head CoilAndDive(float share) const;
    /// It leaps from the blade.
    Head LeapFromBlade(float share) const;

private:
    Vec3 Up(float metres) const { return kUp * (metres * M); }
};

}  // namespace Orvessa::Keepwright
