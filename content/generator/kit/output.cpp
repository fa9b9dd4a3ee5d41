/*
 * Writes files under a root while refusing a path twice, spreads numbered jobs over threads, and
 * encodes pixels as PNG.
 */
#include "content/generator/kit/output.hpp"

#include <algorithm>
#include <atomic>
#include <future>
#include <stdexcept>
#include <thread>
#include <vector>

#include <stb_image_write.h>

#include "core/files.hpp"

namespace Orvessa::Keepwright::Content {

void Output::Write(const std::string& path, ByteView bytes) {
    {
        // Only the check and the note need the lock, so threads do not wait for each other's disk
        // writes. A path stays taken even if its write then fails.
        const std::scoped_lock lock(mutex_);
        if (!paths_.insert(path).second) {
            throw std::logic_error("two recipes write " + path);
        }
    }
    if (!Files::Write(root_ / path, bytes)) {
        throw std::runtime_error("cannot write " + (root_ / path).string());
    }
}

void ForEachInParallel(std::size_t count, const std::function<void(std::size_t)>& job) {
    std::atomic<std::size_t> next = 0;
    // `hardware_concurrency` may return 0, hence at least one worker.
    std::vector<std::future<void>> workers(std::max(1U, std::thread::hardware_concurrency()));
    for (std::future<void>& worker : workers) {
        worker = std::async(std::launch::async, [&] {
            // The atomic step hands each index to one worker. A job that throws ends its own
            // worker, while the others carry on.
            for (std::size_t index = next++; index < count; index = next++) {
                job(index);
            }
        });
    }
    for (std::future<void>& worker : workers) {
        worker.get();
    }
}

Bytes PngOf(int width, int height, ByteView pixels) {
    constexpr int kChannels = 4;
    const auto keep = [](void* file, void* data, int size) {
        const auto* first = static_cast<const std::uint8_t*>(data);
        static_cast<Bytes*>(file)->assign(first, first + size);
    };
    Bytes file;
    // A stride of 0 means tightly packed rows, so `pixels` must hold width * height * 4 bytes.
    if (stbi_write_png_to_func(keep, &file, width, height, kChannels, pixels.data(), 0) == 0) {
        throw std::runtime_error("cannot encode a picture");
    }
    return file;
}

}  // namespace Orvessa::Keepwright::Content
