/*
 * Tunes glibc's allocator and reads how much memory the process uses. The counts come from the
 * allocator, `/proc` and `getrusage`, and are all turned into bytes.
 */
#include "engine/platform/memory.hpp"

#include <fstream>

#include <malloc.h>
#include <sys/resource.h>
#include <unistd.h>

namespace Orvessa {

void ReturnLargeBlocksWhenFreed() {
    constexpr int kLargeBlock = 256 << 10;
    // Without some slack the heap's end would move in every frame.
    constexpr int kSlack = 8 << 20;
    // Setting it by hand also stops glibc from raising the limit as large blocks are freed.
    mallopt(M_MMAP_THRESHOLD, kLargeBlock);
    mallopt(M_TRIM_THRESHOLD, kSlack);
}

void ReturnFreedMemory() {
    malloc_trim(0);
}

std::int64_t AllocatedBytes() {
    const struct mallinfo2 heap = mallinfo2();
    // Blocks that were mapped on their own are counted apart from the heap's.
    return static_cast<std::int64_t>(heap.uordblks + heap.hblkhd);
}

std::int64_t ResidentBytes() {
    std::int64_t mappedPages = 0;
    std::int64_t residentPages = 0;
    std::ifstream("/proc/self/statm") >> mappedPages >> residentPages;
    return residentPages * sysconf(_SC_PAGESIZE);
}

std::int64_t PeakResidentBytes() {
    constexpr std::int64_t kKilobyte = 1024;
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss * kKilobyte;
}

}  // namespace Orvessa
