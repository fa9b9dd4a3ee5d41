// What the combat HUD tells of the casts that it shows, for whoever counts them.
#pragma once

#include "core/signal.hpp"

namespace Orvessa::Keepwright::CastEvents {

inline Signal<> shown;
/// With its slot.
inline Signal<int> landed;

}  // namespace Orvessa::Keepwright::CastEvents
