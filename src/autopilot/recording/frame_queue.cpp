/*
 * Passes frames from the game's thread to a writer thread, which calls `write_` without holding
 * the lock. One mutex guards the queue and its flags, and one condition variable serves every
 * wait: for room, for a frame, and for the writer's end.
 */
#include "autopilot/recording/frame_queue.hpp"

#include <chrono>

#include "core/log.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A quarter of a gigabyte at 1920x1080.
constexpr std::size_t kMostFrames = 31;
/// How long the game stands still for a writer that does not get on.
constexpr std::chrono::seconds kPatience{60};

}  // namespace

// The thread uses the other members at once, so `writer` must stay declared last: it is then
// started after they are built, and joined before they are destroyed.
FrameQueue::FrameQueue(std::function<void(const Bitmap&)> write)
    : write_(std::move(write)), writer([this] { WriteLoop(); }) {}

FrameQueue::~FrameQueue() {
    const std::scoped_lock lock(qLock);
    writerRun = false;
    q.clear();
    changed_.notify_all();
}

void FrameQueue::Add(const Frame& frame, int times) {
    std::unique_lock lock(qLock);
    const bool hasRoom =
        changed_.wait_for(lock, kPatience, [this] { return failed_ || q.size() < kMostFrames; });
    // Running out of patience fails the whole film, so later calls no longer wait.
    failed_ = failed_ || !hasRoom;
    if (!failed_) {
        // Room for one is enough: repeats share one bitmap, though they may take the queue past
        // its limit.
        q.insert(q.end(), static_cast<std::size_t>(times), frame);
        changed_.notify_all();
    }
}

bool FrameQueue::Finish() {
    std::unique_lock lock(qLock);
    writerRun = false;
    changed_.notify_all();
    return changed_.wait_for(lock, kPatience, [this] { return ended_; });
}

bool FrameQueue::HasFailed() const {
    const std::scoped_lock lock(qLock);
    return failed_;
}

void FrameQueue::WriteLoop() {
    while (const Frame frame = Next()) {
        try {
            write_(*frame);
        } catch (const std::exception& error) {
            Log::Error("[CONTENTREC] write fail {}", error.what());
            DropAll();
        }
    }
    const std::scoped_lock lock(qLock);
    ended_ = true;
    changed_.notify_all();
}

FrameQueue::Frame FrameQueue::Next() {
    std::unique_lock lock(qLock);
    changed_.wait(lock, [this] { return !q.empty() || !writerRun; });
    if (q.empty()) {
        return nullptr;
    }
    Frame next = std::move(q.front());
    q.pop_front();
    changed_.notify_all();
    return next;
}

void FrameQueue::DropAll() {
    const std::scoped_lock lock(qLock);
    failed_ = true;
    q.clear();
    changed_.notify_all();
}

}  // namespace Orvessa::Keepwright
