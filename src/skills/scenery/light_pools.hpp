// The light that blows throw on the ground.
#pragma once

#include "launch/option.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright::Skills {

/// Blows light the ground.
inline constexpr OnWhenOne LightPoolFlag{"-zarnlightpool"};

/// A round glow that swells and fades within a second, in the colour of the blow's element, and a
/// point light above it. Eight glow at once, at most.
void LightPool(const WorldImpact& impact);

}  // namespace Orvessa::Keepwright::Skills
