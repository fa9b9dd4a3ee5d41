/*
 * Measures how loud a wave sounds and brings short sounds to a wanted loudness. Each measurement
 * filters a copy with HeadShelf and LowCut, sums the squares and has Lufs turn their mean into
 * decibels. BringTo closes the loop: it measures, corrects the gain, rounds off the peaks and
 * measures again.
 */
#include "content/generator/kit/sound/loudness.hpp"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Orvessa::Keepwright::Content::Sound {
namespace {

constexpr float kMomentSeconds = 0.4f;
constexpr double kSilence = 1e-10;

/// A second-order filter.
struct Biquad {
    double b0, b1, b2, a1, a2;

    // Works in place and starts from rest on each call, so one wave's tail can't leak into the
    // next.
    void Pass(Wave& wave) const {
        double first = 0;
        double second = 0;
        for (float& sample : wave) {
            const double in = sample;
            const double out = b0 * in + first;
            first = b1 * in - a1 * out + second;
            second = b2 * in - a2 * out;
            sample = static_cast<float>(out);
        }
    }
};

/// The head lifts what is above 1.5 kHz.
Biquad HeadShelf() {
    const double k = std::tan(std::numbers::pi * 1681.974450955533 / kSampleRate);
    const double q = 0.7071752369554196;
    const double high = std::pow(10, 3.999843853973347 / 20);
    const double band = std::pow(high, 0.4996667741545416);
    const double scale = 1 + k / q + k * k;
    // Low pitches pass unchanged, while the highest gain about 4 dB.
    return {.b0 = (high + band * k / q + k * k) / scale,
            .b1 = 2 * (k * k - high) / scale,
            .b2 = (high - band * k / q + k * k) / scale,
            .a1 = 2 * (k * k - 1) / scale,
            .a2 = (1 - k / q + k * k) / scale};
}

/// The ear is all but deaf below 40 Hz.
Biquad LowCut() {
    const double k = std::tan(std::numbers::pi * 38.13547087602444 / kSampleRate);
    const double q = 0.5003270373238773;
    const double scale = 1 + k / q + k * k;
    return {.b0 = 1,
            .b1 = -2,
            .b2 = 1,
            .a1 = 2 * (k * k - 1) / scale,
            .a2 = (1 - k / q + k * k) / scale};
}

Wave AsHeard(Wave wave) {
    HeadShelf().Pass(wave);
    LowCut().Pass(wave);
    return wave;
}

double Energy(const Wave& wave) {
    double energy = 0;
    for (const float sample : wave) {
        energy += double{sample} * sample;
    }
    return energy;
}

// The floor keeps silence from reaching the logarithm as 0; it comes out near -100.7.
float Lufs(double meanSquareOfBoth) {
    return static_cast<float>(-0.691 + 10 * std::log10(std::max(meanSquareOfBoth, kSilence)));
}

/// Bends the tops of the wave, so that none passes `highest`.
void RoundOff(Wave& wave, float highest) {
    // Samples up to 0.7 of `highest` stay as they are. With a limit of 1, a sample of 1 becomes
    // about 0.93.
    const float straight = 0.7f * highest;
    const float room = highest - straight;
    for (float& sample : wave) {
        const float above = std::abs(sample) - straight;
        if (above > 0) {
            sample = std::copysign(straight + room * std::tanh(above / room), sample);
        }
    }
}

}  // namespace

float MeanLoudness(std::span<const Wave> channels) {
    // With a single channel, front and back are the same wave, which is thus counted twice, as
    // from two loudspeakers. There must be at least one channel.
    const double energy = Energy(AsHeard(channels.front())) + Energy(AsHeard(channels.back()));
    return Lufs(energy / static_cast<double>(channels.front().size()));
}

float LoudestMoment(const Wave& wave) {
    const Wave heard = AsHeard(wave);
    const std::size_t window = SamplesIn(kMomentSeconds);
    double energy = 0;
    double most = 0;
    for (std::size_t i = 0; i < heard.size(); ++i) {
        energy += double{heard[i]} * heard[i];
        // Drops the sample that leaves the window, so the sum slides along without being added up
        // afresh.
        energy -= i >= window ? double{heard[i - window]} * heard[i - window] : 0;
        most = std::max(most, energy);
    }
    // Divides by the full window even for shorter waves: a steady 0.1 seconds reads 6 dB below the
    // same tone held for 0.4.
    return Lufs(2 * most / static_cast<double>(window));
}

float GainOf(float decibels) {
    return std::pow(10.0f, decibels / 20);
}

void BringTo(Wave& wave, float loudness, float highestPeak) {
    constexpr int kRounds = 5;  // rounding off takes some of the loudness back
    constexpr float kMostOvershoot = 2;
    const Wave original = wave;
    const float mostGain = kMostOvershoot * highestPeak / Peak(wave);
    float gain = 1;
    for (int round = 0; round < kRounds; ++round) {
        // Corrects the last gain by what is still lacking, up to a peak of twice `highestPeak`
        // before rounding.
        gain = std::min(gain * GainOf(loudness - LoudestMoment(wave)), mostGain);
        // Starts from the original each round, or the rounding would pile up.
        wave = original;
        Amplify(wave, gain);
        RoundOff(wave, highestPeak);
    }
}

}  // namespace Orvessa::Keepwright::Content::Sound
