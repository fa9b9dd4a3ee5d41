#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>

#include "engine/audio/audio_clip.hpp"

namespace Orvessa {

/// Everything is mixed to interleaved stereo floats at this rate.
inline constexpr int kMixRate = 48000;
inline constexpr int kMixChannels = 2;

/// How a clip sounds; all of it may change while it plays.
struct VoiceSettings {
    float volume = 1;
    float pitch = 1;  ///< 2 is twice as fast and an octave higher
    float pan = 0;    ///< -1 is left only, 1 right only
    bool loop = false;
};

/// One clip on its way through the mixer.
class Voice {
public:
    /// It is silent until the mixer's clock reaches `startFrame`.
    Voice(Ref<AudioClip> clip, const VoiceSettings& settings, std::int64_t startFrame = 0);

    VoiceSettings settings;

    /// In seconds from the start of the clip.
    double Position() const { return position_ / clip_->SampleRate(); }
    void Seek(double seconds);
    bool IsOver() const { return over_; }
    /// Lets the voice die away from here, quickly but without a click.
    void RingOut();

    /// Adds the voice to `mix`, whose first frame is `clockFrame` on the mixer's clock.
    void AddTo(std::span<float> mix, std::int64_t clockFrame);

private:
    using Gains = std::array<float, kMixChannels>;

    Gains WantedGains() const;
    float SampleNow(int channel) const;
    float FadeNow();
    void Advance(double frames);

    Ref<AudioClip> clip_;
    std::int64_t startFrame_;
    double position_ = 0;            ///< in frames of the clip
    std::optional<Gains> gains_;     ///< where the last buffer ended; none before it sounds
    std::optional<int> framesLeft_;  ///< while it rings out
    bool over_ = false;
};

}  // namespace Orvessa
