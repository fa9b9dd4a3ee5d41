// Sound as samples, and what is done to it between the instruments and the file.
#pragma once

#include <span>
#include <vector>

#include "core/bytes.hpp"

namespace Orvessa::Keepwright::Content::Sound {

inline constexpr int kSampleRate = 32000;

/// One channel, at `kSampleRate`; full scale is 1.
using Wave = std::vector<float>;

std::size_t SamplesIn(float seconds);

/// Adds `source` to `mix` from sample `start` on; the mix grows as needed.
void AddTo(Wave& mix, const Wave& source, std::size_t start = 0, float gain = 1);
void Amplify(Wave& wave, float gain);

float Peak(const Wave& wave);

/// Takes out the offset and the rumble below hearing, which only use up headroom.
void RemoveRumble(Wave& wave);
/// Makes what lies well above `hertz` louder by `factor`.
void Brighten(Wave& wave, float hertz, float factor);
/// Drops an inaudible tail, and fades both ends so that neither clicks.
void Trim(Wave& wave);
/// Exactly `length` samples, with what rang on past the end added to the start: a seamless loop.
Wave Looped(const Wave& wave, std::size_t length);

struct Room {
    float seconds = 1;   ///< until the echo has fallen by 60 dB
    float level = 0.2f;  ///< of the echo beside the sound itself
    float size = 1;      ///< rooms of slightly different size give a left and a right channel
};

/// The sound with its echo; longer by the room's time.
Wave InRoom(const Wave& wave, Room room);

/// A 16-bit WAV file of one or two channels of equal length.
Bytes EncodeWav(std::span<const Wave> channels);

}  // namespace Orvessa::Keepwright::Content::Sound
