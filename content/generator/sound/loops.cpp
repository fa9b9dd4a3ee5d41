/*
 * Makes the seamless loops of fire, weather and village air and writes each as a wave file with
 * one channel. A table gives each loop its path, voices, loudness and length. Copies of a voice's
 * recipes are scattered round the loop, varied in pitch and gain, and gathered into one recipe,
 * which is then rendered, wrapped to the exact length, levelled and written. Loops share no state
 * but the output, so they are made in parallel.
 */
#include <cmath>

#include "content/generator/kit/sound/loudness.hpp"
#include "content/generator/sound/gestures.hpp"
#include "content/generator/sound/tables.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

constexpr float kLoopLoudness = -29;  ///< LUFS, over the whole loop
constexpr float kFireLoudness = -20;  ///< the game plays a fire at a tenth
constexpr float kLongest = 19;        ///< seconds; the game takes a loop of 20 for music
constexpr float kHighestPeak = 0.95f;

/// Something that is heard again and again, each time in another way and at another pitch.
struct Voice {
    // At least one is needed, as `Speak` takes a remainder by their number. With just one, the
    // remainder is 0 each time.
    std::vector<Recipe> ways;
    // An average, since `Speak` rounds to whole calls: a dove every 9 seconds in a loop of 19
    // calls twice, 9.5 seconds apart. An interval of more than twice the loop rounds to no calls,
    // and the voice stays silent.
    float everySeconds = 0.25f;
    float pitchSpread = 0.25f;
};

struct Loop {
    const char* path;
    std::vector<Voice> voices;
    float loudness = kLoopLoudness;
    float seconds = 6;
};

/// The moments are uneven, so that no pulse is heard. But they go evenly round the loop: there is
/// no place in it where all voices begin.
void Speak(const Voice& voice, float seconds, Random& random, Recipe& whole) {
    // In steps between calls. Being below a half, it keeps calls in order: neighbours are 0.3 to
    // 1.7 steps apart.
    constexpr float kUnevenness = 0.35f;
    const int times = static_cast<int>(std::lround(seconds / voice.everySeconds));
    const int ways = static_cast<int>(voice.ways.size());
    // Starting from at least `kUnevenness` keeps the first call from falling before 0 when it is
    // shifted early.
    const float first = kUnevenness + random.Value();
    int way = 0;
    for (int time = 0; time < times; ++time) {
        way = (way + random.Range(1, ways)) % ways;
        const float moment = time + first + random.Range(-kUnevenness, kUnevenness);
        const float pitch = random.Range(1 - voice.pitchSpread, 1 + voice.pitchSpread);
        const float gain = random.Range(0.6f, 1.0f);
        // `moment` counts in steps and may pass the end, where `Looped` brings it round: step 2.3
        // of 2 in a loop of 19 seconds is 21.85 seconds, heard at 2.85.
        whole = whole + voice.ways[way].Pitched(pitch).Gain(gain).After(moment / times * seconds);
    }
}

void WriteLoop(Output& output, const Loop& loop) {
    // The seed is the length of the path, so a loop comes out the same on each run. The voices
    // draw from this one stream in turn, so a change to an early voice also alters the later ones.
    Random random(std::string_view(loop.path).size());
    Recipe whole;
    for (const Voice& voice : loop.voices) {
        Speak(voice, loop.seconds, random, whole);
    }
    Wave wave = Looped(whole.Render(random), SamplesIn(loop.seconds));
    // The smaller gain wins. If the loudness asks for 2 but the peak is 0.6, the limit is 0.95 /
    // 0.6 = 1.58, and the loop ends up quieter than its target.
    Amplify(wave,
            std::min(GainOf(loop.loudness - MeanLoudness({&wave, 1})), kHighestPeak / Peak(wave)));
    output.Write(std::string(loop.path) + ".wav", EncodeWav({&wave, 1}));
}

Recipe Chirps(std::initializer_list<Note> notes, float gap) {
    Recipe phrase;
    float start = 0;
    for (const Note& note : notes) {
        phrase = phrase + Play(Chirp, note).After(start);
        start += note.seconds + gap;
    }
    return phrase;
}

/// Air in the trees.
Voice Breeze() {
    // Gusts of over 3 seconds start about every half second, so six or so overlap and the air
    // never stops.
    return {.ways = {Play(Whoosh, {480, 3.4f, 1.3f}) + Play(Whoosh, {1100, 3.1f}).Gain(0.5f),
                     Play(Whoosh, {420, 3, 1.2f}) + Play(Whoosh, {2800, 3.2f, 0.8f}).Gain(0.5f)},
            .everySeconds = 0.5f};
}

