/*
 * Films the screen into a file by way of an encoder program. A frame passes three stages:
 * `ReadBackRing` fetches its pixels from the device, `FrameQueue` holds the picture, and the
 * queue's own thread writes it to the encoder's input. `VideoClip` ties these together, and the
 * queue's lock guards what its caller and that thread share. To finish a film, the stages are
 * emptied in that same order.
 */
#include "autopilot/recording/video_clip.hpp"

#include <chrono>

#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/render/graphics.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The program that encodes films.
constexpr TextOption Program{"-zarnrecffmpeg", "ffmpeg"};

std::string_view CodecArguments(std::string_view codec) {
    if (codec == "nvenc") {
        return "-c:v h264_nvenc -preset p7 -tune lossless -pix_fmt yuv444p";
    }
    if (codec == "x264rgb") {
        return "-c:v libx264rgb -qp 0 -preset ultrafast";
    }
    // Any other name ends up here, a misspelt one too.
    return "-c:v ffv1 -level 3 -g 1 -slices 16 -slicecrc 1 -pix_fmt bgr0";
}

void MakeFolderOf(const std::filesystem::path& file) {
    std::filesystem::create_directories(file.parent_path());
}

ChildProcess Start(const std::filesystem::path& file, const VideoFormat& format) {
    MakeFolderOf(file);
    return ChildProcess(Program(), VideoEncoder::Arguments(file, format),
                        [](std::string_view line) { Log::Info("[CONTENTREC] ffmpeg: {}", line); });
}

/// A quarter of a gigabyte at 1920x1080.
constexpr std::size_t kMostFrames = 31;
/// How long the game stands still for a writer that does not get on.
constexpr std::chrono::seconds kPatience{60};

}  // namespace

VideoEncoder::VideoEncoder(const std::filesystem::path& file, const VideoFormat& format)
    : ff(Start(file, format)) {}

std::vector<std::string> VideoEncoder::Arguments(const std::filesystem::path& file,
                                                 const VideoFormat& format) {
    // Frames come as they lie in memory, with the bottom row first.
    std::vector<std::string> arguments = Strings::Words(fmt::format(
        "-y -loglevel error -f rawvideo -pix_fmt rgba -s {}x{} -framerate {} -i - -vf vflip {} -r "
        "{}",
        format.width, format.height, format.fps, CodecArguments(format.codec), format.fps));
    // An absolute path can be taken neither for an option nor for an address.
    arguments.push_back(std::filesystem::absolute(file).string());
    return arguments;
}

bool VideoEncoder::Finish() {
    // Within this function these 120 seconds hide the `kPatience` of 60 seconds above.
    constexpr double kPatience = 120;
    ff.CloseInput();
    const std::optional<int> exitCode = ff.WaitForExit(kPatience);
    if (exitCode != 0) {
        Log::Error("[CONTENTREC] ffmpeg: {}",
                   exitCode ? fmt::format("exit code {}", *exitCode) : "does not end");
    }
    return exitCode == 0;
}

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
    // The picture and its count leave together, which keeps the two queues in step.
    reqs.pop_front();
    reps.pop_front();
    return frame;
}

FrameQueue::FrameQueue(std::function<void(const Bitmap&)> write)
    : write_(std::move(write)), writer([this] { WriteLoop(); }) {}

FrameQueue::~FrameQueue() {
    // The writer may still be inside `write_`, and this body only tells it to stop. Destroying
    // `writer` then joins it; as the last member it goes first, while the lock and the queue still
    // exist.
    const std::scoped_lock lock(qLock);
    writerRun = false;
    q.clear();
    changed_.notify_all();
}

void FrameQueue::Add(const Frame& frame, int times) {
    std::unique_lock lock(qLock);
    // `failed_` ends the wait too, so a game that stands still here goes on as soon as a write
    // fails.
    const bool hasRoom =
        changed_.wait_for(lock, kPatience, [this] { return failed_ || q.size() < kMostFrames; });
    failed_ = failed_ || !hasRoom;
    if (!failed_) {
        // The repeats share one picture. They go in all at once, so 30 waiting frames and 5
        // `times` make 35, above the limit.
        q.insert(q.end(), static_cast<std::size_t>(times), frame);
        changed_.notify_all();
    }
}

bool FrameQueue::Finish() {
    std::unique_lock lock(qLock);
    // The writer still takes what is queued, and ends once nothing is left.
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
            // This runs without the lock, so frames can be added during a slow write. An exception
            // that left this thread would end the whole program.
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
    // Waiting for room, for a frame and for the end share one condition variable, so all waiters
    // are woken and each checks its own condition.
    changed_.notify_all();
    return next;
}

void FrameQueue::DropAll() {
    const std::scoped_lock lock(qLock);
    failed_ = true;
    q.clear();
    changed_.notify_all();
}

// The queue's thread writes to `encoder_`, which is therefore declared before `frames_`: it is
// made earlier and destroyed later.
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
            // This counts lost requests, not frames of the film: one with 3 repeats adds 1. With
            // `fillsGaps` the last picture is added 3 times instead, which keeps the film's
            // length. Before the first picture there is nothing to repeat.
            ++dropped;
            if (!fillsGaps || !lastB) {
                continue;
            }
        }
        frames_.Add(lastB, frame->repeats);
    }
}

bool VideoClip::Finish() {
    // First the device, then the queue, then the encoder: closing the encoder's input any earlier
    // would cut off frames that still wait.
    Drain(0);
    if (!frames_.Finish()) {
        return false;
    }
    const bool encoded = encoder_.Finish();
    // The queue also comes to its end after a failed write, so that failure has to be asked for on
    // its own.
    return encoded && !frames_.HasFailed() && std::filesystem::exists(file_);
}

}  // namespace Orvessa::Keepwright
