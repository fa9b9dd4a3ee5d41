/*
 * Holds the arithmetic on whole waves: mixing, scaling, filtering, trimming, looping, echo and
 * encoding. Most functions change the wave in place and walk it once from the start, with filters
 * carrying their state from sample to sample. `InRoom` combines several of them: parallel
 * repeating echoes, then blurring, then the dry sound on top. `EncodeWav` interleaves finished
 * channels and lets libsndfile write them into memory.
 */
#include "content/generator/kit/sound/wave.hpp"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <stdexcept>

#include <sndfile.h>

namespace Orvessa::Keepwright::Content::Sound {
namespace {

constexpr float kRumbleHertz = 30;
constexpr float kInaudibleShare = 0.004f;  ///< of the peak
constexpr float kFadeInSeconds = 0.001f;
constexpr float kFadeOutSeconds = 0.03f;

/// Delays in seconds, with no common measure, so that the echoes never pile up on one pitch.
constexpr float kEchoDelays[] = {0.0297f, 0.0371f, 0.0411f, 0.0437f, 0.0533f, 0.0613f};
// Each is well below the shortest echo delay, so the blur fills the gaps between echoes.
constexpr float kSmearDelays[] = {0.0126f, 0.0077f, 0.0051f};
// The share of the previous dulled sample kept in the next one; at 0 the echoes would not lose
// their highs.
constexpr float kEchoDullness = 0.35f;
/// Keeps dying echoes out of the denormal range, where arithmetic crawls.
constexpr float kFloor = 1e-12f;

/// Adds an echo that repeats every `delay` seconds, a little duller each time.
void AddEchoes(Wave& echoes, const Wave& wave, float delay, float decaySeconds) {
    // Chosen so that the passes made in `decaySeconds` multiply to 0.001, which is -60 dB. With a
    // delay of 0.03 and a decay of 1 each pass keeps about 0.81, and some 33 passes reach 0.001.
    const float feedback = std::pow(0.001f, delay / decaySeconds);
    // A ring buffer whose slot holds what was written one delay ago, until it is overwritten. The
    // delay must come to at least one sample.
    Wave line(SamplesIn(delay));
    float dulled = 0;
    for (std::size_t i = 0, slot = 0; i < echoes.size(); ++i) {
        echoes[i] += line[slot];
        dulled = std::lerp(line[slot], dulled, kEchoDullness);
        // `echoes` is longer than `wave`; past the end of the wave only the feedback goes on,
        // which makes the tail.
        line[slot] = (i < wave.size() ? wave[i] : 0) + dulled * feedback + kFloor;
        slot = slot + 1 < line.size() ? slot + 1 : 0;
    }
}

/// An all-pass filter, which blurs single echoes into a wash.
void Smear(Wave& wave, float delay) {
    Wave line(SamplesIn(delay));
    for (std::size_t i = 0, slot = 0; i < wave.size(); ++i) {
        const float fed = wave[i] + line[slot] / 2;
        // Must read the slot before it is overwritten. A single 1 comes out as -0.5, then 0.75,
        // 0.375 and so on, one delay apart; the squares add up to 1, so the loudness is kept.
        wave[i] = line[slot] - fed / 2;
        line[slot] = fed;
        slot = slot + 1 < line.size() ? slot + 1 : 0;
    }
}

/// A file in memory, with the operations that libsndfile writes through.
struct MemoryFile {
    Bytes bytes;
    sf_count_t position = 0;

    static MemoryFile& From(void* self) { return *static_cast<MemoryFile*>(self); }
    static sf_count_t Length(void* self) { return std::ssize(From(self).bytes); }
    static sf_count_t Tell(void* self) { return From(self).position; }

    // Any `whence` other than the current position or the end counts from the start.
    static sf_count_t Seek(sf_count_t offset, int whence, void* self) {
        const sf_count_t origin = whence == SEEK_CUR   ? Tell(self)
                                  : whence == SEEK_END ? Length(self)
                                                       : 0;
        return From(self).position = origin + offset;
    }

