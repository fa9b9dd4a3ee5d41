// Three great swords fall around the target, stand there for a while, and dissolve.
#include <array>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/vo_dang/vo_dang.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// From how many metres they fall, how long they are, and how many degrees they lean.
constexpr NumberOption Altitude{"-zarnvdalt", 3.6f};
// Each sword multiplies this by its own size: 0.8 gives 2.72 m, and 1.15 gives 3.91 m.
constexpr NumberOption BladeSize{"-zarnvdsword", 3.4f};
constexpr NumberOption Lean{"-zarnvdpitch", 0};

// Seconds. A sword that lands at 0.6 s hangs in the air until 0.44 s.
constexpr float kFall = 0.16f;
constexpr float kSinks = 0.16f;  // of its size

/// Where a sword lands, in radii from the target.
struct GreatSword {
    // A factor on BladeSize(). Land also uses it for the width of its effects and of the hit.
    float size = 1;
    // A time in seconds since the start, not a place.
    float lands = 0;
    // Along the aim, in radii; negative values lie on the near side of the target.
    float ahead = 0;
    float aside = 0;
};
// Two smaller swords land behind the target's middle, one on either side, and the largest comes
// last and a little ahead. The order matters: the index also delays the fading in and the
// dissolving.
constexpr GreatSword kSwords[] = {
    {0.8f, 0.6f, -0.45f, 0.5f}, {0.8f, 0.82f, -0.45f, -0.5f}, {1.15f, 1.04f, 0.15f, 0}};

// Holds the three models between frames. Their height, fade and glow all follow from fx.t and the
// row in kSwords, so Tick can be called at any time after the first frame has made the bodies.
struct GreatSwords {
    std::array<MA, std::size(kSwords)> bodies{};

