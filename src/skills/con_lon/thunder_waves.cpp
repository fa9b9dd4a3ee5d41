// The older form of the wind's ultimate: its two waves call lightning.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/con_lon/con_lon.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// With a sweep of 0.22 s the first wave is over at 0.67 s, before the second sets out at 0.72 s,
// so the two are not drawn at once. Keep that gap in mind when changing either time.
constexpr float kWaves[] = {0.45f, 0.72f};  // when each sets out
constexpr float kSweep = 0.22f;
// Shorter than kSweep, so the lightning falls while the blade is still on its way: at 0.62 s for
// the first wave and 0.89 s for the second.
constexpr float kStrikeAfter = 0.17f;
constexpr Color kViolet{0.85f, 0.75f, 1, 0.9f};

void Summon(Seq& fx) {
    fx.Ground(CL_SEAL, {.at = fx.aim.from,
                        .life = 1.3f,
                        .size = {0.3f, 0.5f},
                        .color = {0.75f, 0.6f, 1, 0.75f},
                        .fin = 0.15f,
                        .hold = 0.5f,
                        .spin = -70});
    // The cloud hangs 0.6 of the way along the storm and not above its start, since the lightning
    // comes down in the far part.
    fx.Bill(CL_CLOUD, {.at = fx.aim.from + kUp * 3.0f + fx.aim.dir * (0.6f * StormLength(fx.aim)),
                       .life = 1.9f,
                       .size = {0.55f, 1},
                       .color = {0.75f, 0.7f, 0.95f, 0.75f},
                       .alpha = true,
                       .fin = 0.2f,
                       .hold = 0.6f});
    fx.Sound("cl_charge", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .screen = false});
}

void Spark(Seq& fx, Vec3 at, float life, Sizes size, float alpha) {
    fx.Bill(CL_ARC, {.at = at,
                     .life = life,
                     .size = size,
                     .color = kViolet.WithAlpha(alpha),
                     .fin = 0.05f,
                     .rot = kAnyAngle});
}

void DrawWave(Seq& fx, int wave) {
    // The share of the way covered, from 0 up to 1. Sweep calls this only within the wave's own
    // time; outside it the share would be negative or run past the end. At 0.56 s the first wave
    // has 0.11 / 0.22 = 0.5, half the storm's length.
    const float share = (fx.t - kWaves[wave]) / kSweep;
    const Vec3 at =
        fx.aim.from + fx.aim.dir * (share * StormLength(fx.aim)) + kUp * (0.6f + 0.15f * wave);
    // The blade is not one moving picture but a new short one at each redraw, which lives 0.05 s
    // and is put where the wave is by then. The two waves tilt 12 degrees in opposite directions,
    // so they look like crossing cuts.
    fx.Bill(CL_BLADE, {.at = at,
                       .life = 0.05f,
                       .size = 0.6f,
                       .color = {0.85f, 0.95f, 1, 0.95f},
                       .hold = 0.9f,
                       .rot = ScreenAng(fx.aim.dir) + 180 + (wave == 0 ? 12 : -12)});
    // This is reached only in calls that redraw the blade, so the trail cannot come more often
    // than the blade does. The puffs start 0.3 behind it and stay back while it moves on.
    if (fx.Every(0.03f)) {
        fx.Bill(CL_TWISTER, {.at = Gd(at, 0.45f) - fx.aim.dir * 0.3f,
                             .life = 0.4f,
                             .size = {0.14f, 0.24f},
                             .color = {0.9f, 0.95f, 1, 0.55f},
                             .alpha = true,
                             .fin = 0.1f,
                             .v = kUp * 0.5f});
    }
}

