#include "content/generator/kit/sound/instruments.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace Orvessa::Keepwright::Content::Sound {
namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;
/// Partials above this are left out, or they would fold back as false tones.
constexpr float kHighestHertz = kSampleRate * 0.42f;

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
float Rise(float time, float length) {
    const float share = std::clamp(time / length, 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

/// Falls from 1 to exactly 0 over a sound, fast at first, as ringing things do.
float DieAway(float share) {
    return std::exp(-4.5f * share) * (1 - share);
}

/// What the instruments are built from. Runs from 0 to 1 once a period, at a pitch that may change.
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
Wave AtFullScale(Wave wave) {
    Amplify(wave, 1 / std::max(Peak(wave), 1e-9f));
    return wave;
}

// ---- Sums of dying partials

/// One way in which a body rings, as shares of the note's pitch, loudness and length.
struct Partial {
    float pitch = 1;
    float gain = 1;
    float length = 1;
};

/// A damped resonator: two multiplications a sample, where a sine would cost twenty.
void AddPartial(Wave& wave, Note note, Partial partial) {
    constexpr double kFinalLevel = 0.001;
    const double angle = kTurn * note.hertz * partial.pitch / kSampleRate;
    const std::size_t length = std::min(wave.size(), SamplesIn(note.seconds * partial.length));
    if (note.hertz * partial.pitch > kHighestHertz || length == 0) {
        return;
    }
    const double decay = std::pow(kFinalLevel, 1.0 / length);
    const double pull = 2 * decay * std::cos(angle);
    double now = 0;
    double next = partial.gain * std::sin(angle);
    for (std::size_t i = 0; i < length; ++i) {
        wave[i] += static_cast<float>(now);
        now = std::exchange(next, pull * next - decay * decay * now);
    }
}

/// A softer beater takes longer to set the body ringing.
Wave Ring(Note note, const std::vector<Partial>& partials, float beaterSeconds) {
    Wave wave(SamplesIn(note.seconds));
    for (const Partial& partial : partials) {
        AddPartial(wave, note, partial);
    }
    for (std::size_t i = 0; i < std::min(wave.size(), SamplesIn(beaterSeconds)); ++i) {
        wave[i] *= Rise(static_cast<float>(i) / kSampleRate, beaterSeconds);
    }
    return AtFullScale(std::move(wave));
}

struct Plucking {
    float place = 0.15f;  ///< along the string's length
    float dullness = 1;   ///< thins the high partials
    float noise = 0.1f;   ///< of the nail as it lets go
};

Wave String(Note note, Plucking plucking, Random& random) {
    constexpr float kStiffness = 0.0001f;
    constexpr float kNailHertz = 4500;
    std::vector<Partial> partials;
    for (float n = 1; n <= 24; ++n) {
        partials.push_back(
            {.pitch = n * (1 + kStiffness * n * n),
             .gain = std::sin(n * plucking.place * kTurn / 2) / std::pow(n, plucking.dullness),
             .length = 1 / (0.72f + 0.28f * n)});
    }
    Wave wave = Ring(note, partials, 0.001f);
    AddTo(wave, Burst({kNailHertz, 0.012f}, random), 0, plucking.noise);
    return AtFullScale(std::move(wave));
}

/// Many short notes about the pitch, thick at first and then fewer and fainter.
Wave Scatter(Note note, Instrument piece, float pieceSeconds, float perSecond, Random& random) {
    Wave wave;
    const int count = 3 + static_cast<int>(note.seconds * perSecond);
    for (int i = 0; i < count; ++i) {
        const float share = std::pow((i + random.Value() * 0.9f) / count, 1.5f);
        const float hertz = note.hertz * std::pow(note.glide, share) * random.Range(0.65f, 1.5f);
        const float gain = (1 - 0.85f * share) * random.Range(0.35f, 1.0f);
        AddTo(wave, piece({hertz, pieceSeconds}, random), SamplesIn(share * note.seconds), gain);
    }
    return AtFullScale(std::move(wave));
}

// ---- Tones whose pitch can move while they sound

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
    Period(const std::vector<float>& harmonics, float hertz) {
        for (std::size_t n = 1; n <= harmonics.size() && n * hertz < kHighestHertz; ++n) {
            for (std::size_t i = 0; i < samples_.size(); ++i) {
                samples_[i] += harmonics[n - 1] * std::sin(kTurn * n * i / kSteps);
            }
        }
    }

    float At(float phase) const {
        const auto step = static_cast<std::size_t>(phase * kSteps);
        return std::lerp(samples_[step], samples_[step + 1], phase * kSteps - step);
    }

private:
    static constexpr int kSteps = 256;
    std::array<float, kSteps + 1> samples_{};
};

Wave Hold(Note note, const Timbre& timbre, Random& random) {
    const Period period(timbre.harmonics, note.hertz * std::max(note.glide, 1.0f));
    const float length = note.seconds + timbre.release;
    Phase phase;
    BandFilter air(3);
    return AtFullScale(Synthesise(length, [&](float time, float share) {
        const float waver = std::sin(kTurn * kVibratoHertz * time) * Rise(time, kVibratoOnset);
        const float bend = timbre.vibrato * waver - timbre.scoop * (1 - Rise(time, kScoopSeconds));
        const float hertz = note.hertz * std::lerp(1.0f, note.glide, share) * (1 + bend);
        const float breath = timbre.breath * air.Pass(random.Range(-1.0f, 1.0f), hertz * 2);
        const float level = Rise(time, timbre.attack) * Rise(length - time, timbre.release) *
                            std::exp(-timbre.fade * time) * (1 + 8 * timbre.vibrato * waver);
        return (period.At(phase.Advance(hertz)) + breath) * level;
    }));
}

// ---- Filtered noise

/// Noise in a band that follows the note, as loud as `level(seconds, share)` says.
template <typename Envelope>
Wave Band(Note note, float sharpness, Random& random, Envelope level) {
    // Two filters in a row: one alone leaves a hiss above the band.
    BandFilter first(sharpness);
    BandFilter second(sharpness);
    return AtFullScale(Synthesise(note.seconds, [&](float time, float share) {
        const float hertz = note.hertz * std::lerp(1.0f, note.glide, share);
        return second.Pass(first.Pass(random.Range(-1.0f, 1.0f), hertz), hertz) *
               level(time, share);
    }));
}

}  // namespace

