/*
 * Plays one clip into mix buffers at any pitch, reading between its frames. For each frame, AddTo
 * takes a sample, applies the gain and any fade, and moves the position, which Advance keeps
 * inside the clip or uses to end the voice. The gains reached in one buffer are where the next one
 * starts. Calls are not locked here; the mixer does that.
 */
#include "engine/audio/voice.hpp"

#include <algorithm>
#include <cmath>

#include "core/numbers.hpp"

namespace Orvessa {
namespace {

constexpr float kHighestPitch = 8;
constexpr int kRingOutFrames = kMixRate / 100;

/// Holds a setting to its range, so that no value can spoil the mix or leave the clip.
float Bounded(float value, float low, float high) {
    // NaN becomes 0 because one such sample would spoil the sum. As a pitch, 0 holds the voice in
    // place without ending it.
    return std::isnan(value) ? 0.0f : Clamp(value, low, high);
}

}  // namespace

// The clip must not be null. An empty one is over at once, which keeps later code from reading
// samples or dividing by a length of 0.
Voice::Voice(Ref<AudioClip> clip, const VoiceSettings& settings, std::int64_t startFrame)
    : settings(settings),
      clip_(std::move(clip)),
      startFrame_(startFrame),
      over_(clip_->Frames() == 0) {}

void Voice::Seek(double seconds) {
    if (!over_) {
        position_ = 0;
        // Going through Advance treats a target past the end like playback: in a 3-second clip, 7
        // seconds lands at 1 when looping and ends the voice otherwise.
        Advance(std::isfinite(seconds) ? std::max(0.0, seconds) * clip_->SampleRate() : 0);
    }
}

void Voice::RingOut() {
    framesLeft_ = kRingOutFrames;
    // Without gains the voice has not been mixed yet, so there is nothing to fade. A scheduled
    // voice stopped early would otherwise wait for its start.
    over_ = over_ || !gains_;
}

void Voice::AddTo(std::span<float> mix, std::int64_t clockFrame) {
    const std::int64_t frames = std::ssize(mix) / kMixChannels;
    // With the clock at 900, a start at 1000 begins 100 frames into the buffer; a start already
    // past begins at 0.
    const std::int64_t first = std::max(startFrame_, clockFrame) - clockFrame;
    if (first >= frames) {
        return;
    }
    // Clip frames per mixed frame: a clip at half the mix rate with pitch 2 moves by exactly 1.
    const double step =
        double{Bounded(settings.pitch, 0, kHighestPitch)} * clip_->SampleRate() / kMixRate;
    // A change of volume is spread over the buffer; a jump would click.
    const Gains to = WantedGains();
    // So would a start in the midst of a clip, where the sound is not at rest.
    const Gains from = gains_.value_or(position_ > 0 ? Gains{} : to);
    gains_ = to;
    for (std::int64_t frame = first; frame < frames && !over_; ++frame) {
        const float progress = static_cast<float>(frame + 1) / static_cast<float>(frames);
        const float fade = FadeNow();
        for (int channel = 0; channel < kMixChannels; ++channel) {
            const float gain = LerpUnclamped(from[channel], to[channel], progress) * fade;
            mix[frame * kMixChannels + channel] += SampleNow(channel) * gain;
        }
        Advance(step);
    }
}

Voice::Gains Voice::WantedGains() const {
    constexpr float kLoudest = 4;
    const float volume = Bounded(settings.volume, 0, kLoudest);
    const float pan = Bounded(settings.pan, -1, 1);
    // Only the far side is turned down: at volume 1, pan 0.5 gives 0.5 left and 1 right, and the
    // centre gives 1 on both.
    return {volume * std::min(1.0f, 1 - pan), volume * std::min(1.0f, 1 + pan)};
}

float Voice::SampleNow(int channel) const {
    const auto frame = static_cast<std::size_t>(position_);
    const bool isLast = frame + 1 == clip_->Frames();
    // The last frame blends into the first when looping, so the seam does not click; otherwise it
    // blends with itself.
    const std::size_t next = !isLast ? frame + 1 : settings.loop ? 0 : frame;
    const auto between = static_cast<float>(position_ - static_cast<double>(frame));
    return LerpUnclamped(clip_->Sample(frame, channel), clip_->Sample(next, channel), between);
}

float Voice::FadeNow() {
    if (!framesLeft_) {
        return 1;
    }
    // The count drops first, so the fade's last frame is exactly 0 and ends the voice.
    over_ = --*framesLeft_ == 0;
    return static_cast<float>(*framesLeft_) / kRingOutFrames;
}

void Voice::Advance(double frames) {
    const auto length = static_cast<double>(clip_->Frames());
    position_ += frames;
    if (position_ >= length) {
        // A step or seek can pass the end more than once, so the remainder is taken: 25 in a clip
        // of 10 frames becomes 5.
        position_ = std::fmod(position_, length);
        over_ = over_ || !settings.loop;
    }
}

}  // namespace Orvessa
