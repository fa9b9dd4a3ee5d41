// Instruments whose pitch can move while they sound.
#include <array>

#include "content/generator/kit/sound/instruments.hpp"
#include "content/generator/kit/sound/synthesis.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

constexpr float kVibratoHertz = 5.2f;
constexpr float kVibratoOnset = 0.55f;  ///< seconds; short notes stay straight
constexpr float kScoopSeconds = 0.11f;

struct Timbre {
    std::vector<float> harmonics;  ///< their gains, from the fundamental up
    float attack = 0.05f;          ///< seconds
    float release = 0.12f;         ///< seconds, after the note's own
    float fade = 0;                ///< how fast it dies while held, per second
    float vibrato = 0;             ///< share of the pitch
    float scoop = 0;               ///< share of the pitch that it starts below the note
    float breath = 0;
};

/// One period of a tone, looked up in place of summing its harmonics at every sample.
class Period {
public:
    // Adds up the harmonics once, at a fixed cost, and leaves out those that would pass
    // kHighestHertz at `hertz`. The table can't change later, so `hertz` must be the highest pitch
    // the tone will reach.
    Period(const std::vector<float>& harmonics, float hertz) {
        for (std::size_t n = 1; n <= harmonics.size() && n * hertz < kHighestHertz; ++n) {
            for (std::size_t i = 0; i < samples_.size(); ++i) {
                samples_[i] += harmonics[n - 1] * std::sin(kTurn * n * i / kSteps);
            }
        }
    }

    // Blends the two nearest steps. `phase` must be at least 0 and below 1: 0.999 falls at 255.74,
    // so it mixes entries 255 and 256.
    float At(float phase) const {
        const auto step = static_cast<std::size_t>(phase * kSteps);
        return std::lerp(samples_[step], samples_[step + 1], phase * kSteps - step);
    }

private:
    static constexpr int kSteps = 256;
    // One entry more than the steps, closing the circle, so that At needs no wrap at the end. It
    // must start at zero because the constructor only adds.
    std::array<float, kSteps + 1> samples_{};
};

// Plays a steady tone, with pitch, breath and loudness worked out anew at each sample.
Wave Hold(Note note, const Timbre& timbre, Random& random) {
    // A falling glide is highest at its start, a rising one at its end, hence the larger of the
    // two.
    const Period period(timbre.harmonics, note.hertz * std::max(note.glide, 1.0f));
    // The release comes on top of the note: a flute's 0.3 seconds give a wave of 0.37. The glide
    // is spread over this whole length.
    const float length = note.seconds + timbre.release;
    Phase phase;
    BandFilter air(3);
    return AtFullScale(Synthesise(length, [&](float time, float share) {
        const float waver = std::sin(kTurn * kVibratoHertz * time) * Rise(time, kVibratoOnset);
        // With a scoop of 0.1, a note of 440 Hz starts at 396 and arrives after 0.11 seconds.
        const float bend = timbre.vibrato * waver - timbre.scoop * (1 - Rise(time, kScoopSeconds));
        const float hertz = note.hertz * std::lerp(1.0f, note.glide, share) * (1 + bend);
        // Noise is drawn even when `breath` is 0, so every timbre uses up one random number a
        // sample.
        const float breath = timbre.breath * air.Pass(random.Range(-1.0f, 1.0f), hertz * 2);
        // Both ends are at 0, which avoids clicks. Loudness swells with the vibrato: a share of
        // 0.009 moves it by about 7%.
        const float level = Rise(time, timbre.attack) * Rise(length - time, timbre.release) *
                            std::exp(-timbre.fade * time) * (1 + 8 * timbre.vibrato * waver);
        return (period.At(phase.Advance(hertz)) + breath) * level;
    }));
}

}  // namespace

Wave Flute(Note note, Random& random) {
    return Hold(note,
                {.harmonics = {1, 0.4f, 0.3f, 0.13f, 0.09f, 0.05f, 0.03f},
                 .attack = 0.05f,
                 .release = 0.07f,
                 .fade = 0.25f,
                 .vibrato = 0.009f,
                 .scoop = 0.025f,
                 .breath = 0.35f},
                random);
}

Wave Monochord(Note note, Random& random) {
    return Hold(note,
                {.harmonics = {1, 0.42f, 0.16f, 0.1f, 0.04f},
                 .attack = 0.006f,
                 .release = 0.18f,
                 .fade = 1.1f,
                 .vibrato = 0.018f,
                 .scoop = 0.1f},
                random);
}

