// Which of the targets the own hero aims at, and which one a tap means.
#pragma once

#include <functional>
#include <optional>
#include <span>

#include "realtime/control/target.hpp"

namespace Orvessa::Keepwright::MpTargetChoice {

/// A hero within sight before a creature, and that before a structure; of a kind, the nearest. Null
/// when nothing is near enough.
const MpTarget* Nearest(std::span<const MpTarget> targets, Vec3 from);

/// The target under a tap, or null. `screenOf` gives the screen's point so many metres above a
/// place of the room, with a z below 0 behind the camera.
using ScreenOf = std::function<Vec3(Vec3 at, float up)>;
const MpTarget* Picked(std::span<const MpTarget> targets, Vec2 tap, float screenHeight,
                       const ScreenOf& screenOf);

}  // namespace Orvessa::Keepwright::MpTargetChoice
