// Three bladed wheels circle a trap, which then blows up in a chain.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/duong_mon/cells.hpp"
#include "skills/duong_mon/effects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the wheels are thrown.
constexpr NumberOption ThrowAt{"-zarndmthrow", 0.67f};
// The first blast goes off at 1.5 s, so the wheels are still seen for a moment as the chain
// begins.
constexpr float kStop = 1.55f;
constexpr float kEnd = 3.4f;

void Spark(Seq& fx, Vec3 at, const Sizes& size, float life) {
    fx.Bill(DM_SPARK,
            {.at = at, .life = life, .size = size, .color = {1, 0.85f, 0.6f, 0.9f}, .fin = 0.05f});
}

/// In an arc to its place in the ring, and then around it, ever closer.
Vec3 WheelAt(const Aim& aim, int wheel, float flown, float now, float radius) {
    // DrawWheel and DmLoanHoan repeat this flight time as a plain 0.35, for the ground sparks and
    // the first needles. Change the three together.
    constexpr float kFlight = 0.35f;
    const Vec3 hand = aim.from + kUp * 1.1f;
    // On its way the wheel follows the straight line from hand to ring, lifted by a sine that is 0
    // at both ends and 1.2 halfway. From a share of 1 on, the circling below takes over.
    if (const float share = flown / kFlight; share < 1) {
        const Vec3 place = aim.g + Compass(120.0f * wheel + 30) * (0.6f * radius) + kUp * 0.35f;
        return Lerp(hand, place, share) + kUp * (1.2f * std::sin(kPi * share));
    }
    // The ring is 0.6 of the radius until 1.02 s and shrinks to 0.45 by 1.52 s; at 1.27 s it is
    // 0.525. With the default throw, 1.02 s is when the first wheel lands (0.67 + 0.35). Another
    // throw time doesn't move it.
    const float out = radius * (0.6f - 0.15f * Clamp01((now - 1.02f) * 2));
    return aim.g + Compass(420 * (flown - kFlight) + 120.0f * wheel) * out + kUp * 0.35f;
}

void DrawWheel(Seq& fx, int wheel, float radius) {
    // Each wheel leaves 0.05 s after the one before it, so by default they start at 0.67, 0.72 and
    // 0.77 s. A negative value means it is still in the hand.
    const float flown = fx.t - ThrowAt() - 0.05f * wheel;
    if (flown < 0) {
        return;
    }
    const Vec3 at = WheelAt(fx.aim, wheel, flown, fx.t, radius);
    // Lives for this frame, so the wheel's path comes from drawing it anew at each call.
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
    if (flown > 0.35f && fx.Every(0.09f)) {
        Spark(fx, Gd(at, 0.1f), {0.05f, 0.1f}, 0.12f);
    }
}

// The needle gets a direction and a length but no speed: it flashes as a line from the trap
// outwards, almost level, to 0.8 of the radius.
void ShootNeedle(Seq& fx, float radius) {
    fx.Stretch(DM_NEEDLES, {.at = fx.aim.g + kUp * 0.4f,
                            .life = 0.25f,
                            .size = {0.05f, 0.06f},
                            .color = kWhite.WithAlpha(0.9f),
                            .alpha = true,
                            .fin = 0.05f,
                            .d = Normalized(Compass(kAnyAngle()) + kUp * 0.1f),
                            .len = 0.8f * radius});
}

// The size scales what the blast grows to, while flash and fireball start equally small for all
// blasts. The scorch mark scales at both ends.
void DrawBlast(Seq& fx, Vec3 at, float size, bool burns) {
    fx.Bill(DM_BLAST, {.at = at + kUp * 0.3f,
                       .life = 0.45f,
                       .size = {0.2f, 0.52f * size},
                       .color = {1, 0.9f, 0.75f},
                       .fin = 0.03f,
                       .rot = kAnyAngle});
    Spark(fx, at + kUp * 0.3f, {0.15f, 0.3f * size}, 0.1f);
    fx.Ground(DM_SCORCH, {.at = Gd(at, 0.045f),
                          .life = 2,
                          .size = {0.18f * size, 0.26f * size},
                          .color = kWhite.WithAlpha(0.9f),
                          .alpha = true,
                          .fin = 0.03f,
                          .hold = 0.55f,
                          .rot = kAnyAngle});
    if (burns) {
        fx.Bill(kFireballFilm.Film(), {.at = at + kUp * 0.4f,
                                       .life = 0.55f,
                                       .size = {0.25f, 0.6f * size},
                                       .color = {1, 0.85f, 0.7f, 0.95f}});
    }
}

/// Six around the trap, and the last in its middle.
void Blast(Seq& fx, int number, float radius) {
    // The ring blasts stand 60 degrees apart, from 15 up to 315, and numbers 0, 2 and 4 burn.
    // Number 6 falls through to the big one in the middle.
    if (number < 6) {
        const Vec3 at = fx.aim.g + Compass(60.0f * number + 15) * (0.62f * radius);
        DrawBlast(fx, at, 1, number % 2 == 0);
        // One sound stands for the whole ring, since the blasts follow each other by 0.08 s; the
        // last blast plays it again, more softly.
        if (number == 0) {
            fx.Sound("dm_trap_chain");
        }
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
    Log::Info("[BENCH] DM74 NO LIEN HOAN xong t={} frame={}", Format::Number(fx.t, "0.00"),
              Time::FrameCount());
    fx.Impact(DOC, SIGNATURE, fx.aim.g, 0.5f, "DM74");
}

void DrawSmoke(Seq& fx, float radius) {
    // The root spreads the smoke evenly over the disc, where a plain random distance would crowd
    // it in the middle: a roll of 0.25 lands halfway out.
    const float out = 0.85f * radius * std::sqrt(Random::Shared().Value());
    // New puffs keep an alpha of 0.38 until 2.6 s and then come ever fainter, down to 0 at 3.2 s,
    // when the smoke's window closes.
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

// Steps by the effect's clock: the trap appears, arms at 0.25 s, the wheels fly and circle,
// needles shoot out, then the blasts and the smoke follow. The throw time can be set by an option,
// but the blasts start at 1.5 s regardless.
bool DmLoanHoan(Seq& fx) {
    const float radius = fx.aim.Metres(1.5f);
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
        Spark(fx, fx.aim.from + kUp * 1.1f, {0.1f, 0.2f}, 0.1f);
        fx.Sound("dm_blade_spin", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
    }
    for (int wheel = 0; wheel < 3 && fx.t <= kStop; ++wheel) {
        DrawWheel(fx, wheel, radius);
    }
    if (fx.Every(0.12f, {.from = ThrowAt() + 0.35f, .to = 1.5f})) {
        ShootNeedle(fx, radius);
    }
    // Seven blasts, the last due at 1.5 + 6 * 0.08 = 1.98 s. Blast tells the ring from the middle
    // by the number, so the count must stay at 7.
    for (const int blast : fx.Due({.from = 1.5f, .every = 0.08f, .count = 7})) {
        Blast(fx, blast, radius);
    }
    if (fx.Every(0.09f, {.from = 1.6f, .to = 3.2f})) {
        DrawSmoke(fx, radius);
    }
    return fx.t < kEnd;
}

}  // namespace Orvessa::Keepwright::Skills