Wave Horn(Note note, Random& random) {
    return Hold(note,
                {.harmonics = {1, 0.85f, 0.62f, 0.4f, 0.26f, 0.15f, 0.09f, 0.05f},
                 .attack = 0.08f,
                 .fade = 0.2f,
                 .vibrato = 0.004f,
                 .scoop = 0.035f,
                 .breath = 0.2f},
                random);
}

Wave Drone(Note note, Random& random) {
    const Timbre timbre{.harmonics = {1, 0.5f, 0.28f, 0.12f, 0.06f},
                        .attack = note.seconds * 0.4f,
                        .release = note.seconds * 0.4f};
    // Attack and release each take 0.4 of the note, so a note of 10 seconds becomes a wave of 14.
    Wave wave = Hold(note, timbre, random);
    // A second, fainter voice slightly sharp makes a slow beat: at 250 Hz the two lie 1 Hz apart.
    // `timbre` stays the same, so both waves are equally long.
    note.hertz *= 1.004f;
    AddTo(wave, Hold(note, timbre, random), 0, 0.5f);
    return AtFullScale(std::move(wave));
}

Wave Whistle(Note note, Random& random) {
    // Held for 0.3 and released over 0.7 of the time, so that, unlike the others here, it lasts
    // just as long as the note.
    return Hold(
        {note.hertz, note.seconds * 0.3f, note.glide},
        {.harmonics = {1, 0.08f}, .attack = note.seconds * 0.15f, .release = note.seconds * 0.7f},
        random);
}

Wave Chirp(Note note, Random& random) {
    const float length = note.seconds * random.Range(0.8f, 1.25f);
    const float bow = random.Range(-0.12f, 0.12f);  // the pitch bends on its way
    const float tremble = random.Range(24.0f, 45.0f);
    // About half the chirps get no trill; their loudness doesn't tremble either, as it uses the
    // same depth.
    const float depth = random.Chance(0.5f) ? random.Range(0.01f, 0.035f) : 0;
    Phase phase;
    BandFilter air(4);
    return AtFullScale(Synthesise(length, [&](float time, float share) {
        const float waver = std::sin(kTurn * tremble * time);
        // The bow is 0 at both ends and widest in the middle, so it leaves the glide's first and
        // last pitch alone.
        const float bend = bow * std::sin(share * kTurn / 2) + depth * waver;
        const float hertz = note.hertz * std::lerp(1.0f, note.glide, share) * (1 + bend);
        const float turn = kTurn * phase.Advance(hertz);
        const float breath = air.Pass(random.Range(-1.0f, 1.0f), hertz);
        const float level = Rise(share, 0.3f) * Rise(1 - share, 0.5f) * (1 + 6 * depth * waver);
        return (std::sin(turn) + 0.12f * std::sin(2 * turn) + 0.3f * breath) * level;
    }));
}

Wave Throat(Note note, Random& random) {
    const float raspHertz = random.Range(26.0f, 38.0f);
    note.seconds *= random.Range(0.85f, 1.15f);
    note.glide *= random.Range(0.88f, 1.1f);
    // A bigger body has a lower voice and a bigger mouth.
    const float mouth = 620 * std::pow(note.hertz / 140, 0.35f);
    Phase phase;
    BandFilter jaw(4);
    BandFilter tongue(5);
    return AtFullScale(Synthesise(note.seconds, [&](float time, float share) {
        // The root makes the mouth open fast and close slowly: it is widest at a quarter of the
        // sound and shut at both ends, which also silences them.
        const float opening = std::sin(std::sqrt(share) * kTurn / 2);
        const float noise = random.Range(-1.0f, 1.0f);
        const float hertz = note.hertz * std::lerp(1.0f, note.glide, share) *
                            (0.88f + 0.12f * opening + 0.3f * noise);
        const float rasp = 1 + 0.4f * std::sin(kTurn * raspHertz * time);
        // A sawtooth from -1 to 1, rich in overtones for the two filters to carve the vowel from.
        // The noise that roughens it also jitters the pitch.
        const float source = (2 * phase.Advance(hertz) - 1 + 0.5f * noise) * rasp;
        // At 140 Hz the band climbs from 403 Hz with the mouth shut to 620 with it open.
        const float vowel = mouth * (0.65f + 0.35f * opening);
        return (jaw.Pass(source, vowel) + 0.5f * tongue.Pass(source, vowel * 1.75f)) * opening;
    }));
}

}  // namespace Orvessa::Keepwright::Content::Sound
