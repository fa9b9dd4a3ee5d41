// Instruments that are filtered noise.
#include "content/generator/kit/sound/instruments.hpp"
#include "content/generator/kit/sound/synthesis.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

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
