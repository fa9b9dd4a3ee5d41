/*
 * Pictures are asked for from a ring, drained in order into a frame queue, and handed from there
 * to the encoder on the queue's writer thread.
 */
#include "autopilot/recording/clip.hpp"

namespace Orvessa::Keepwright {

Clip::Clip(const std::filesystem::path& file, const VideoFormat& format)
    : file_(file),
      encoder_(file, format),
      frames_([this](const Bitmap& frame) { encoder_.Write(frame); }),
      arriving_(format.width, format.height) {}

Clip::~Clip() {
    // The queue's writer may be waiting for the encoder.
    encoder_.Kill();
}

void Clip::Add(int times) {
    arriving_.Ask(times);
    Drain();
}

void Clip::Drain(std::size_t keep) {
    while (std::optional<ReadBackRing::Frame> frame = arriving_.Next(keep)) {
        if (!frame->picture.IsEmpty()) {
            lastB = std::make_shared<const Bitmap>(std::move(frame->picture));
        } else {
            // An empty picture still stands for its repeats: with gaps filled, the last good one
            // is queued in its place, otherwise the film gets shorter by them.
            ++dropped;
            if (!fillsGaps || !lastB) {
                continue;
            }
        }
        frames_.Add(lastB, frame->repeats);
    }
}

bool Clip::Finish() {
    Drain(0);
    if (!frames_.Finish()) {
        return false;
    }
    // The encoder may only be finished once the queue's thread has stopped writing to it.
    const bool encoded = encoder_.Finish();
    return encoded && !frames_.HasFailed() && std::filesystem::exists(file_);
}

}  // namespace Orvessa::Keepwright
