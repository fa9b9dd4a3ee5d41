// Instruments that are a sum of dying partials.
#include "content/generator/kit/sound/instruments.hpp"
#include "content/generator/kit/sound/synthesis.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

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

}  // namespace Orvessa::Keepwright::Content::Sound
