// The sect's traps: spikes, chains and bladed wheels.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/duong_mon/duong_mon.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- A plate of spikes, and a rune whose chains snap shut

namespace {

/// Lies there in this frame.
void Lay(Seq& fx, const Picture& picture, float height, float size, float alpha, float rot = 0) {
    // Because it lasts one frame, callers lay it again in each call, and so can change size, alpha
    // and turn smoothly.
    fx.Ground(picture, {.at = Gd(fx.aim.g, height),
                        .life = kThisFrame,
                        .size = size,
                        .color = kWhite.WithAlpha(alpha),
                        .alpha = true,
                        .rot = rot});
}

// Takes the size the spark grows to; it starts from 0.06 in each case.
void GreenSpark(Seq& fx, Vec3 at, float grown, float alpha) {
    fx.Bill(DB_SPARK, {.at = at,
                       .life = 0.15f,
                       .size = {0.06f, grown},
                       .color = {0.8f, 1, 0.6f, alpha},
                       .alpha = true,
                       .fin = 0.02f,
                       .rot = kAnyAngle});
}

/// Each wave has more spikes than the last. They are spread evenly, without chance.
void ThrustSpikes(Seq& fx, int wave, float radius) {
    // The waves are numbered from 0, so they have 6, 7 and 8 spikes.
    const int count = 6 + wave;
    for (int i = 0; i < count; ++i) {
        // Wave 1 is turned by half a step, so its spikes don't start on the same heading as those
        // of wave 0: the first stands at 25.7 degrees, the next 51.4 further on.
        const float heading = 360 * (0.5f * wave + i) / count;
        // The remainder jumps about between 0 and 9, which looks scattered but is the same at each
        // cast. Distances run from 0.25 to 0.745 of the radius; in wave 0 the first three are
        // 0.25, 0.635 and 0.47.
        const float out = radius * (static_cast<float>((37 * i + 11 * wave) % 10) * 0.055f + 0.25f);
        const Vec3 at = fx.aim.g + Compass(90 - heading) * out;
        fx.Bill(DB_SPIKES, {.at = Gd(at, 0.26f),
                            .life = 0.5f,
                            .size = {0.26f, 0.46f},
                            .alpha = true,
                            .fin = 0.05f,
                            .hold = 0.5f});
        // Half the spikes are enough for sparks: wave 0 gets 3, the two after it 4 each.
        if (i % 2 == 0) {
            GreenSpark(fx, Gd(at, 0.25f), 0.14f, 0.8f);
        }
    }
    // Kick and burst grow with the wave: the kick goes 2.5, 3.5, 4.5 and the burst 0.7, 0.85, 1.
    // The heavy force is tied to wave 2, the last of the three that DmDocThich asks for, so a
    // change in their number must be made here too.
    fx.Kick(-kUp, 2.5f + wave, 0.1f);
    DmBurst(fx, fx.aim.g,
            {.size = 0.7f + 0.15f * wave, .force = wave == 2 ? HEAVY : MEDIUM, .source = "DM69"});
}

// The snare shrinks from 0.5 to 0.35 as it plays, which makes it close.
void Snap(Seq& fx) {
    fx.Bill(DB_SNARE, {.at = Gd(fx.aim.g, 0.45f),
                       .life = 0.9f,
                       .size = {0.5f, 0.35f},
                       .color = kWhite.WithAlpha(0.9f),
                       .alpha = true,
                       .fin = 0.05f,
                       .hold = 0.5f});
    for (int i = 0; i < 4; ++i) {
        GreenSpark(fx, Gd(fx.aim.g + InBall() * 0.3f, 0.4f), 0.15f, 0.85f);
    }
    fx.Kick(-kUp, 3.5f, 0.14f);
    DmBurst(fx, fx.aim.g, {.size = 0.9f, .force = HEAVY, .source = "DM73"});
}

}  // namespace

