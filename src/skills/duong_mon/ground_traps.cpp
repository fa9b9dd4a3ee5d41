// A plate of spikes, and a rune whose chains snap shut.
#include "skills/duong_mon/cells.hpp"
#include "skills/duong_mon/effects.hpp"
#include "skills/duong_mon/venom.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Lies there in this frame.
void Lay(Seq& fx, const Picture& picture, float height, float size, float alpha, float rot = 0) {
    // As the picture lasts one frame, callers repeat this in each step, which lets size, alpha and
    // angle change smoothly. It disappears as soon as they stop.
    fx.Ground(picture, {.at = Gd(fx.aim.g, height),
                        .life = kThisFrame,
                        .size = size,
                        .color = kWhite.WithAlpha(alpha),
                        .alpha = true,
                        .rot = rot});
}

void Spark(Seq& fx, Vec3 at) {
    fx.Bill(DB_SPARK, {.at = at,
                       .life = 0.15f,
                       .size = {0.06f, 0.15f},
                       .color = {0.8f, 1, 0.6f, 0.85f},
                       .alpha = true,
                       .fin = 0.02f,
                       .rot = kAnyAngle});
}

/// Each wave has more spikes than the last. They are spread evenly, without chance.
void ThrustSpikes(Seq& fx, int wave, float radius) {
    const int count = 6 + wave;
    for (int i = 0; i < count; ++i) {
        // Each wave is turned by half a gap more than the last. Wave 1 has 7 spikes, so its first
        // stands at about 26 degrees and not at 0.
        const float heading = 360 * (0.5f * wave + i) / count;
        // The remainder runs from 0 to 9, which puts a spike between 0.25 and 0.745 of the radius.
        // Spike 2 of wave 1 has 85 % 10 = 5, so it stands at 0.525. Distances repeat only after
        // ten spikes, and the largest wave has eight.
        const float out = radius * (static_cast<float>((37 * i + 11 * wave) % 10) * 0.055f + 0.25f);
        const Vec3 at = fx.aim.g + Compass(heading) * out;
        fx.Bill(DB_SPIKES, {.at = Gd(at, 0.26f),
                            .life = 0.5f,
                            .size = {0.26f, 0.46f},
                            .alpha = true,
                            .fin = 0.05f,
                            .hold = 0.5f});
        if (i % 2 == 0) {
            Spark(fx, Gd(at, 0.25f));
        }
    }
    fx.Kick(-kUp, 2.5f + wave, 0.1f);
    // The burst grows from 0.7 to 0.85 to 1, and only the third wave, number 2, hits heavily.
    DmBurst(fx, fx.aim.g,
            {.size = 0.7f + 0.15f * wave, .force = wave == 2 ? HEAVY : MEDIUM, .source = "DM69"});
}

void Snap(Seq& fx) {
    fx.Bill(DB_SNARE, {.at = Gd(fx.aim.g, 0.45f),
                       .life = 0.9f,
                       .size = {0.5f, 0.35f},
                       .color = kWhite.WithAlpha(0.9f),
                       .alpha = true,
                       .fin = 0.05f,
                       .hold = 0.5f});
    for (int i = 0; i < 4; ++i) {
        Spark(fx, Gd(fx.aim.g + InBall() * 0.3f, 0.4f));
    }
    fx.Kick(-kUp, 3.5f, 0.14f);
    DmBurst(fx, fx.aim.g, {.size = 0.9f, .force = HEAVY, .source = "DM73"});
}

}  // namespace

bool DmDocThich(Seq& fx) {
    constexpr float kEnd = 5.2f;
    const float radius = fx.aim.Metres(1);
    // Fades in over 0.2 s and out over the last 0.5 s, so at 4.95 s it is 0.5. The plate and the
    // caltrops share it.
    const float shown = Clamp01(fx.t / 0.2f) * Clamp01((kEnd - fx.t) * 2);
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        // The delay brings the sound close to the first wave at 0.25 s.
        fx.Sound("dm_trap_spikes", {.volume = 0.9f, .delay = 0.2f});
    }
    Lay(fx, DB_PLATE, 0.05f, 0.55f * radius, 0.85f * shown);
    // The waves come at 0.25, 0.53 and 0.81 s, before the caltrops appear at 1 s.
    for (const int wave : fx.Due({.from = 0.25f, .every = 0.28f, .count = 3})) {
        ThrustSpikes(fx, wave, radius);
    }
    if (fx.In({.from = 1, .to = 5})) {
        Lay(fx, DB_CALTROP, 0.055f, 0.5f * radius, 0.8f * shown, 20);
    }
    if (fx.Every(0.6f, {.from = 0.8f, .to = 4.6f})) {
        // Each call draws a new number, so the two sideways offsets of a puff are independent.
        const Roll aside(-0.4f * radius, 0.4f * radius);
        fx.Bill(DB_GAS, {.at = Gd(fx.aim.g + Vec3(aside(), 0, aside()), 0.3f),
                         .life = 1.4f,
                         .size = {0.15f, 0.42f},
                         .color = {0.8f, 1, 0.7f, 0.45f},
                         .alpha = true,
                         .fin = 0.2f,
                         .v = kUp * 0.25f});
    }
    return fx.t < kEnd;
}

bool DmTrienThan(Seq& fx) {
    constexpr float kEnd = 3.4f;
    const float radius = fx.aim.Metres(1);
    const float shown = Clamp01(fx.t / 0.15f) * Clamp01((kEnd - fx.t) * 2);
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        fx.Sound("dm_soul_nail", {.volume = 0.75f});
    }
    Lay(fx, DB_RUNE, 0.05f, 0.6f * radius, 0.8f * shown, -40 * fx.t);
    if (fx.t > 0.1f) {
        // Goes from 0 to 1 between 0.1 and 0.55 s. Its square makes the chains close slowly at
        // first and then fast: the size is 0.62 of the radius at the start, 0.545 halfway and 0.32
        // when shut. From then on they turn at a fifth of the full rate, 36 degrees a second.
        const float tight = Clamp01((fx.t - 0.1f) / 0.45f);
        Lay(fx, DB_CHAIN, 0.06f, (0.62f - 0.3f * tight * tight) * radius, 0.9f * shown,
            180 * fx.t * (1 - 0.8f * tight));
    }
    // This is the moment at which the chains are fully tight, so it must move along with the 0.1
    // and 0.45 above.
    if (fx.Once(0.55f)) {
        Snap(fx);
    }
    return fx.t < kEnd;
}

}  // namespace Orvessa::Keepwright::Skills
