/*
 * Draws and sounds the fire of a dragon through the `Seq` it is handed, from the warning and the
 * release to the blow and the burning ground. Only the bench count of contacts outlasts a call, so
 * the caller sets the timing: BurnGround, for one, is meant to run frame after frame with the age
 * of the fire. The strength `q` of a blow scales its sizes and, above kHeavy, brings more embers,
 * smoke, a print and a longer sound. Embers, smoke and print follow `fx.aim.dir`, which has to
 * point along the flight before a blow is drawn.
 */
#include "skills/voz_eved/dragon_fire.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/skill_bench.hpp"
#include "skills/voz_eved/voz_eved.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Of a blow; `q` is how strong that is.
void PaintedFireball(const Seq& fx, Vec3 at, float q) {
    // Only the size follows `q`: it runs from 0.24 to 0.5 at strength 1, and from 0.12 to 0.25 at
    // strength 0.5.
    fx.Bill(C_FIRE, {.at = at,
                     .life = 0.45f,
                     .size = {0.24f * q, 0.5f * q},
                     .color = {1, 0.62f, 0.32f, 0.85f},
                     .fin = 0.06f,
                     .rot = kAnyAngle,
                     .spin = 40});
}

void PaintedPillar(const Seq& fx, Vec3 foot) {
    // Each quad lives 0.1 s longer than the one beneath it, from 0.5 s to 0.8 s, so the pillar
    // dies from the foot upwards.
    for (int i = 0; i < 4; ++i) {
        fx.Bill(C_FIRE, {.at = foot + kUp * (0.4f + 0.9f * i),
                         .life = 0.5f + 0.1f * i,
                         .size = {0.18f, 0.32f + 0.05f * i},
                         .color = {1, 0.5f - 0.05f * i, 0.22f, 0.6f},
                         .fin = 0.08f + 0.05f * i,
                         .rot = kAnyAngle,
                         .spin = 60,
                         .v = kUp * 2.2f});
    }
}

// A blow is heavy only above this, so one of exactly 0.8 is still light. Embers, smoke, print,
// sound and impact share the limit and therefore change together.
constexpr float kHeavy = 0.8f;

const Picture& SmokeOf(int number) {
    // Even numbers take the first picture and odd ones the second, so neighbouring puffs of a loop
    // differ.
    return number % 2 == 0 ? C_SMOKE1 : C_SMOKE2;
}

void BreakOpen(const Seq& fx, Vec3 ground) {
    // The scorch stays for 1.8 s, longer than the smoke with its 1.5 s at most, so the mark is
    // still there when the air clears.
    fx.Ground(C_SCORCH, {.at = ground,
                         .life = 1.8f,
                         .size = {0.55f, 0.7f},
                         .color = kWhite.WithAlpha(0.9f),
                         .alpha = true,
                         .fin = 0.03f,
                         .rot = kAnyAngle});
    fx.Ground(C_RING, {.at = ground,
                       .life = 0.35f,
                       .size = {0.2f, 0.9f},
                       .color = {1, 0.7f, 0.35f, 0.9f},
                       .fin = 0.05f});
    for (int i = 0; i < 4; ++i) {
        // The speed is rolled anew for each puff, which pulls the four apart as they rise.
        fx.Bill(SmokeOf(i), {.at = ground + InBall() * 0.3f + kUp * 0.3f,
                             .life = {1, 1.5f},
                             .size = {0.2f, 0.55f},
                             .color = {0.6f, 0.52f, 0.45f, 0.65f},
                             .alpha = true,
                             .fin = 0.1f,
                             .rot = kAnyAngle,
                             .v = kUp * Roll(0.6f, 1.2f)()});
    }
    for (int i = 0; i < 6; ++i) {
        fx.Bill(C_EMBER, {.at = ground + kUp * 0.2f,
                          .life = {0.4f, 0.7f},
                          .size = {0.08f, 0.03f},
                          .color = {1, 0.8f, 0.45f},
                          .spin = 300,
                          .v = InBall() * 2.0f + kUp * 3.0f,
                          .grav = true});
    }
    fx.Sound("cb_fire_explode",
             {.priority = ZarnPrio::PlayerAction, .volume = 0.5f, .screen = false});
}

