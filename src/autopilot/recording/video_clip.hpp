#pragma once

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/platform/child_process.hpp"
#include "engine/render/assets/bitmap.hpp"
#include "engine/render/assets/render_texture.hpp"
#include "engine/render/pixel_request.hpp"

namespace Orvessa::Keepwright {

struct VideoFormat {
    int width = 0;
    int height = 0;
    int fps = 60;
    std::string codec = "ffv1";  ///< or "x264rgb" or "nvenc"; all are lossless
};

/// The outside program that turns frames into a film. `-zarnrecffmpeg` names another one.
class VideoEncoder {
public:
    /// Makes the film's folder. Throws when that or the program fails.
    VideoEncoder(const std::filesystem::path& file, const VideoFormat& format);

    /// For any thread. Throws when the encoder takes no more.
    void Write(const Bitmap& frame) { ff.Write(std::as_bytes(frame.Pixels())); }
    /// Ends the film, waiting for the encoder, though not for ever. False when it failed.
    bool Finish();
    /// Gives the film up.
    void Kill() { ff.Kill(); }

    /// What the program is told.
    static std::vector<std::string> Arguments(const std::filesystem::path& file,
                                              const VideoFormat& format);

private:
    ChildProcess ff;
};

/// The frames of a film that are on their way from the device, oldest first.
class ReadBackRing {
public:
    struct Frame {
        Bitmap picture;   ///< empty when the device has failed
        int repeats = 1;  ///< how many frames of the film it stands for
    };

    ReadBackRing(int width, int height);

    /// Has the device draw the last finished frame, and waits for that.
    void WarmUp();
    /// Asks for the frame that has just ended.
    void Ask(int repeats);
    /// The oldest, if it has arrived. With more than `keep` on their way, waits for it.
    std::optional<Frame> Next(std::size_t keep);

private:
    RenderTexture rt;               ///< a copy of the screen, which the game may draw in again
    std::deque<PixelRequest> reqs;  ///< on their way
    std::deque<int> reps;           ///< how many frames of the film each of them stands for
};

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

/// One film on its way from the device, through a queue, to the encoder.
class VideoClip {
public:
    /// Throws when the encoder cannot start.
    VideoClip(const std::filesystem::path& file, const VideoFormat& format);
    /// A film that was not finished is given up.
    ~VideoClip();
    VideoClip(const VideoClip&) = delete;
    VideoClip& operator=(const VideoClip&) = delete;

    /// Films the frame that has just ended, so many times.
    void Add(int times);
    /// Draws a frame that is not filmed.
    void WarmUp() { arriving_.WarmUp(); }
    /// Hands on the frames that have arrived.
    void Drain() { Drain(kFramesUnderWay); }
    /// Waits until the file is complete. False when it is not whole.
    [[nodiscard]] bool Finish();

    /// A frame that the device loses is replaced by the one before it.
    bool fillsGaps = false;
    int dropped = 0;  ///< lost by the device

private:
    /// So many may lag behind the game before it waits for the device.
    static constexpr std::size_t kFramesUnderWay = 6;

    void Drain(std::size_t keep);

    const std::filesystem::path file_;
    VideoEncoder encoder_;
    FrameQueue frames_;
    ReadBackRing arriving_;
    FrameQueue::Frame lastB;  ///< the last that arrived
};

}  // namespace Orvessa::Keepwright