void Flash(Seq& fx, Vec3 at) {
    fx.Bill(CL_BOLT, {.at = Gd(at, 1.75f),
                      .life = 0.24f,
                      .size = {0.85f, 0.9f},
                      .color = {0.9f, 0.85f, 1},
                      .fin = 0.02f});
    fx.Bill(CL_STAR, {.at = at + kUp * 0.3f,
                      .life = 0.12f,
                      .size = {0.22f, 0.4f},
                      .color = {1, 0.95f, 1},
                      .fin = 0.02f,
                      .rot = kAnyAngle});
    fx.Ground(CL_SCORCH, {.at = Gd(at, 0.045f),
                          .life = 1.8f,
                          .size = {0.4f, 0.55f},
                          .color = kWhite.WithAlpha(0.95f),
                          .alpha = true,
                          .fin = 0.03f,
                          .hold = 0.5f,
                          .rot = kAnyAngle});
    fx.Ground(CL_GLOW, {.at = at,
                        .life = 0.35f,
                        .size = {0.4f, 0.9f},
                        .color = {0.7f, 0.55f, 1, 0.6f},
                        .fin = 0.03f});
    for (int i = 0; i < 3; ++i) {
        // Three arcs run out from the foot of the bolt, each in a direction of its own. The small
        // lift of 0.05 keeps them almost flat along the ground.
        fx.Stretch(CL_ARC, {.at = at + kUp * 0.1f,
                            .life = {0.12f, 0.22f},
                            .size = {0.05f, 0.07f},
                            .color = kViolet,
                            .fin = 0.02f,
                            .d = Normalized(Compass(kAnyAngle()) + kUp * 0.05f),
                            .len = Roll(0.6f, 1.1f)()});
    }
}

void Strike(Seq& fx, int wave) {
    const Vec3 aside = fx.aim.side * (wave == 0 ? 0.25f : -0.25f);
    // The first strike falls at 0.92 of the storm's length and the second at 0.8, on opposite
    // sides of the line, so their marks lie apart. The blade is only at 0.17 / 0.22 = 0.77 by
    // then, so the lightning falls a little ahead of it.
    const Vec3 at =
        fx.aim.from + fx.aim.dir * ((0.92f - 0.12f * wave) * StormLength(fx.aim)) + aside;
    Flash(fx, at);
    fx.Sound("cl_thunder");
    fx.Impact(LOI, HEAVY, at, 0.7f, "CL181");
    Log::Info("[BENCH] CL181 SET {} t={} frame={}", wave, Format::Number(fx.t, "0.00"),
              Time::FrameCount());
}

// Runs one wave from its start to its strike. It has to be called throughout the effect, as it
// finds its moments by fx.t alone; wave is an index into kWaves and must be 0 or 1.
void Sweep(Seq& fx, int wave) {
    const float from = kWaves[wave];
    if (fx.Once(from)) {
        fx.Sound("cl_wind_blade", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
        fx.Bill(CL_STAR, {.at = fx.aim.from + kUp * 1.1f + fx.aim.dir * 0.3f,
                          .life = 0.12f,
                          .size = {0.12f, 0.25f},
                          .color = {0.9f, 0.85f, 1, 0.9f},
                          .fin = 0.05f});
    }
    // The end is left out of the span, so the share in DrawWave stays below 1.
    if (fx.t >= from && fx.t < from + kSweep && fx.Every(kRedrawn)) {
        DrawWave(fx, wave);
    }
    if (fx.Once(from + kStrikeAfter)) {
        Strike(fx, wave);
    }
}

}  // namespace

bool ClNgaoTuyet(Seq& fx) {
    fx.BiasAt(fx.aim.from + fx.aim.dir * (0.4f * StormLength(fx.aim)));
    if (fx.First()) {
        Summon(fx);
    }
    if (fx.Every(0.05f, {.to = kWaves[0]})) {
        const Vec3 aside = fx.aim.side * Roll(-0.4f, 0.4f)();
        Spark(fx, fx.aim.from + aside + kUp * Roll(0.4f, 1.5f)(), 0.09f, {0.1f, 0.16f}, 0.9f);
    }
    Sweep(fx, 0);
    Sweep(fx, 1);
    // These sparks begin at 0.95 s, shortly after the second strike at 0.89 s, and move from the
    // start of the aim to the target.
    if (fx.Every(0.2f, {.from = 0.95f, .to = 2.2f})) {
        Spark(fx, Gd(fx.aim.g, Roll(0.6f, 1.5f)()), 0.1f, {0.1f, 0.15f}, 0.8f);
    }
    return fx.t < 2.4f;
}

}  // namespace Orvessa::Keepwright::Skills
