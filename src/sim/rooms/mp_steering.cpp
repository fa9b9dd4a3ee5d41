/*
 * Steers a bot: bends its way around nearby rocks, then turns it into stick values.
 */
#include "sim/rooms/mp_steering.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::ZarnMpCore {

MpPoint AvoidRocks(MpPoint from, MpPoint way) {
    constexpr float kCare = 1.0f;  // how near a rock's edge it begins to turn
    constexpr float kPush = 0.9f;
    for (const Rock& rock : ROCKS) {
        const MpPoint away = from - MpPoint{rock.x, rock.z};
        // Only rocks ahead count. From (-4.5, 0) heading (1, 0), the rock at (-3, 0) bends the way
        // to (1, 0.9), which PushStick makes 127 and 114.
        if (away.Length() < rock.radius + kCare && Dot(way, away) < 0.0f) {
            way = way + Direction({away.z, -away.x}) * (way.Length() * kPush);
        }
    }
    return way;
}

Input PushStick(MpPoint way, std::uint8_t buttons) {
    constexpr float kFull = 127.0f;
    const auto axis = [](float value) {
        return static_cast<std::int8_t>(RoundToInt(Clamp(value, -1.0f, 1.0f) * kFull));
    };
    return {.dx = axis(way.x), .dz = axis(way.z), .btn = buttons};
}

}  // namespace Orvessa::Keepwright::ZarnMpCore
