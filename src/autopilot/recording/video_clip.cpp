#include "autopilot/recording/video_clip.hpp"

namespace Orvessa::Keepwright {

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