Wave WoodBlock(Note note, Random& random) {
    Wave wave = Ring(note, {{1, 1, 1}, {1.58f, 0.4f, 0.55f}, {2.71f, 0.3f, 0.35f}}, 0.0006f);
    AddTo(wave, Burst({note.hertz * 3, 0.012f}, random), 0, 0.3f);
    return AtFullScale(std::move(wave));
}

Wave Knock(Note note, Random& random) {
    // The modes of a board lie close together, and each board has its own.
    std::vector<Partial> partials;
    float gain = 1;
    for (float pitch = 1; pitch < 9; pitch *= random.Range(1.25f, 1.5f)) {
        partials.push_back({.pitch = pitch, .gain = gain, .length = 1 / std::sqrt(pitch)});
        gain *= 0.78f;
    }
    Wave wave = Ring(note, partials, 0.0008f);
    AddTo(wave, Burst({note.hertz * 5, 0.015f}, random), 0, 0.5f);
    return AtFullScale(std::move(wave));
}

Wave Drum(Note note, Random& random) {
    Phase phase;
    Wave wave = Synthesise(note.seconds, [&](float time, float share) {
        // The skin is tightest, and so highest, at the blow.
        const float hertz = note.hertz * (1 + 0.7f * std::exp(-time * 45));
        return std::sin(kTurn * phase.Advance(hertz)) * DieAway(share) * Rise(time, 0.001f);
    });
    const std::vector<Partial> skin = {
        {1.59f, 1, 0.7f}, {2.14f, 0.8f, 0.55f}, {2.65f, 0.6f, 0.45f}, {3.5f, 0.5f, 0.3f}};
    AddTo(wave, Ring(note, skin, 0.001f), 0, 0.7f);
    AddTo(wave, Burst({note.hertz * 9, 0.05f}, random), 0, 0.35f);
    return AtFullScale(std::move(wave));
}

Wave Gong(Note note, Random& random) {
    // Close pairs of partials beat against each other, which is the gong's slow throb.
    std::vector<Partial> partials = {
        {1, 1, 1}, {1.012f, 0.5f, 1}, {2, 0.6f, 0.8f}, {2.02f, 0.35f, 0.8f}, {2.98f, 0.4f, 0.6f}};
    for (float pitch = 3.6f; pitch < 14; pitch *= random.Range(1.08f, 1.22f)) {
        partials.push_back({.pitch = pitch, .gain = 0.7f / pitch, .length = 2 / pitch});
    }
    return Ring(note, partials, 0.008f);
}

