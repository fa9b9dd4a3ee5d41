// What the soldiers and monsters of all modes have in common.
#pragma once

#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {

/// A direction in 256ths of a turn: 0 is +z, and 64 is +x.
std::uint8_t ToYaw(MpPoint way);

/// Where a creature is after one tick. It walks along whatever is in the way; `speed` is in metres
/// a second.
MpPoint WalkToward(const Field& field, int team, MpPoint from, MpPoint target, float speed);

}  // namespace Orvessa::Keepwright::Server
