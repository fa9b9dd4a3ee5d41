// One living particle, and the values that one can be given by hand.
#pragma once

#include <optional>

#include "engine/math/color.hpp"

namespace Orvessa {

/// Its place and velocity are in its system's space.
struct Particle {
    /// 0 at birth, 1 at death.
    float LifeShare() const { return age / life; }

    Vec3 position{0};
    Vec3 velocity{0};  ///< its own, without the effect's `motion.velocity`
    float age = 0;
    float life = 1;
    Vec2 size{1};
    Color color = kWhite;
    Vec3 rotation{0};  ///< Euler angles
    Vec3 spin{0};
    Vec3 velocityShare{0};  ///< where it lies in `motion.velocity`, which may change later
    float firstCell = 0;
};

/// What is left out comes from the effect. Place and velocity are in the system's space.
struct ParticleBirth {
    std::optional<Vec3> position{};
    std::optional<Vec3> velocity{};
    std::optional<float> life{};
    std::optional<float> size{};
    std::optional<float> height{};  ///< none: as high as wide
    std::optional<Color> color{};
    std::optional<float> rotation{};
    std::optional<Vec2> tumble{};
};

}  // namespace Orvessa
