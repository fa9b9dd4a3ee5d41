// What the general's 2D and 3D figures share.
#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

enum class GeneralState { Idle, Walk, Attack, Skill, Hit };

/// The general's height, in cells.
inline constexpr float UNIT_CELLS = 4.4f;

/// Watches a figure's movement, and turns it round to face its way.
struct GeneralFacing {
    /// Gives the step since the last call. The sign changes by at most `turnRate` a second.
    Vec2 Follow(Vec3 position, float cell, float turnRate, float seconds);

    Vec3 lastPos{0.0f};
    float vx = 0;          ///< smoothed speed to the right
    float faceSign = 1;    ///< on its way to `faceTarget`
    float faceTarget = 1;  ///< -1 when it moves right
};

}  // namespace Orvessa::Keepwright
