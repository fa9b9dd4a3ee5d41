#pragma once

#include <string>
#include <string_view>

#include <fmt/format.h>

#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {

/// The text in a colour of its own, within a rich string.
inline std::string Tinted(std::string_view text, Color color) {
    return fmt::format("<color=#{}>{}</color>", color.ToHex(), text);
}

}  // namespace Orvessa::Keepwright
