#include "world3d/ground/par_for.hpp"

#include <algorithm>
#include <atomic>
#include <future>
#include <thread>
#include <vector>

namespace Orvessa::Keepwright {

void ParFor(int first, int end, const std::function<void(int)>& body) {
    constexpr unsigned kMostThreads = 8;
    std::atomic<int> next = first;
    const auto work = [&] {
        for (int index = next++; index < end; index = next++) {
            body(index);
        }
    };

    // A future waits for its thread when it is destroyed, so none outlives an exception.
    std::vector<std::future<void>> workers;
    for (unsigned i = 1; i < std::min(std::thread::hardware_concurrency(), kMostThreads); ++i) {
        workers.push_back(std::async(std::launch::async, work));
    }
    work();
    for (std::future<void>& worker : workers) {
        worker.get();
    }
}

}  // namespace Orvessa::Keepwright