Wave Bell(Note note, Random&) {
    return Ring(note, {{1, 1, 1}, {1.004f, 0.4f, 1}, {2.76f, 0.35f, 0.5f}, {5.4f, 0.14f, 0.25f}},
                0.001f);
}

Wave Clang(Note note, Random& random) {
    std::vector<Partial> partials;
    for (float pitch = 1; pitch < 6; pitch *= random.Range(1.2f, 1.5f)) {
        partials.push_back({.pitch = pitch, .gain = 1 / pitch, .length = 1 / std::sqrt(pitch)});
    }
    return Ring(note, partials, 0.0005f);
}

Wave Zither(Note note, Random& random) {
    const float place = random.Range(0.1f, 0.15f);
    return String(note, {.place = place, .dullness = 0.85f, .noise = 0.16f}, random);
}

Wave Lute(Note note, Random& random) {
    const float place = random.Range(0.16f, 0.21f);
    return String(note, {.place = place, .dullness = 1.1f, .noise = 0.1f}, random);
}

Wave Crackle(Note note, Random& random) {
    return Scatter(note, Burst, 0.025f, 55, random);
}

Wave Tinkle(Note note, Random& random) {
    return Scatter(note, Clang, 0.2f, 26, random);
}

Wave Bubbles(Note note, Random& random) {
    const Instrument bubble = [](Note pop, Random& source) {
        return Whistle({.hertz = pop.hertz, .seconds = pop.seconds, .glide = 1.8f}, source);
    };
    return Scatter(note, bubble, 0.05f, 24, random);
}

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
    Wave wave = Hold(note, timbre, random);
    note.hertz *= 1.004f;
    AddTo(wave, Hold(note, timbre, random), 0, 0.5f);
    return AtFullScale(std::move(wave));
}

Wave Whistle(Note note, Random& random) {
    return Hold(
        {note.hertz, note.seconds * 0.3f, note.glide},
        {.harmonics = {1, 0.08f}, .attack = note.seconds * 0.15f, .release = note.seconds * 0.7f},
        random);
}

Wave Chirp(Note note, Random& random) {
    const float length = note.seconds * random.Range(0.8f, 1.25f);
    const float bow = random.Range(-0.12f, 0.12f);  // the pitch bends on its way
    const float tremble = random.Range(24.0f, 45.0f);
    const float depth = random.Chance(0.5f) ? random.Range(0.01f, 0.035f) : 0;
    Phase phase;
    BandFilter air(4);
    return AtFullScale(Synthesise(length, [&](float time, float share) {
        const float waver = std::sin(kTurn * tremble * time);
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
        const float opening = std::sin(std::sqrt(share) * kTurn / 2);
        const float noise = random.Range(-1.0f, 1.0f);
        const float hertz = note.hertz * std::lerp(1.0f, note.glide, share) *
                            (0.88f + 0.12f * opening + 0.3f * noise);
        const float rasp = 1 + 0.4f * std::sin(kTurn * raspHertz * time);
        const float source = (2 * phase.Advance(hertz) - 1 + 0.5f * noise) * rasp;
        const float vowel = mouth * (0.65f + 0.35f * opening);
        return (jaw.Pass(source, vowel) + 0.5f * tongue.Pass(source, vowel * 1.75f)) * opening;
    }));
}

Wave Whoosh(Note note, Random& random) {
    return Band(note, 1.5f, random, [](float, float share) {
        const float fall = Rise(1 - share, 0.65f);
        return Rise(share, 0.35f) * fall * fall;
    });
}

Wave Burst(Note note, Random& random) {
    return Band(note, 0.7f, random,
                [](float time, float share) { return Rise(time, 0.001f) * DieAway(share); });
}

Wave Rumble(Note note, Random& random) {
    const float slow = random.Range(3.0f, 5.0f);
    const float fast = random.Range(9.0f, 14.0f);
    return Band(note, 0.5f, random, [=](float time, float share) {
        const float roll =
            1 + 0.45f * std::sin(kTurn * slow * time) * std::cos(kTurn * fast * time);
        return Rise(time, 0.012f) * (1 - share) * (1 - share) * roll;
    });
}

}  // namespace Orvessa::Keepwright::Content::Sound