void ThrowEmbers(const Seq& fx, const DragonBlow& blow) {
    // The flight may slope down to the target. Its level part is taken, so that turning it about
    // the vertical below spreads the embers evenly to both sides.
    const Vec3 ahead = Flat(fx.aim.dir);
    for (int i = blow.q > kHeavy ? 7 : 4; i > 0; --i) {
        // Within 70 degrees to either side of the flight, so the embers spray onwards and not back
        // at the hero.
        const Vec3 outward = Euler(0, Roll(-70, 70)(), 0) * ahead;
        fx.Bill(C_EMBER, {.at = blow.at,
                          .life = {0.35f, 0.6f},
                          .size = {{0.06f, 0.1f}, 0.04f},
                          .color = {1, 0.85f, 0.5f},
                          .fin = 0.02f,
                          .spin = {-400, 400},
                          .v = outward * Roll(2, 4)() + kUp * Roll(1.5f, 3)(),
                          .grav = true});
    }
}

void RaiseSmoke(const Seq& fx, const DragonBlow& blow) {
    // `smokes` is asked first: without it there is one puff, however strong the blow. With it, a
    // blow of 0.9 gets six puffs and one of 0.5 gets three.
    const int puffs = !blow.smokes ? 1 : blow.q > kHeavy ? 6 : 3;
    // One lookup settles both the picture and its tint. They belong together, as the film takes a
    // darker and thinner colour than the painted smoke.
    const bool hasFilm = AtlasSheet::Of(kSmokeFilm) != nullptr;
    for (int i = 0; i < puffs; ++i) {
        // The same vector places the puff and later drives it, so the puffs part from the middle
        // and do not cross it.
        const Vec3 outward = Compass(kAnyAngle()) * Roll(0.1f, 0.5f)();
        fx.Bill(
            hasFilm ? kSmokeFilm.Film() : SmokeOf(i),
            {.at = Gd(blow.at, Roll(0.3f, 0.65f)()) + outward,
             .life = {1.5f, 2.1f},
             .size = {{0.22f * blow.q, 0.3f * blow.q}, {0.55f * blow.q, 0.75f * blow.q}},
             .color = hasFilm ? Color{0.26f, 0.24f, 0.22f, 0.4f} : Color{0.62f, 0.55f, 0.48f, 0.7f},
             .alpha = true,
             .fin = 0.12f,
             .rot = kAnyAngle,
             .spin = {-25, 25},
             .v = outward * 0.4f + kUp * Roll(0.35f, 0.7f)() + fx.aim.dir * 0.25f});
    }
}

/// The print of the palm, burnt into the ground.
void LeavePrint(const Seq& fx, Vec3 ground) {
    // It lies 5 mm above the scorch that shares its place, which keeps the two apart in depth. The
    // rotation comes from the level part of the flight, so the print turns with the blow. It is
    // gone after 1 s, while the scorch stays for 1.6 s.
    fx.Ground(C_PALM, {.at = ground + kUp * 0.005f,
                       .life = 1,
                       .size = {0.55f, 0.62f},
                       .color = {1, 0.82f, 0.45f, 0.95f},
                       .fin = 0.03f,
                       .rot = DegreesOf({fx.aim.dir.x, fx.aim.dir.z}) - 90});
    fx.Ground(C_SCORCH, {.at = ground,
                         .life = 1.6f,
                         .size = {0.6f, 0.68f},
                         .color = kWhite.WithAlpha(0.85f),
                         .alpha = true,
                         .fin = 0.03f,
                         .rot = kAnyAngle});
}

void SparkUp(const Seq& fx, Vec3 ground, float fade) {
    constexpr Roll kDrift{-0.12f, 0.12f};
    // The sparks shrink as the fire dies, but not below 0.4 of their size. With `fade` at 1 they
    // start at 0.26 to 0.36, and at 0.4 or less they start at 0.104 to 0.144.
    const Roll size{std::max(fade, 0.4f) * 0.26f, std::max(fade, 0.4f) * 0.36f};
    fx.Bill(kFlameFilm.Film(), {.at = ground + Compass(kAnyAngle()) * Roll(0, 0.45f)(),
                                .life = {0.55f, 0.8f},
                                .size = {size, 0.08f},
                                .color = {1, 0.78f, 0.55f, 0.85f},
                                .fin = 0.15f,
                                .v = {kDrift(), Roll(0.9f, 1.4f)(), kDrift()}});
}

void SmokeUp(const Seq& fx, Vec3 ground, float fade) {
    constexpr Roll kAside{-0.2f, 0.2f};
    // The smoke starts about a metre up, above the flames, so as not to cover them. Its opacity
    // falls with `fade` from 0.42 to no less than 0.126, so the last puffs can still be seen.
    fx.Bill(kSmokeFilm.Film(), {.at = ground + Vec3(kAside(), Roll(0.9f, 1.2f)(), kAside()),
                                .life = {1.8f, 2.4f},
                                .size = {0.25f, {0.8f, 1.05f}},
                                .color = {0.15f, 0.14f, 0.13f, std::max(fade, 0.3f) * 0.42f},
                                .fin = 0.15f,
                                .rot = kAnyAngle,
                                .spin = {-12, 12},
                                .v = {0.12f, Roll(0.8f, 1.1f)(), 0.05f}});
}

}  // namespace

