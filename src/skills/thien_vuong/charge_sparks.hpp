// What the spear's charge sparks at its start and where it lands.
#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::Skills {

/// A moment of the charge, in the 3D world.
struct SpearCharge {
    Vec3 tip{0};
    Vec3 dir{0};
    Vec3 ground{0};  ///< under the hero as it starts, under the target as it lands
};

// False when the skills have no 3D effects, or their picture is missing.
bool TvBonLoiStart(const SpearCharge& charge);
bool TvBonLoiContact(const SpearCharge& charge);

}  // namespace Orvessa::Keepwright::Skills
