// How a bot finds its way in a room.
#pragma once

#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::ZarnMpCore {

/// Bends a way that leads into the rocks of the open arena past them, always on the same side.
MpPoint AvoidRocks(MpPoint from, MpPoint way);

/// A stick pushed that way, all the way when `way` has the length 1.
Input PushStick(MpPoint way, std::uint8_t buttons = 0);

}  // namespace Orvessa::Keepwright::ZarnMpCore
