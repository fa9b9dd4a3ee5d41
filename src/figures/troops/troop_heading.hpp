// Which way a troop figure faces.
#pragma once

#include <optional>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// Directions are on the screen; the yaw is the model's, in degrees.
class TroopHeading {
public:
    explicit TroopHeading(float yaw) : yaw_(yaw) {}

    float Yaw() const { return yaw_; }

    /// For a while it faces this way, whatever else it wants.
    void Hold(Vec2 direction);

    /// Turns part of the way. In the 3D world the yaw depends on where it stands, `position`.
    void Turn(std::optional<Vec2> wanted, Vec3 position, bool inWorld, float delta);

    /// The yaw that faces a direction; the present one where the 3D world has no answer.
    float YawFor(Vec2 direction, Vec3 position, bool inWorld) const;

private:
    float YawW(Vec2 direction, Vec3 position) const;

    float yaw_;
    Vec2 held_{0.0f};
    float heldUntil_ = 0;
};

}  // namespace Orvessa::Keepwright
