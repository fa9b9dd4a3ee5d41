// Counts what a thread takes from the heap, to show that a steady frame takes nothing.
#pragma once

#include <cstdint>

namespace Orvessa {

/// The calls of `operator new` on this thread so far.
std::int64_t AllocationCount();

}  // namespace Orvessa
