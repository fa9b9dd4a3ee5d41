/*
 * Turns directions into bytes, and moves creatures by the same Move and grid as the heroes' sim
 * uses, never past their target.
 */
#include "server/rooms/creatures.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Server {

std::uint8_t ToYaw(MpPoint way) {
    constexpr float kTurn = 256.0f;
    const float turn = std::atan2(way.x, way.z) / (2.0f * kPi);
    // The mask wraps negative turns: -x gives -64, which becomes 192.
    return static_cast<std::uint8_t>(RoundToInt(turn * kTurn) & 0xFF);
}

MpPoint WalkToward(const Field& field, int team, MpPoint from, MpPoint target, float speed) {
    const MpPoint way = target - from;
    const float length = std::min(speed * ZarnMpCore::DT, way.Length());
    ZarnMpCore::Mover body{.x = from.x, .z = from.z, .team = team};
    ZarnMpCore::Move(body, Direction(way), length, field.Grid());
    return body.Place();
}

}  // namespace Orvessa::Keepwright::Server