void WarnOfEruption(const Seq& fx, Vec3 ground) {
    fx.Ground(C_SCORCH, {.at = ground,
                         .life = 2.6f,
                         .size = {0.5f, 0.75f},
                         .color = kWhite.WithAlpha(0.95f),
                         .alpha = true,
                         .fin = 0.06f,
                         .rot = kAnyAngle});
    // This ring closes in, from 1.2 to 0.35, while the ring of a blow runs outwards. That tells
    // the warning from the strike.
    fx.Ground(C_RING, {.at = ground,
                       .life = 0.3f,
                       .size = {1.2f, 0.35f},
                       .color = {1, 0.6f, 0.25f, 0.9f},
                       .fin = 0.2f,
                       .spin = -120});
    fx.Ground(C_GLOW, {.at = ground,
                       .life = 0.45f,
                       .size = {0.4f, 0.8f},
                       .color = {1, 0.5f, 0.2f, 0.6f},
                       .fin = 0.3f});
}

void FlashOfRelease(const Seq& fx, Vec3 hand, const std::optional<Vec3>& eruption) {
    fx.Bill(C_GLOW, {.at = hand,
                     .life = 0.16f,
                     .size = {0.25f, 0.5f},
                     .color = {1, 0.92f, 0.7f},
                     .fin = 0.05f});
    // A dragon out of the ground leaves only the glow at the hand, and the burst is drawn where it
    // comes up. One from the palm gets an arc 0.4 m ahead of the hand, turned along the flight on
    // the screen.
    if (eruption) {
        BreakOpen(fx, *eruption);
    } else {
        fx.Bill(C_ARC, {.at = hand + fx.aim.dir * 0.4f,
                        .life = 0.3f,
                        .size = {0.35f, 0.55f},
                        .color = {1, 0.82f, 0.45f, 0.9f},
                        .fin = 0.1f,
                        .rot = ScreenAng(fx.aim.dir)});
    }
    fx.Sound("cb_palm_release",
             {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .at = hand, .screen = false});
    // The sound of flight belongs where the dragon sets out: at the eruption if there is one, and
    // otherwise at the hand.
    fx.Sound("cb_dragon_fly", {.priority = ZarnPrio::PlayerAction,
                               .volume = 0.8f,
                               .delay = 0.05f,
                               .at = eruption.value_or(hand),
                               .screen = eruption.has_value()});
}

void CbContact(const Seq& fx, const DragonBlow& blow) {
    const float q = blow.q;
    // Ring, print and impact use this point on the ground, while glow, fireball and embers stay at
    // the height of the blow.
    const Vec3 ground = Gd(blow.at);
    // Each call counts, so the echoes of a blow raise the number as well as the first strike.
    ++ZARN_SkillBench::counts.CbContacts;
    fx.Bill(C_GLOW, {.at = blow.at,
                     .life = 0.08f,
                     .size = {0.08f * q, 0.14f * q},
                     .color = {1, 0.8f, 0.55f, 0.45f}});
    if (AtlasSheet::Of(kFireballFilm) != nullptr) {
        fx.Bill(kFireballFilm.Film(), {.at = blow.at,
                                       .life = 0.6f,
                                       .size = {0.28f * q, 0.5f * q},
                                       .color = {1, 0.85f, 0.7f, 0.85f},
                                       .fin = 0.02f,
                                       .rot = kAnyAngle});
    } else {
        PaintedFireball(fx, blow.at, q);
    }
    fx.Ground(C_RING, {.at = ground,
                       .life = 0.38f,
                       .size = {0.3f * q, 1.1f * q},
                       .color = {1, 0.7f, 0.35f, 0.85f},
                       .fin = 0.04f});
    ThrowEmbers(fx, blow);
    RaiseSmoke(fx, blow);
    // `isHeard` is asked only for light blows. A blow of 0.9 sounds even when it is false, and one
    // of 0.5 is then silent.
    if (q > kHeavy) {
        LeavePrint(fx, ground);
        fx.Sound("cb_fire_explode", {.at = blow.at, .screen = false});
        fx.Sound("cb_burn_loop", {.volume = 0.5f, .delay = 0.35f, .at = blow.at});
    } else if (blow.isHeard) {
        fx.Sound("cb_fire_explode", {.volume = 0.55f, .at = blow.at, .screen = false});
    }
    fx.Impact(HOA, q > kHeavy ? SIGNATURE : HEAVY, ground, 0.9f, "CB");
    Log::Info("[BENCH] CB131 CHAM m={} t={} frame={}", q, Format::Number(fx.t, "0.00"),
              Time::FrameCount());
}

