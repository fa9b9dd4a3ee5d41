#pragma once

namespace Orvessa {

/// In radians. Whoever turns by it again and again never comes back to a direction.
inline constexpr float kGoldenAngle = 2.39996f;
inline constexpr float kGoldenDegrees = 137.5f;

}  // namespace Orvessa
