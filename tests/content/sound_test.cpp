/*
 * Tests the sound kit from notation to finished clips. Tunes, instruments and loudness are checked
 * on waves made in memory, with expected values that follow from pitch and decibel arithmetic. The
 * sound sets and music are read through the engine by BuiltClips, so they need the built content
 * folder, and both use the same test for a clean loop.
 */
#include <complex>
#include <map>
#include <numbers>

#include <gtest/gtest.h>

#include "content/generator/kit/sound/loudness.hpp"
#include "content/generator/kit/sound/recipe.hpp"
#include "engine/assets/resources.hpp"
#include "engine/audio/audio_clip.hpp"
#include "tests/support/core/folders.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

/// The first channel of every clip in a folder, as the engine decodes it.
std::map<std::string, Wave> BuiltClips(const std::string& folder) {
    Resources::SetFolder(Testing::ContentFolder());
    std::map<std::string, Wave> waves;
    for (const auto& file : std::filesystem::directory_iterator(Resources::Folder() / folder)) {
        const std::string name = file.path().stem();
        // What doesn't load as a clip is left out of the map, so callers check for a known name or
        // a count.
        if (const auto clip = Resources::Load<AudioClip>(folder + "/" + name)) {
            for (std::size_t frame = 0; frame < clip->Frames(); ++frame) {
                waves[name].push_back(clip->Sample(frame, 0));
            }
        }
    }
    return waves;
}

/// How strongly a wave holds one pitch.
double StrengthAt(const Wave& wave, double hertz) {
    std::complex<double> sum;
    for (std::size_t i = 0; i < wave.size(); ++i) {
        // Sums the wave against a turning unit vector, as one term of a Fourier transform. The
        // result grows with the wave's length, so only strengths from the same wave can be
        // compared.
        sum += double{wave[i]} * std::polar(1.0, 2 * std::numbers::pi * hertz * i / kSampleRate);
    }
    return std::abs(sum);
}

TEST(Tune, ReadsPitchesLengthsAndRests) {
    // A length carries over to the next note, even from a rest. C#5 starts after 1.5 + 0.5 = 2
    // beats, at 4 seconds, and lasts half a beat, 1 second. The comma makes it softer, and the
    // four beats fill the bar.
    const Recipe tune = Tune(Flute, "A4:1.5 -:.5 ,C#5 A3:1.5 |", {.beatSeconds = 2});
    ASSERT_EQ(tune.events.size(), 3u);
    EXPECT_NEAR(tune.events[1].note.hertz, 554.37f, 0.01f);
    EXPECT_EQ(tune.events[1].start, 4);
    EXPECT_EQ(tune.events[1].note.seconds, 1);
    EXPECT_LT(tune.events[1].gain, tune.events[2].gain);
    EXPECT_EQ(tune.events[2].note.hertz, 220);
    // Refused in turn: an unknown letter, a missing octave, a length that is no number, a bar of
    // three beats and a comma without a note.
    for (const char* notes : {"H4", "A", "A4:x", "A4:3 |", ","}) {
        EXPECT_THROW(Tune(Flute, notes, {}), std::invalid_argument) << notes;
    }
}

TEST(Instruments, PlayInTune) {
    constexpr double kThirdOfASemitone = 1.02;
    int index = 0;
    for (const Instrument instrument : {Zither, Lute, Bell, Flute, Monochord, Horn, Drone}) {
        // The fixed seed makes each run produce the same wave.
        Random random(1);
        const Wave wave = instrument({.hertz = 440, .seconds = 1.5f}, random);
        // The neighbours lie at about 431 and 449 hertz, so an instrument slightly off pitch would
        // be stronger there than at 440.
        const double beside = std::max(StrengthAt(wave, 440 * kThirdOfASemitone),
                                       StrengthAt(wave, 440 / kThirdOfASemitone));
        EXPECT_GT(StrengthAt(wave, 440), beside) << "instrument " << index;
        ++index;
    }
}

TEST(Loudness, IsThatOfAMeterAndIsReachedWithoutClipping) {
    Wave tone(SamplesIn(2));
    for (std::size_t i = 0; i < tone.size(); ++i) {
        tone[i] = 0.1f * std::sin(2 * std::numbers::pi_v<float> * 997 * i / kSampleRate);
    }
    EXPECT_NEAR(MeanLoudness({&tone, 1}), -20, 0.1);
    EXPECT_NEAR(LoudestMoment(tone), -20, 0.1);
    // A tenth of a second fills a quarter of the meter's 0.4 second window, and a quarter of the
    // energy is 6 decibels less.
    Wave blip(tone.begin(), tone.begin() + SamplesIn(0.1f));
    EXPECT_NEAR(LoudestMoment(blip), -26, 0.1);

    // Going from -26 to -12 multiplies by about 5 and lifts the peak to 0.5, under the limit.
    // Reaching 0 would need a peak near 2, so there the limit of 0.9 must win.
    BringTo(blip, -12, 0.9f);
    EXPECT_NEAR(LoudestMoment(blip), -12, 0.3);
    BringTo(blip, 0, 0.9f);
    EXPECT_LE(Peak(blip), 0.9f);
}

/// The step back to its start is no steeper than those before it.
bool LoopsWithoutAClick(const Wave& wave) {
    // Takes the steepest step of the last hundredth of a second as the measure, so the wave must
    // be longer than that. The small constant lets an ending in silence pass.
    float steepest = 0;
    for (std::size_t i = wave.size() - SamplesIn(0.01f); i < wave.size(); ++i) {
        steepest = std::max(steepest, std::abs(wave[i] - wave[i - 1]));
    }
    return std::abs(wave.front() - wave.back()) <= steepest * 1.5f + 1e-4f;
}

TEST(SoundSets, AreAudibleShortAndStartAndEndAtRest) {
    const auto clips = BuiltClips("ZARN_SFX2");
    // Guards against an empty folder, on which the loop below would check nothing.
    ASSERT_TRUE(clips.contains("ui_tap_01"));
    for (const auto& [name, wave] : clips) {
        EXPECT_GT(LoudestMoment(wave), -32) << name;
        EXPECT_LT(Peak(wave), 0.97f) << name;
        // Loops are held to a smooth return to their start; other sounds must begin and end at
        // exactly 0.
        if (name.starts_with("amb_") || name.find("_loop_") != std::string::npos) {
            EXPECT_TRUE(LoopsWithoutAClick(wave)) << name;
            EXPECT_LT(wave.size(), SamplesIn(20)) << name << " would pass for music";
            continue;
        }
        EXPECT_LT(wave.size(), SamplesIn(3)) << name;
        EXPECT_EQ(wave.front(), 0) << name;
        EXPECT_EQ(wave.back(), 0) << name;
    }
}

TEST(Music, LoopsWithoutAClickAndItsStemsStayInStep) {
    const auto clips = BuiltClips("ZARN_MUSIC");
    ASSERT_EQ(clips.size(), 2u + 3 * 5);
    for (const auto& [name, wave] : clips) {
        EXPECT_GT(Peak(wave), 0.01f) << name;
        EXPECT_LT(Peak(wave), 0.97f) << name;
        EXPECT_TRUE(LoopsWithoutAClick(wave)) << name;
        if (name.starts_with("MUS_")) {
            // The first six characters name the piece, so "MUS_A_LEAD" is compared with
            // "MUS_A_BASE". Lengths must match to the sample, or the stems would drift further
            // apart with each repeat.
            EXPECT_EQ(wave.size(), clips.at(name.substr(0, 6) + "BASE").size()) << name;
        }
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Content::Sound
