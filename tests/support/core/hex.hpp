#pragma once

#include <string_view>

#include "core/bytes.hpp"

namespace Orvessa::Testing {

/// Bytes written out by hand: "0E 00 00 00". Bars may group them.
Bytes Hex(std::string_view text);

}  // namespace Orvessa::Testing