bool DmDocThich(Seq& fx) {
    constexpr float kEnd = 5.2f;
    const float radius = fx.aim.Metres(1);
    // Two ramps multiplied: in over the first 0.2 s, out over the last 0.5 s. Between them both
    // are 1, and at 4.95 s the result is 0.5.
    const float shown = Clamp01(fx.t / 0.2f) * Clamp01((kEnd - fx.t) * 2);
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        fx.Sound("dm_trap_spikes", {.volume = 0.9f, .delay = 0.2f});
    }
    Lay(fx, DB_PLATE, 0.05f, 0.55f * radius, 0.85f * shown);
    // The waves come at 0.25, 0.53 and 0.81 s, so the caltrops at 1 s appear after the last of
    // them.
    for (const int wave : fx.Due({.from = 0.25f, .every = 0.28f, .count = 3})) {
        ThrustSpikes(fx, wave, radius);
    }
    if (fx.In({.from = 1, .to = 5})) {
        // Lies slightly higher than the plate at 0.05, so that it is seen on top of it.
        Lay(fx, DB_CALTROP, 0.055f, 0.5f * radius, 0.8f * shown, 20);
    }
    if (fx.Every(0.6f, {.from = 0.8f, .to = 4.6f})) {
        // Each call rolls anew, so the two below differ and the gas rises anywhere in a square
        // around the target, 0.8 of the radius wide.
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
    // In over 0.15 s, and out from 2.9 s to the end.
    const float shown = Clamp01(fx.t / 0.15f) * Clamp01((kEnd - fx.t) * 2);
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        fx.Sound("dm_soul_nail", {.volume = 0.75f});
    }
    Lay(fx, DB_RUNE, 0.05f, 0.6f * radius, 0.8f * shown, -40 * fx.t);
    if (fx.t > 0.1f) {
        // Runs from 0 at 0.1 s to 1 at 0.55 s, the moment at which Snap is called. Whoever moves
        // one of the two must move the other, or the chains shut before or after the blow.
        const float tight = Clamp01((fx.t - 0.1f) / 0.45f);
        // The square makes the ring close slowly at first and then fast: 0.62 of the radius at the
        // start, 0.545 halfway, 0.32 when shut. The brake acts on the whole angle, not on the
        // speed, so the chains turn back as they tighten: about 35 degrees at 0.3 s, 19.8 at 0.55
        // s. After that they turn on at 36 degrees a second.
        Lay(fx, DB_CHAIN, 0.06f, (0.62f - 0.3f * tight * tight) * radius, 0.9f * shown,
            180 * fx.t * (1 - 0.8f * tight));
    }
    if (fx.Once(0.55f)) {
        Snap(fx);
    }
    return fx.t < kEnd;
}

// ---- Three bladed wheels circle a trap, which then blows up in a chain