void FirePillar(const Seq& fx, Vec3 foot) {
    if (AtlasSheet::Of(kFlameFilm) == nullptr) {
        PaintedPillar(fx, foot);
    }
    // Three flames stand 120 degrees apart, 0.25 m from the middle. Their sizes begin at 1, 1.2
    // and 1.4, so the crown is uneven.
    for (int i = 0; i < 3; ++i) {
        fx.Bill(kFlameFilm.Film(), {.at = foot + Compass(120.0f * i) * 0.25f,
                                    .life = 1.1f,
                                    .size = {1 + 0.2f * i, 1.3f + 0.2f * i},
                                    .color = {1, 0.9f, 0.8f, 0.85f},
                                    .fin = 0.05f,
                                    .hold = 0.45f,
                                    .fps = 32});
    }
    for (int i = 0; i < 6; ++i) {
        fx.Bill(SmokeOf(i), {.at = foot + InBall() * 0.4f + kUp * 0.4f,
                             .life = {1.1f, 1.6f},
                             .size = {0.22f, 0.6f},
                             .color = {0.55f, 0.48f, 0.42f, 0.6f},
                             .alpha = true,
                             .fin = 0.12f,
                             .rot = kAnyAngle,
                             .v = kUp * Roll(0.8f, 1.6f)()});
    }
}

void LightFlames(const Seq& fx, Vec3 ground) {
    for (int i = 0; i < 2; ++i) {
        // The first flame burns almost in the middle, 5 cm out, and the second 30 cm out on
        // roughly the other side. Each angle has its own roll of up to 30 degrees, so they lie 120
        // to 240 degrees apart.
        const Vec3 aside = Compass(180.0f * i + Roll(-30, 30)()) * (i == 0 ? 0.05f : 0.3f);
        // The rate of the film is rolled for each flame, so that the two do not flicker in step.
        fx.Bill(kFlameFilm.Film(), {.at = ground + aside,
                                    .life = 3.3f,
                                    .size = i == 0 ? 0.55f : 0.42f,
                                    .color = {1, 0.85f, 0.7f, 0.8f},
                                    .fin = 0.06f,
                                    .hold = 0.8f,
                                    .fps = Roll(26, 34)()});
    }
}

void BurnGround(const Seq& fx, Vec3 at, float age) {
    constexpr float kSeconds = 3;
    if (AtlasSheet::Of(kFlameFilm) == nullptr) {
        return;  // sparks and light alone would look lost
    }
    const Vec3 ground = Gd(at, 0.04f);
    // Full strength until an age of 2.4 s, then down to nothing at 3.4 s. At 3 s, when sparks and
    // light stop, it is still 0.4.
    const float fade = 1 - Clamp01(age - 2.4f);
    if (age < kSeconds) {
        const float flicker = 0.22f + 0.12f * PerlinNoise(9 * fx.t, 0.3f);
        // The light lasts for one frame and is laid anew in each, which lets it follow the noise.
        // Skipping a call would leave a dark frame.
        fx.Ground(C_GLOW, {.at = ground,
                           .life = kThisFrame,
                           .size = 0.85f,
                           .color = {1, 0.55f, 0.2f, fade * flicker}});
        if (fx.Every(0.05f)) {
            SparkUp(fx, ground, fade);
        }
        if (fx.Every(0.08f)) {
            fx.Bill(C_EMBER, {.at = ground + kUp * Roll(0.3f, 0.9f)(),
                              .life = {0.7f, 1.1f},
                              .size = {0.04f, 0.015f},
                              .color = {1, 0.75f, 0.4f, 0.9f * fade},
                              .spin = 200,
                              .v = kUp * Roll(1.2f, 2)() + InBall() * 0.4f});
        }
    }
    // This stands outside the limit of three seconds: smoke goes on for as long as the caller
    // keeps calling, and so trails behind the dead fire. DragonFlight stops about 3.6 s after the
    // blow.
    if (fx.Every(0.13f)) {
        SmokeUp(fx, ground, fade);
    }
}

}  // namespace Orvessa::Keepwright::Skills