    bool operator()(Seq& fx) {
        const float radius = fx.aim.Metres(1.5f);
        fx.BiasAt(fx.aim.Along(0.6f));
        if (fx.First()) {
            Summon(fx, radius / SZ());
            for (MA& body : bodies) {
                body = MakeVdSword(fx, 1.3f);
            }
        }
        for (int i = 0; i < Count(kSwords); ++i) {
            const GreatSword& sword = kSwords[i];
            const Vec3 spot = fx.aim.g + fx.aim.dir * (sword.ahead * radius) +
                              fx.aim.side * (sword.aside * radius);
            // Tick switches to the standing pose at the same time, sword.lands, at which Land
            // fires, so the blade is already in the ground when the crack appears.
            Tick(fx, i, spot);
            if (fx.Once(sword.lands)) {
                Land(fx, i, spot);
            }
        }
        // Starts just after the last sword has landed at 1.04 s.
        if (fx.Every(0.35f, {.from = 1.05f, .to = 2.2f})) {
            fx.Bill(VD_STAR, {.at = Gd(fx.aim.g, 1.55f),
                              .life = 0.3f,
                              .size = {0.08f, 0.13f},
                              .color = {0.8f, 0.92f, 1, 0.8f},
                              .fin = 0.2f,
                              .spin = 300});
        }
        // The last sword has dissolved at 2.5 s.
        return fx.t < 2.6f;
    }

private:
    static void Summon(Seq& fx, float size) {
        fx.Ground(VD_TAIJI, {.at = fx.aim.g,
                             .life = 2.4f,
                             .size = {0.4f * size, size},
                             .color = {0.6f, 0.8f, 1, 0.45f},
                             .fin = 0.12f,
                             .hold = 0.65f,
                             .spin = 60});
        fx.Ground(VD_BAGUA, {.at = fx.aim.g,
                             .life = 2.4f,
                             .size = {1.25f * size, 1.15f * size},
                             .color = {1, 0.88f, 0.55f, 0.75f},
                             .fin = 0.15f,
                             .hold = 0.65f,
                             .spin = -35});
        fx.Ground(VD_GLOW, {.at = fx.aim.g,
                            .life = 1.2f,
                            .size = {0.8f * size, 1.4f * size},
                            .color = {0.45f, 0.7f, 1, 0.35f},
                            .fin = 0.3f});
        fx.Sound("vd_taiji_on",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.85f, .screen = false});
    }

    void Tick(Seq& fx, int i, Vec3 spot) const {
        const GreatSword& sword = kSwords[i];
        const float size = BladeSize() * sword.size;
        // The share of the fall that is done. For the first sword it goes from 0 at 0.44 s to 1 at
        // 0.6 s.
        const float fallen = InverseLerp(sword.lands - kFall, sword.lands, fx.t);
        // The swords begin to dissolve at 1.9, 2.0 and 2.1 s, and each takes 0.4 s.
        const float gone = Clamp01((fx.t - 1.9f - 0.1f * i) / 0.4f);
        const bool stands = fallen >= 1;
        // The height of the lower end of the blade. The square makes the fall speed up: half of
        // the time through it, the blade is still at 2.7 of 3.6 m. Once it stands, the end is sunk
        // into the ground by 0.16 of the length, which is about 0.44 m for a sword of 2.72 m.
        const float height = stands ? -kSinks * size : Altitude() * (1 - fallen * fallen);
        // Only while it moves: neither while it hangs at full height nor once it stands.
        if (fallen > 0 && !stands && fx.Every(0.02f)) {
            DrawStreak(fx, spot + kUp * (height + 0.6f * size), size);
        }
        // While the blade dissolves, glints rise from random heights along it.
        if (stands && gone > 0 && gone < 1 && fx.Every(0.05f)) {
            RiseGlint(fx, Gd(spot, Roll(0.3f, 0.8f * size)()));
        }
        // Returns before the model is placed and faded again, so a hidden sword is left alone.
        if (gone >= 1) {
            bodies[i].Hide();
            return;
        }
        // The model is placed by its middle, so half of its length is added to the height of its
        // end. The yaws of 30, 70 and 110 degrees keep the three from looking alike.
        bodies[i].Place({.at = Gd(spot, height + 0.5f * size),
                         .size = size,
                         .rot = Euler(0, 40.0f * i + 30, 0) * Euler(Lean(), 0, 0)});
        // The swords appear 0.08 s apart, stay at 0.55 while they hang, and become fully solid
        // during the fall.
        bodies[i].Fade(Clamp01((fx.t - 0.08f * i) / 0.3f) * (0.55f + 0.45f * fallen));
        bodies[i].Set("_Dis", 0.95f * gone);
        // A slow pulse plus a flash on landing. The flash starts at 2.5 and is down to about 0.9
        // after 0.2 s. Nothing is added while the sword is in the air, where the glow stays at the
        // 1.3 with which it was made.
        const float shine =
            stands ? 0.4f * std::sin(14 * fx.t + i) + 2.5f * std::exp(-5 * (fx.t - sword.lands))
                   : 0;
        bodies[i].Set("_Glow", 1.3f + shine);
    }

    static void DrawStreak(Seq& fx, Vec3 at, float size) {
        fx.Bill(VD_BEAM, {.at = at,
                          .life = 0.12f,
                          .size = Metres(0.55f * size, 0.6f * size),
                          .color = {0.8f, 0.92f, 1, 0.8f},
                          .fin = 0.05f});
    }

    static void RiseGlint(Seq& fx, Vec3 at) {
        fx.Bill(VD_BLADES, {.at = at,
                            .life = 0.6f,
                            .size = {0.12f, 0.2f},
                            .color = {0.75f, 0.9f, 1, 0.7f},
                            .fin = 0.1f,
                            .v = kUp * 2.2f});
    }

    static void Land(Seq& fx, int i, Vec3 spot) {
        // The factor from the table, not the length in metres that Tick calls size.
        const float size = kSwords[i].size;
        fx.Bill(VD_STAR, {.at = spot + kUp * 0.35f,
                          .life = 0.14f,
                          .size = {0.22f, 0.4f * size},
                          .fin = 0.03f,
                          .rot = kAnyAngle});
        fx.Bill(VD_BURST, {.at = spot + kUp * 0.3f,
                           .life = 0.4f,
                           .size = {0.25f, 0.55f * size},
                           .color = {0.95f, 0.95f, 1, 0.9f},
                           .fin = 0.03f});
        fx.Ground(VD_CRACK, {.at = Gd(spot, 0.045f),
                             .life = 2,
                             .size = {0.3f * size, 0.48f * size},
                             .color = kWhite.WithAlpha(0.95f),
                             .alpha = true,
                             .fin = 0.03f,
                             .hold = 0.6f,
                             .rot = kAnyAngle});
        fx.Ground(VD_GLOW, {.at = spot,
                            .life = 0.4f,
                            .size = {0.3f, 0.8f * size},
                            .color = {0.5f, 0.75f, 1, 0.55f},
                            .fin = 0.03f});
        // One puff to each quarter. Each strays by up to 20 degrees, so two neighbours stay at
        // least 50 degrees apart.
        for (int puff = 0; puff < 4; ++puff) {
            fx.Bill(VD_CLOUD, {.at = spot + kUp * 0.2f,
                               .life = 0.9f,
                               .size = {0.12f, 0.3f},
                               .color = {0.9f, 0.95f, 1, 0.5f},
                               .alpha = true,
                               .fin = 0.06f,
                               .v = Compass(90.0f * puff + Roll(-20, 20)()) * 1.4f + kUp * 0.2f});
        }
        // Each sword deals its own hit around its own spot: 0.64 m wide in radius for the small
        // ones and 0.92 m for the large one.
        fx.Impact(THO, HEAVY, spot, 0.8f * size, "VD165");
        fx.Sound("vd_sword_fall",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.45f, .screen = false});
        // Only the large sword has a size over 1, so it alone lands loudly.
        fx.Sound("vd_sword_hit", {.volume = size > 1 ? 0.85f : 0.6f});
        Log::Info("[BENCH] VD165 KIEM {} CAM t={} frame={}", i, Format::Number(fx.t, "0.00"),
                  Time::FrameCount());
    }
};

}  // namespace

EffectStep VdVoCuc() {
    return GreatSwords{};
}

}  // namespace Orvessa::Keepwright::Skills
