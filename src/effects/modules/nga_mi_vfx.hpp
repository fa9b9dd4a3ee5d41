// What the Nga Mi sect's water and ice effects use in place of the profile's palette.
#pragma once

#include "core/strings.hpp"
#include "engine/math/color.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright::ZARN_NgaMiVfx {

inline constexpr Color ICE_CORE{0.92f, 0.98f, 1, 1};
inline constexpr Color ICE_MID{0.58f, 0.84f, 0.99f, 1};
inline constexpr Color ICE_DEEP{0.3f, 0.58f, 0.92f, 1};

/// The size of the water palm and its bloom: "S", "M" or "L".
constexpr TextOption PalmSize{"-zarnnmpalm", "L"};

inline float PalmK() {
    const std::string size = PalmSize();
    if (Strings::EqualsIgnoreCase(size, "S")) {
        return 1;
    }
    return Strings::EqualsIgnoreCase(size, "L") ? 2.1f : 1.35f;
}

}  // namespace Orvessa::Keepwright::ZARN_NgaMiVfx
