// Between points of the room and those of its floor.
#pragma once

#include "engine/math/vectors.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

inline MpPoint OnFloor(Vec3 point) {
    return {point.x, point.z};
}

inline Vec3 InRoom(MpPoint point) {
    return {point.x, 0.0f, point.z};
}

}  // namespace Orvessa::Keepwright
