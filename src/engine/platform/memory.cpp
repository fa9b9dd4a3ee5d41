#include "engine/platform/memory.hpp"

#include <malloc.h>

namespace Orvessa {

std::int64_t AllocatedBytes() {
    const struct mallinfo2 heap = mallinfo2();
    return static_cast<std::int64_t>(heap.uordblks + heap.hblkhd);
}

}  // namespace Orvessa
