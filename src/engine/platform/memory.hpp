#pragma once

#include <cstdint>

namespace Orvessa {

/// What the process has taken from the heap and not given back. Too slow for every frame.
std::int64_t AllocatedBytes();

}  // namespace Orvessa
