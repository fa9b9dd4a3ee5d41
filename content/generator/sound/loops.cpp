#include "content/generator/sound/loops.hpp"

#include "content/generator/sound/gestures.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

constexpr float kPeak = 0.7f;

/// A gesture that begins again and again. Its moments and pitches are uneven, so that no pulse is
/// heard.
struct Voice {
    Recipe gesture;
    float leastGap = 0.12f;  ///< seconds
    float mostGap = 0.34f;
};

struct Loop {
    const char* path;
    std::vector<Voice> voices;
    float seconds = 6;
};

void Speak(const Voice& voice, float seconds, Random& random, Recipe& whole) {
    for (float start = 0; start < seconds; start += random.Range(voice.leastGap, voice.mostGap)) {
        const Recipe once = voice.gesture.Pitched(random.Range(0.75f, 1.3f));
        whole = whole + once.Gain(random.Range(0.6f, 1.0f)).After(start);
    }
}

void WriteLoop(Output& output, const Loop& loop) {
    Random random(std::string_view(loop.path).size());
    Recipe whole;
    for (const Voice& voice : loop.voices) {
        Speak(voice, loop.seconds, random, whole);
    }
    Wave wave = whole.Render(random);
    RemoveRumble(wave);
    wave = Looped(wave, SamplesIn(loop.seconds));
    Amplify(wave, kPeak / Peak(wave));
    output.Write(std::string(loop.path) + ".wav", EncodeWav({&wave, 1}));
}

Voice Breeze(float loudness) {
    return {Play(Whoosh, {520, 2.6f, 1.3f}).Gain(loudness), 0.5f, 1.1f};
}

Voice Crickets(float loudness) {
    return {Play(Whistle, {3900, 0.05f}).Repeated(5, 0.07f).Gain(loudness), 0.5f, 1.3f};
}

Voice Songbird() {
    return {(Play(Whistle, {2500, 0.1f, 1.35f}) + Play(Whistle, {3300, 0.13f, 0.7f}).After(0.13f))
                .Repeated(2, 0.3f)
                .Gain(0.16f),
            1.2f, 3.4f};
}

std::vector<Loop> Loops() {
    const Voice downpour{Play(Whoosh, {4200, 1.3f}) + Play(Crackle, {3400, 0.9f}).Gain(0.25f),
                         0.07f, 0.15f};
    const Voice drips{Play(Bubbles, {950, 0.4f}).Gain(0.2f), 0.3f, 0.9f};
    const Voice frogs{Play(Throat, {210, 0.12f, 0.8f}).Repeated(2, 0.2f).Gain(0.12f), 1.4f, 3.6f};
    const Voice owl{Tune(Flute, "E4 -:.5 E4:1.5", {.beatSeconds = 0.3f}).Gain(0.12f), 5, 7};
    const Voice village{WoodHit(0.8f).Repeated(2, 0.35f).Gain(0.05f), 2.5f, 5};
    return {
        {"ZARN_SFX3/fire_burn_loop_01",
         {{Play(Whoosh, {380, 1.3f}) + Play(Crackle, {2600, 0.9f}).Gain(0.6f)}}},
        {"ZARN_SFX3/amb_fire_bed_01",
         {{Play(Whoosh, {170, 1.8f}) + Play(Crackle, {1100, 1.2f}).Gain(0.15f)}}},

        // The weather.
        {"ZARN_SFX2/rain_loop_01", {downpour}},
        {"ZARN_SFX2/wind_loop_01", {{Play(Whoosh, {430, 3.2f, 1.5f}), 0.4f, 0.9f}}, 12},
        {"ZARN_SFX2/amb_rain_roof_01", {{downpour.gesture.Pitched(0.4f), 0.07f, 0.15f}, drips}},
        {"ZARN_SFX2/amb_village_day_01", {Breeze(0.1f), Songbird(), village}, 14},
        {"ZARN_SFX2/amb_village_evening_01", {Breeze(0.1f), Crickets(0.07f), frogs}, 14},
        {"ZARN_SFX2/amb_night_01", {Breeze(0.08f), Crickets(0.1f), owl}, 14},
    };
}

}  // namespace

void WriteLoops(Output& output) {
    const std::vector<Loop> loops = Loops();
    ForEachInParallel(loops.size(), [&](std::size_t index) { WriteLoop(output, loops[index]); });
}

}  // namespace Orvessa::Keepwright::Content::Sound
