#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/render/bitmap.hpp"

namespace Orvessa::Keepwright {

/// The frames of a film that wait to be written, and the thread that writes them. Once a frame
/// could not be written, this one and all others are dropped.
class FrameQueue {
public:
    using Frame = std::shared_ptr<const Bitmap>;

    /// `write` throws when the frame cannot be written.
    explicit FrameQueue(std::function<void(const Bitmap&)> write);
    /// Waits for a frame that is being written, and drops the others.
    ~FrameQueue();
    FrameQueue(const FrameQueue&) = delete;
    FrameQueue& operator=(const FrameQueue&) = delete;

    /// Adds the frame so many times. Waits for room, but not for ever.
    void Add(const Frame& frame, int times);
    /// Waits until all is written; false when that takes too long.
    bool Finish();
    /// Frames were dropped.
    bool HasFailed() const;

private:
    void WriteLoop();
    /// Waits for a frame. Null once all are written and no more come.
    Frame Next();
    void DropAll();

    const std::function<void(const Bitmap&)> write_;
    mutable std::mutex qLock;
    std::condition_variable changed_;
    std::deque<Frame> q;
    bool writerRun = true;  ///< more frames may come
    bool failed_ = false;
    bool ended_ = false;  ///< the writer's loop
    std::jthread writer;
};

}  // namespace Orvessa::Keepwright
