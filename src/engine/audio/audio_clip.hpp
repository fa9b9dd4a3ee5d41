#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <vector>

#include "engine/assets/resource_kind.hpp"

namespace Orvessa {

/// A sound, decoded whole to 16 bits when it is loaded. It never changes, so the audio thread may
/// read it.
class AudioClip : public Asset {
public:
    static constexpr std::array kExtensions{".ogg", ".wav"};
    static Ref<AudioClip> FromFile(const ResourceFile& file);

    /// A sample of this size would be 1.
    static constexpr float kFullScale = 32768;

    /// `samples` are interleaved. Throws unless there is a channel and a sample rate.
    AudioClip(std::vector<std::int16_t> samples, int channels, int sampleRate);

    int SampleRate() const { return sampleRate_; }
    /// A frame is one sample of each channel.
    std::size_t Frames() const { return frames_; }
    /// In seconds.
    float Length() const { return static_cast<float>(frames_) / static_cast<float>(sampleRate_); }

    /// A mono clip gives its one channel for left (0) and right (1) alike.
    float Sample(std::size_t frame, int channel) const {
        return samples_[frame * channels_ + std::min(channel, channels_ - 1)] / kFullScale;
    }

private:
    std::vector<std::int16_t> samples_;
    int channels_;
    int sampleRate_;
    std::size_t frames_ = 0;
};

}  // namespace Orvessa
