#include "autopilot/recording/video_clip.hpp"

#include <chrono>

#include "core/log.hpp"
#include "engine/render/graphics.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A quarter of a gigabyte at 1920x1080.
constexpr std::size_t kMostFrames = 31;
/// How long the game stands still for a writer that does not get on.
constexpr std::chrono::seconds kPatience{60};

}  // namespace

ReadBackRing::ReadBackRing(int width, int height) : rt(width, height, {.depth = false}) {}

void ReadBackRing::WarmUp() {
    Graphics::CopyScreen(rt);
    PixelRequest(rt).Take();
}

void ReadBackRing::Ask(int repeats) {
    Graphics::CopyScreen(rt);
    reqs.emplace_back(rt);
    reps.push_back(repeats);
}

std::optional<ReadBackRing::Frame> ReadBackRing::Next(std::size_t keep) {
    if (reqs.empty() || (reqs.size() <= keep && !reqs.front().HasArrived())) {
        return std::nullopt;
    }
    Frame frame{.picture = reqs.front().Take(), .repeats = reps.front()};
    reqs.pop_front();
    reps.pop_front();
    return frame;
}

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
    failed_ = failed_ || !hasRoom;
    if (!failed_) {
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

VideoClip::VideoClip(const std::filesystem::path& file, const VideoFormat& format)
    : file_(file),
      encoder_(file, format),
      frames_([this](const Bitmap& frame) { encoder_.Write(frame); }),
      arriving_(format.width, format.height) {}

VideoClip::~VideoClip() {
    // The queue's writer may be waiting for the encoder.
    encoder_.Kill();
}

void VideoClip::Add(int times) {
    // Pixels for a film that is lost anyway would only cost time.
    if (!frames_.HasFailed()) {
        arriving_.Ask(times);
    }
    Drain();
}

void VideoClip::Drain(std::size_t keep) {
    while (std::optional<ReadBackRing::Frame> frame = arriving_.Next(keep)) {
        if (!frame->picture.IsEmpty()) {
            lastB = std::make_shared<const Bitmap>(std::move(frame->picture));
        } else {
            ++dropped;
            if (!fillsGaps || !lastB) {
                continue;
            }
        }
        frames_.Add(lastB, frame->repeats);
    }
}

bool VideoClip::Finish() {
    Drain(0);
    if (!frames_.Finish()) {
        return false;
    }
    const bool encoded = encoder_.Finish();
    return encoded && !frames_.HasFailed() && std::filesystem::exists(file_);
}

}  // namespace Orvessa::Keepwright
