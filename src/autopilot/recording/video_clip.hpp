#pragma once

#include "autopilot/recording/frame_queue.hpp"
#include "autopilot/recording/read_back_ring.hpp"
#include "autopilot/recording/video_encoder.hpp"

namespace Orvessa::Keepwright {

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
