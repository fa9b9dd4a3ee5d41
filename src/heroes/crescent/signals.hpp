// The moments of the charged crescent, for the modules above.
#pragma once

#include <string_view>

#include "core/signal.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// Points are in the 2D view.
namespace CrescentEvents {

/// With the stage's name in the latency log.
inline Signal<std::string_view> stageReached;
/// The wave leaves this point of the blade, with the hero facing that way.
inline Signal<Vec3, Vec2> peeled;
/// It reaches a target that stands there; true for the cast's first.
inline Signal<Vec3, bool> struck;

}  // namespace CrescentEvents

}  // namespace Orvessa::Keepwright
