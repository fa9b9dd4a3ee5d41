// A colour as the logs print it.
#pragma once

#include <fmt/format.h>

#include "core/format.hpp"
#include "engine/math/color.hpp"

namespace Orvessa::Format {

/// "RGBA(1.000, 0.930, 0.820, 1.000)".
inline std::string Rgba(Color color) {
    return fmt::format("RGBA({}, {}, {}, {})", Number(color.r, "0.000"), Number(color.g, "0.000"),
                       Number(color.b, "0.000"), Number(color.a, "0.000"));
}

}  // namespace Orvessa::Format
