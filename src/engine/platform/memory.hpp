#pragma once

#include <cstdint>

namespace Orvessa {

/// From now on a large block, such as a picture, goes back to the system when it is freed, instead
/// of leaving a hole in the heap.
void ReturnLargeBlocksWhenFreed();

/// Gives the holes that small blocks have left back to the system. It takes some milliseconds.
void ReturnFreedMemory();

/// What the process has taken from the heap and not given back. Too slow for every frame.
std::int64_t AllocatedBytes();

/// What the process holds of the machine's memory, libraries included: now, and at the most.
std::int64_t ResidentBytes();
std::int64_t PeakResidentBytes();

}  // namespace Orvessa