namespace {

/// When the wheels are thrown.
constexpr NumberOption ThrowAt{"-zarndmthrow", 0.67f};
// Lies 0.05 s after the first blast, so the wheels vanish behind it.
constexpr float kStop = 1.55f;
constexpr float kEnd = 3.4f;

// Colour and fade-in are left to the caller, as the throw, the ground sparks and the blasts each
// have their own tint.
void Spark(Seq& fx, Vec3 at, const Sizes& size, float life, Color color, float fin = 0.05f) {
    fx.Bill(DM_SPARK, {.at = at, .life = life, .size = size, .color = color, .fin = fin});
}

/// In an arc to its place in the ring, and then around it, ever closer.
Vec3 WheelAt(const Aim& aim, int wheel, float flown, float now, float radius) {
    // Also written out as 0.35 in DrawWheel and in the needles' window in DmLoanHoan; the numbers
    // have to agree.
    constexpr float kFlight = 0.35f;
    const Vec3 hand = aim.from + kUp * 1.1f;
    if (const float share = flown / kFlight; share < 1) {
        const Vec3 place = aim.g + Compass(120.0f * wheel + 30) * (0.6f * radius) + kUp * 0.35f;
        // The sine adds height to the straight way and is 0 at its start and end, so the wheel
        // leaves from the hand and comes in at ring height; halfway it is 1.2 higher.
        return Lerp(hand, place, share) + kUp * (1.2f * std::sin(kPi * share));
    }
    // Draws the ring in from 0.6 to 0.45 of the radius between 1.02 and 1.52 s. This goes by the
    // effect's clock, not by each wheel's own flight, so the three close in together.
    const float out = radius * (0.6f - 0.15f * Clamp01((now - 1.02f) * 2));
    // Circling starts counting when the flight ends: 0.1 s later a wheel has turned 42 degrees.
    // The 120 degrees between wheels keep them evenly apart, less what their staggered starts take
    // or add.
    return aim.g + Compass(420 * (flown - kFlight) + 120.0f * wheel) * out + kUp * 0.35f;
}

void DrawWheel(Seq& fx, int wheel, float radius) {
    // The wheel's own clock, 0.05 s later for each next wheel. WheelAt relies on it not being
    // negative, which the return below sees to.
    const float flown = fx.t - ThrowAt() - 0.05f * wheel;
    if (flown < 0) {
        return;
    }
    const Vec3 at = WheelAt(fx.aim, wheel, flown, fx.t, radius);
    fx.Bill(DM_WHEEL, {.at = at,
                       .life = kThisFrame,
                       .size = 0.25f,
                       .alpha = true,
                       .rot = 1400 * fx.t + 40.0f * wheel});
    if (fx.Every(0.03f)) {
        fx.Bill(DM_STREAK, {.at = at,
                            .life = 0.15f,
                            .size = {0.12f, 0.16f},
                            .color = {1, 0.8f, 0.55f, 0.6f},
                            .fin = 0.1f,
                            .rot = kAnyAngle});
    }
    // Sparks fly near the ground once the wheel has finished its arc.
    if (flown > 0.35f && fx.Every(0.09f)) {
        Spark(fx, Gd(at, 0.1f), {0.05f, 0.1f}, 0.12f, {1, 0.8f, 0.5f, 0.9f});
    }
}

void ShootNeedle(Seq& fx, float radius) {
    // Stands still for its 0.25 s and reaches 0.8 of the radius. The small upward part tilts it a
    // little off the ground, and normalizing leaves the length to the last field.
    fx.Stretch(DM_NEEDLES, {.at = fx.aim.g + kUp * 0.4f,
                            .life = 0.25f,
                            .size = {0.05f, 0.06f},
                            .color = kWhite.WithAlpha(0.9f),
                            .alpha = true,
                            .fin = 0.05f,
                            .d = Normalized(Compass(kAnyAngle()) + kUp * 0.1f),
                            .len = 0.8f * radius});
}

void DrawBlast(Seq& fx, Vec3 at, float size, bool burns) {
    fx.Bill(DM_BLAST, {.at = at + kUp * 0.3f,
                       .life = 0.45f,
                       .size = {0.2f, 0.52f * size},
                       .color = {1, 0.9f, 0.75f},
                       .fin = 0.03f,
                       .rot = kAnyAngle});
    Spark(fx, at + kUp * 0.3f, {0.15f, 0.3f * size}, 0.1f, {1, 0.95f, 0.85f}, 0.03f);
    fx.Ground(DM_SCORCH, {.at = Gd(at, 0.045f),
                          .life = 2,
                          .size = {0.18f * size, 0.26f * size},
                          .color = kWhite.WithAlpha(0.9f),
                          .alpha = true,
                          .fin = 0.03f,
                          .hold = 0.55f,
                          .rot = kAnyAngle});
    // The fireball comes on top of the flash, and the ring has it at each second blast, so
    // neighbours look different.
    if (burns) {
        fx.Bill(kFireballFilm.Film(), {.at = at + kUp * 0.4f,
                                       .life = 0.55f,
                                       .size = {0.25f, 0.6f * size},
                                       .color = {1, 0.85f, 0.7f, 0.95f}});
    }
}

/// Six around the trap, and the last in its middle.
void Blast(Seq& fx, int number, float radius) {
    if (number < 6) {
        // Numbers 0 to 5 give 15, 75, 135, 195, 255 and 315 degrees, at 0.62 of the radius.
        const Vec3 at = fx.aim.g + Compass(60.0f * number + 15) * (0.62f * radius);
        DrawBlast(fx, at, 1, number % 2 == 0);
        if (number == 0) {
            fx.Sound("dm_trap_chain");
        }
        // The ring blasts are reported as HOA with medium force, the middle one below as DOC with
        // the signature force.
        fx.Impact(HOA, MEDIUM, at, 0.5f, "DM74");
        return;
    }
    DrawBlast(fx, fx.aim.g, 1.4f, /*burns=*/true);
    fx.Ground(DM_GLOW, {.at = fx.aim.g,
                        .life = 0.45f,
                        .size = Metres(0.5f * radius, 1.2f * radius),
                        .color = {1, 0.6f, 0.3f, 0.55f},
                        .fin = 0.03f});
    fx.Sound("dm_trap_chain", {.volume = 0.7f});
    // Logged by the last blast alone, so one line marks the end of a chain.
    Log::Info("[BENCH] DM74 NO LIEN HOAN xong t={} frame={}", Format::Number(fx.t, "0.00"),
              Time::FrameCount());
    fx.Impact(DOC, SIGNATURE, fx.aim.g, 0.5f, "DM74");
}

void DrawSmoke(Seq& fx, float radius) {
    // The outer parts of a disc hold more area, so the distance needs the root to spread evenly: a
    // quarter of the puffs fall within half the reach.
    const float out = 0.85f * radius * std::sqrt(Random::Shared().Value());
    fx.Bill(DM_SMOKE, {.at = fx.aim.g + Compass(kAnyAngle()) * out + kUp * Roll(0.1f, 0.35f)(),
                       .life = {1, 1.4f},
                       .size = {0.16f, 0.28f},
                       .color = {0.8f, 1, 0.95f, 0.38f * (1 - Clamp01((fx.t - 2.6f) / 0.6f))},
                       .alpha = true,
                       .fin = 0.25f,
                       .rot = kAnyAngle,
                       .spin = {-30, 30},
                       .v = {Roll(-0.15f, 0.15f)(), 0.12f, Roll(-0.15f, 0.15f)()}});
}

}  // namespace