/// A magpie-robin on a roof: it seldom repeats itself.
Voice Robin(float gain) {
    const std::vector<Recipe> phrases = {
        Chirps({{2300, 0.12f, 1.2f}, {3000, 0.09f, 0.8f}, {2600, 0.2f, 1.1f}}, 0.05f),
        Chirps({{3300, 0.07f, 0.8f}, {2500, 0.16f}, {2900, 0.07f, 1.2f}, {2100, 0.22f, 0.9f}},
               0.04f),
        Chirps({{2000, 0.25f, 1.15f}, {2700, 0.18f, 0.85f}}, 0.09f),
        Chirps({{2800, 0.06f}, {2800, 0.06f}, {2800, 0.06f}, {3500, 0.13f, 0.7f}}, 0.04f),
        Chirps({{2400, 0.1f, 1.4f}, {2200, 0.1f, 1.4f}, {2900, 0.24f, 0.75f}, {2500, 0.08f}},
               0.06f),
    };
    Voice robin{.everySeconds = 4.6f, .pitchSpread = 0.05f};
    for (const Recipe& phrase : phrases) {
        robin.ways.push_back(phrase.Gain(gain));
    }
    return robin;
}

/// A spotted dove, further off.
Voice Dove(float gain) {
    return {.ways = {Chirps({{560, 0.16f, 1.08f}, {570, 0.16f, 1.05f}, {600, 0.42f, 0.92f}}, 0.12f)
                         .Gain(gain)},
            .everySeconds = 9,
            .pitchSpread = 0.03f};
}

Voice Crickets(float gain) {
    const Recipe song = Play(Chirp, {4300, 0.035f});
    return {.ways = {song.Repeated(5, 0.055f).Gain(gain), song.Repeated(9, 0.05f).Gain(gain)},
            .everySeconds = 0.8f,
            .pitchSpread = 0.08f};
}

std::vector<Loop> Loops() {
    // Most of a downpour is a dark rush; the single drops are only its edge.
    const Recipe rush = Play(Whoosh, {700, 1.5f}).Gain(0.6f) + Play(Whoosh, {1600, 1.3f}) +
                        Play(Whoosh, {3800, 1.2f}).Gain(0.8f);
    // Some 13 of these rushes sound at once, 1.5 seconds each at 0.11 seconds apart, which melts
    // them into one steady noise.
    const Voice downpour{.ways = {rush + Play(Crackle, {4500, 0.9f}).Gain(0.5f)},
                         .everySeconds = 0.11f};
    const Voice thatch{.ways = {Play(Crackle, {620, 0.9f}) + Play(Whoosh, {380, 1.3f}).Gain(0.4f)},
                       .everySeconds = 0.11f};
    const Voice drips{.ways = {Play(Bubbles, {950, 0.4f}).Gain(0.5f)}, .everySeconds = 0.6f};
    const Voice wind{.ways = {Play(Whoosh, {430, 3.2f, 1.5f})}, .everySeconds = 0.65f};
    const Voice frogs{.ways = {Play(Throat, {210, 0.12f, 0.8f}).Repeated(2, 0.2f).Gain(0.3f),
                               Play(Throat, {180, 0.14f, 0.8f}).Repeated(3, 0.22f).Gain(0.25f)},
                      .everySeconds = 2.5f};
    const Voice owl{.ways = {Tune(Flute, "E4 -:.5 E4:1.5", {.beatSeconds = 0.3f}).Gain(0.3f)},
                    .everySeconds = 10,
                    .pitchSpread = 0.02f};
    const Voice village{.ways = {WoodHit(0.8f).Repeated(2, 0.35f).Gain(0.12f),
                                 WoodHit(1.2f).Repeated(3, 0.42f).Gain(0.1f)},
                        .everySeconds = 7};
    const Voice flames{
        .ways = {Play(Whoosh, {380, 1.3f}) + Play(Crackle, {2600, 0.9f}).Gain(0.6f)}};
    const Voice embers{
        .ways = {Play(Whoosh, {170, 1.8f}) + Play(Crackle, {1100, 1.2f}).Gain(0.15f)}};
    return {
        {"ZARN_SFX3/fire_burn_loop_01", {flames}, kFireLoudness},
        {"ZARN_SFX3/amb_fire_bed_01", {embers}, kFireLoudness},

        // The weather.
        {"ZARN_SFX2/rain_loop_01", {downpour}, kLoopLoudness, 9},
        {"ZARN_SFX2/wind_loop_01", {wind}, kLoopLoudness, 12},
        {"ZARN_SFX2/amb_rain_roof_01", {thatch, drips}, kLoopLoudness, 9},
        {"ZARN_SFX2/amb_village_day_01",
         {Breeze(), Robin(0.9f), Dove(0.6f), village},
         kLoopLoudness + 2,
         kLongest},
        {"ZARN_SFX2/amb_village_evening_01",
         {Breeze(), Crickets(0.5f), frogs},
         kLoopLoudness,
         kLongest},
        {"ZARN_SFX2/amb_night_01", {Breeze(), Crickets(0.6f), owl}, kLoopLoudness, kLongest},
    };
}

}  // namespace

void WriteLoops(Output& output) {
    const std::vector<Loop> loops = Loops();
    // `Write` is called from several threads at once, so `Output` has to allow that.
    ForEachInParallel(loops.size(), [&](std::size_t index) { WriteLoop(output, loops[index]); });
}

}  // namespace Orvessa::Keepwright::Content::Sound
