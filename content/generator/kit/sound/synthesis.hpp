// What the instruments are built from.
#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

#include "content/generator/kit/sound/wave.hpp"

namespace Orvessa::Keepwright::Content::Sound {

inline constexpr float kTurn = 2 * std::numbers::pi_v<float>;
/// Partials above this are left out, or they would fold back as false tones.
inline constexpr float kHighestHertz = kSampleRate * 0.42f;

/// A wave of `sampleAt(seconds, share of the whole)`, asked in order.
template <typename Sampler>
Wave Synthesise(float seconds, Sampler sampleAt) {
    Wave wave(SamplesIn(seconds));
    for (std::size_t i = 0; i < wave.size(); ++i) {
        wave[i] =
            sampleAt(static_cast<float>(i) / kSampleRate, static_cast<float>(i) / wave.size());
    }
    return wave;
}

/// Rises smoothly from 0 at time 0 to 1 at `length`.
inline float Rise(float time, float length) {
    const float share = std::clamp(time / length, 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

/// Falls from 1 to exactly 0 over a sound, fast at first, as ringing things do.
inline float DieAway(float share) {
    return std::exp(-4.5f * share) * (1 - share);
}

/// Runs from 0 to 1 once a period, at a pitch that may change.
class Phase {
public:
    float Advance(float hertz) {
        value_ += hertz / kSampleRate;
        value_ -= static_cast<int>(value_);
        return value_;
    }

private:
    float value_ = 0;
};

/// Lets a band of pitches through; it stays stable while the band moves.
class BandFilter {
public:
    /// `sharpness` is the band's pitch over its width.
    explicit BandFilter(float sharpness) : damping_(1 / sharpness) {}

    float Pass(float sample, float hertz) {
        const float step = std::min(hertz, kHighestHertz) * kTurn / (2 * kSampleRate);
        const float band = (band_ + step * (sample - low_)) / (1 + step * (step + damping_));
        band_ = 2 * band - band_;
        low_ += 2 * step * band;
        return band * damping_;
    }

private:
    float damping_;
    float band_ = 0;
    float low_ = 0;
};

/// Scaled to a peak of 1, so that recipes can weigh any instrument against any other.
inline Wave AtFullScale(Wave wave) {
    Amplify(wave, 1 / std::max(Peak(wave), 1e-9f));
    return wave;
}

}  // namespace Orvessa::Keepwright::Content::Sound