    static sf_count_t Write(const void* data, sf_count_t count, void* self) {
        MemoryFile& file = From(self);
        // Grows the file only when the write passes its end, so that rewriting the header keeps
        // the samples behind it.
        file.bytes.resize(std::max(Length(self), file.position + count));
        std::copy_n(static_cast<const std::uint8_t*>(data), count,
                    file.bytes.begin() + file.position);
        file.position += count;
        return count;
    }
};

Wave Interleaved(std::span<const Wave> channels) {
    Wave samples;
    samples.reserve(channels.size() * channels.front().size());
    for (std::size_t frame = 0; frame < channels.front().size(); ++frame) {
        for (const Wave& channel : channels) {
            samples.push_back(std::clamp(channel[frame], -1.0f, 1.0f));
        }
    }
    return samples;
}

}  // namespace

// Rounds to the nearest sample: 0.0297 seconds is 950.4, so 950. The time must not be negative, as
// the result is unsigned.
std::size_t SamplesIn(float seconds) {
    return static_cast<std::size_t>(std::lround(seconds * kSampleRate));
}

void AddTo(Wave& mix, const Wave& source, std::size_t start, float gain) {
    // Resizing comes before the iterators are taken, since it may move the samples; the new ones
    // are silent.
    mix.resize(std::max(mix.size(), start + source.size()));
    std::transform(source.begin(), source.end(), mix.begin() + start, mix.begin() + start,
                   [gain](float added, float mixed) { return mixed + added * gain; });
}

void Amplify(Wave& wave, float gain) {
    for (float& sample : wave) {
        sample *= gain;
    }
}

float Peak(const Wave& wave) {
    float peak = 0;
    for (const float sample : wave) {
        peak = std::max(peak, std::abs(sample));
    }
    return peak;
}

void RemoveRumble(Wave& wave) {
    constexpr float kRate = 2 * std::numbers::pi_v<float> * kRumbleHertz / kSampleRate;
    float rumble = 0;
    for (float& sample : wave) {
        // `rumble` follows the slow part of the wave, closing about 0.6% of the gap at each
        // sample, and what is left after taking it away is the audible part.
        rumble += (sample - rumble) * kRate + kFloor;
        sample -= rumble;
    }
}

void Brighten(Wave& wave, float hertz, float factor) {
    // The exponential keeps the rate below 1 however high `hertz` is; the plain product would pass
    // 1 above about 5093 Hz.
    const float rate = 1 - std::exp(-2 * std::numbers::pi_v<float> * hertz / kSampleRate);
    float below = 0;
    for (float& sample : wave) {
        below += (sample - below) * rate + kFloor;
        // Only the part above the slow average is scaled: a factor of 1 changes nothing, 2 doubles
        // it, and less than 1 dulls the sound.
        sample += (sample - below) * (factor - 1);
    }
}

void Trim(Wave& wave) {
    const float inaudible = Peak(wave) * kInaudibleShare;
    // With `<=`, a silent wave, whose peak is 0, is emptied completely, and the fade below then
    // has nothing to do.
    while (!wave.empty() && std::abs(wave.back()) <= inaudible) {
        wave.pop_back();
    }
    // Kept as floats so that the divisions below give fractions: sample 16 of 32 gets a gain of
    // 0.5.
    const float fadeIn = SamplesIn(kFadeInSeconds);
    const float fadeOut = SamplesIn(kFadeOutSeconds);
    for (std::size_t i = 0; i < wave.size(); ++i) {
        wave[i] *= std::min({1.0f, i / fadeIn, (wave.size() - 1 - i) / fadeOut});
    }
}

Wave Looped(const Wave& wave, std::size_t length) {
    Wave loop(length);
    for (std::size_t i = 0; i < wave.size(); ++i) {
        // Folds as often as needed: with a length of 4, samples 0, 4 and 8 all land on 0. A
        // shorter wave leaves silence at the end.
        loop[i % length] += wave[i];
    }
    return loop;
}

Wave InRoom(const Wave& wave, Room room) {
    Wave echoes(wave.size() + SamplesIn(room.seconds));
    for (const float delay : kEchoDelays) {
        AddEchoes(echoes, wave, delay * room.size, room.seconds);
    }
    for (const float delay : kSmearDelays) {
        Smear(echoes, delay * room.size);
    }
    // Divides by the number of echoes added together, so that `level` does not depend on how many
    // there are.
    Amplify(echoes, room.level / std::size(kEchoDelays));
    // The dry sound goes in last, or it would be blurred and turned down with the echoes.
    AddTo(echoes, wave);
    return echoes;
}

Bytes EncodeWav(std::span<const Wave> channels) {
    const Wave samples = Interleaved(channels);
    MemoryFile file;
    SF_VIRTUAL_IO operations{.get_filelen = MemoryFile::Length,
                             .seek = MemoryFile::Seek,
                             .write = MemoryFile::Write,
                             .tell = MemoryFile::Tell};
    SF_INFO format{.samplerate = kSampleRate,
                   .channels = static_cast<int>(channels.size()),
                   .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
    SNDFILE* writer = sf_open_virtual(&operations, SFM_WRITE, &format, &file);
    if (writer == nullptr) {
        throw std::runtime_error("cannot encode a sound");
    }
    sf_write_float(writer, samples.data(), std::ssize(samples));
    sf_close(writer);
    return std::move(file.bytes);
}

}  // namespace Orvessa::Keepwright::Content::Sound
