// What the player of a war sends in a `ROOM_CMD`: an operation, and all else in one int.
#pragma once

#include <optional>

#include "core/numbers.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

struct WarCommand {
    enum Operation : std::int32_t {
        View = 20,   ///< a `WarView`
        Buy = 21,    ///< an index of `KV_UNITS`
        March = 22,  ///< a `WarMarch`
    };
};

/// The point that the player looks at: the server sends what is near it.
struct WarView {
    MpPoint at;

    static constexpr float kToTheMetre = 10.0f;

    std::int32_t Pack() const {
        const int x = Clamp(RoundToInt(at.x * kToTheMetre), 0, 0x7FFF);
        const int z = Clamp(RoundToInt(at.z * kToTheMetre), 0, 0xFFFF);
        return (x << 16) | z;
    }
    static WarView Unpack(std::int32_t value) {
        const auto bits = static_cast<std::uint32_t>(value);
        return {.at = {static_cast<float>(bits >> 16U) / kToTheMetre,
                       static_cast<float>(bits & 0xFFFFU) / kToTheMetre}};
    }
};

/// Sends one squad to a point. Squads are numbered from 0 to 1023.
struct WarMarch {
    int sid = 0;
    MpPoint to;

    static constexpr int kMostSquads = 1024;
    static constexpr float kToTheMetre = 4.0f;

    /// Nothing for a squad that the message cannot name.
    std::optional<std::int32_t> Pack() const {
        if (sid < 0 || sid >= kMostSquads) {
            return std::nullopt;
        }
        const auto quarters = [](float metres) {
            return static_cast<std::uint32_t>(
                Clamp(RoundToInt(static_cast<double>(metres) * kToTheMetre), 0, 0x7FF));
        };
        const auto squad = static_cast<std::uint32_t>(sid);
        return static_cast<std::int32_t>((squad << 22U) | (quarters(to.x) << 11U) | quarters(to.z));
    }
    static WarMarch Unpack(std::int32_t value) {
        const auto bits = static_cast<std::uint32_t>(value);
        return {.sid = static_cast<int>(bits >> 22U),
                .to = {static_cast<float>((bits >> 11U) & 0x7FFU) / kToTheMetre,
                       static_cast<float>(bits & 0x7FFU) / kToTheMetre}};
    }
};

}  // namespace Orvessa::Keepwright
