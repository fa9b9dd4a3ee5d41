// Loudness as the ear weighs it, in LUFS, by EBU R128: 10 less sound half as loud, and a meter such
// as ffmpeg's `ebur128=dualmono=1` shows the same. A single channel comes out of both loudspeakers.
#pragma once

#include "content/generator/kit/sound/wave.hpp"

namespace Orvessa::Keepwright::Content::Sound {

/// Of one or two channels, over their whole length.
float MeanLoudness(std::span<const Wave> channels);
/// Of the loudest 0.4 seconds, which is how loud a short sound seems.
float LoudestMoment(const Wave& wave);

/// The factor that makes a wave so many decibels louder.
float GainOf(float decibels);

/// Turns a short sound up or down to `loudness`. Where a peak would rise above `highestPeak` it is
/// rounded off, within reason: a very short sound may stay fainter than asked for.
void BringTo(Wave& wave, float loudness, float highestPeak);

}  // namespace Orvessa::Keepwright::Content::Sound
