// What the spear sect's renderer asks of the sect's other 3D skills.
#pragma once

#include "core/hook.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::SpearHooks {

/// A moment of the charge, in the 3D world.
struct Charge {
    Vec3 tip{0};
    Vec3 dir{0};
    Vec3 ground{0};  ///< under the hero as it starts, under the target as it lands
};

// Both are asked only while the skills have 3D effects. True when they have drawn their own sparks;
// the renderer otherwise draws simpler ones.
inline Hook<bool(const Charge&)> TvBonLoiStart{"skills.tvBonLoiStart"};
inline Hook<bool(const Charge&)> TvBonLoiContact{"skills.tvBonLoiContact"};

}  // namespace Orvessa::Keepwright::SpearHooks