bool DmLoanHoan(Seq& fx) {
    const float radius = fx.aim.Metres(1.5f);
    // Biased to a point between caster and target, as the effect plays at both ends: the throw at
    // the hand, the blasts at the trap.
    fx.BiasAt(fx.aim.Along(0.6f));
    if (fx.First()) {
        fx.Ground(DM_GEAR, {.at = fx.aim.g,
                            .life = 3.2f,
                            .size = Metres(0.9f * radius, radius),
                            .color = kWhite.WithAlpha(0.8f),
                            .alpha = true,
                            .fin = 0.2f,
                            .hold = 0.6f,
                            .spin = 25});
    }
    if (fx.Once(0.25f)) {
        fx.Sound("dm_trap_arm",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .screen = false});
    }
    if (fx.Once(ThrowAt())) {
        Spark(fx, fx.aim.from + kUp * 1.1f, {0.1f, 0.2f}, 0.1f, {1, 0.85f, 0.6f, 0.9f});
        fx.Sound("dm_blade_spin", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
    }
    // The time is part of the loop's condition, so past kStop no wheel is drawn at all.
    for (int wheel = 0; wheel < 3 && fx.t <= kStop; ++wheel) {
        DrawWheel(fx, wheel, radius);
    }
    // Needles wait until the first wheel has reached the ring, and stop as the blasts begin.
    if (fx.Every(0.12f, {.from = ThrowAt() + 0.35f, .to = 1.5f})) {
        ShootNeedle(fx, radius);
    }
    for (const int blast : fx.Due({.from = 1.5f, .every = 0.08f, .count = 7})) {
        Blast(fx, blast, radius);
    }
    if (fx.Every(0.09f, {.from = 1.6f, .to = 3.2f})) {
        DrawSmoke(fx, radius);
    }
    // The smoke's window closes 0.2 s before this.
    return fx.t < kEnd;
}

}  // namespace Orvessa::Keepwright::Skills
