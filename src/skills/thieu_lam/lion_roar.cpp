// A golden lion's head roars before the hero, and its voice breaks the ground all around.
#include "core/easing.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/thieu_lam/thieu_lam.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- The head

/// The size of the head, in metres.
constexpr NumberOption LionSize{"-zarnlionsize", 3};

// Begin makes the head and works out its facing once. Move then places it at each step and returns
// where it is, so that Blast and Burn follow the lunge.
struct GoldenLion {
    static constexpr float kRoars = 0.25f;
    // The roar ends at 0.25 + 0.75 = 1 second, which is also when the flames stop and the fade
    // begins.
    static constexpr float kRoar = 0.75f;  // seconds

    MA lion{};
    Quat facing{};

    bool operator()(Seq& fx) {
        fx.BiasAt(fx.aim.from + fx.aim.dir * 1.5f);
        if (fx.First()) {
            Begin(fx);
        }
        // Without a head the effect ends here, before a blast, a flame or the flash can show.
        if (!lion) {
            return false;
        }
        const Vec3 at = Move(fx);
        // The blasts come at 0.25, 0.5, 0.75 and 1. Move's pulse has the same quarter-second beat
        // and is at zero at those moments, so a change to one needs a change to the other.
        for ([[maybe_unused]] const int blast :
             fx.Due({.from = kRoars, .every = 0.25f, .count = 4})) {
            Blast(fx, at);
        }
        if (fx.t < 1 && fx.Every(0.06f)) {
            Burn(fx, at);
        }
        if (fx.Once(0.26f)) {
            fx.Flash({1, 0.85f, 0.5f}, 0.08f);
        }
        return fx.t < 1.4f;
    }

private:
    /// It looks at the viewer, a little towards the target, and up.
    void Begin(Seq& fx) {
        Log::Info("[TLWOW] lion v2 frame {}", Time::FrameCount());
        lion = TlMA(fx, "TL_LION");
        // It is near the viewer, and shines as it roars.
        lion.Tint({0.82f, 0.7f, 0.5f});
        lion.Set("_Rim", {1, 0.8f, 0.4f, 0.8f});
        // The weights needn't add up to 1, as the sum is normalized before use. The viewer's
        // direction weighs about twice as much as the target's.
        const Vec3 ahead =
            fx.aim.dir * 0.35f + Flat(ZARN_World3D::TowardCam()) * 0.75f + kUp * 0.25f;
        // If the mesh isn't found, `facing` keeps its initial value.
        if (const MeshDef* def = MeshDef::LoadMesh("TL_LION")) {
            // The face lies along the mesh's -y, with the crown along +z.
            const Quat model = LookRotation(def->bas * -kUp, def->bas * kForward);
            facing = LookRotation(Normalized(ahead)) * glm::inverse(model);
        }
    }

    Vec3 Move(const Seq& fx) const {
        // Growth is spread over the first 0.18 seconds and the lunge runs from 0.1 to 0.45, so the
        // head is already moving forward before it has its full size.
        const float appeared = Easing::Smooth(fx.t / 0.18f);
        const float lunged = Easing::Smooth((fx.t - 0.1f) / 0.35f);
        const float roared = fx.t - kRoars;
        const bool roars = roared > 0 && roared < kRoar;
        // The absolute value turns each half wave into a swell: three of them in 0.75 seconds,
        // with peaks 0.125 seconds after each beat.
        const float pulse = roars ? std::abs(std::sin(4 * kPi * roared)) : 0;
        // The swing starts at up to 7 and shrinks to nothing as the roar ends, so the head doesn't
        // jerk when `roars` turns false.
        const float shake = roars ? 7 * std::sin(38 * roared) * (1 - roared / kRoar) : 0;

        // The lunge carries the head from 0.6 to 2.4 metres ahead of the hero, and each pulse
        // lifts it from 1.3 to at most 1.42.
        const Vec3 at =
            fx.aim.from + fx.aim.dir * (0.6f + 1.8f * lunged) + kUp * (1.3f + 0.12f * pulse);
        // With both options at their defaults the head grows from a quarter of 3 metres to the
        // whole, and to 3.3 at the peak of a pulse. The rotations apply from right to left: first
        // the facing, then the nod about `aim.side`, then the shake about the vertical.
        lion.Place({.at = at,
                    .size = LionSize() * TlK() * (0.25f + 0.75f * appeared) * (1 + 0.1f * pulse),
                    .rot = AngleAxis(shake, kUp) * AngleAxis(-8 * pulse, fx.aim.side) * facing});
        // The fade out ends at 1.35, just before the effect does at 1.4, so the head doesn't
        // vanish at a stroke.
        lion.Fade(Clamp01(fx.t / 0.1f) * Clamp01(1 - (fx.t - 1) / 0.35f));
        lion.Set("_Glow", 0.2f + 0.7f * pulse);
        return at;
    }

    // `at` is the head's place in this step, in the air; `Gd` brings the light and the dust down
    // to the ground beneath and ahead of it.
    static void Blast(Seq& fx, Vec3 at) {
        fx.Ground(TD_GLOW, {.at = Gd(at + fx.aim.dir * 0.6f, 0.06f),
                            .life = 0.5f,
                            .size = {0.4f, 2.4f},
                            .color = {1, 0.8f, 0.45f, 0.6f},
                            .fin = 0.05f});
        Dust(fx, Gd(at + fx.aim.dir * 1.2f, 0.2f), 0.9f, {0.3f, 0.9f}, fx.aim.dir * 3.5f);
        fx.Kick(fx.aim.dir, 5, 0.18f);
    }

    static void Burn(Seq& fx, Vec3 at) {
        // Taken from the same options as the head, so the flames stay around it at other sizes:
        // 0.25 * 3 = 0.75 metres by default. The pulse is left out.
        const float mane = 0.25f * LionSize() * TlK();
        fx.Bill(kFlameFilm.Film(), {.at = at + kUp * mane + InBall() * mane,
                                    .life = 0.5f,
                                    .size = {0.15f, 0.35f},
                                    .color = {1, 0.8f, 0.45f, 0.75f},
                                    .v = kUp * 0.8f - fx.aim.dir * 1.2f,
                                    .fps = 24});
    }
};

// ---- The voice

constexpr float kVoice = 0.45f;
// The waves leave at 0.47, 0.63 and 0.79, the first of them just after the roar at `kVoice`.
constexpr Series kWaves{.from = 0.47f, .every = 0.16f, .count = 3};

// Drawn once, at the first step. The sizes are shares of `radius`, so the circle grows with the
// skill's reach, while the glow on the hero keeps its own size.
void DrawRunes(Seq& fx, float radius) {
    fx.Ground(SC_RUNES, {.at = fx.aim.from,
                         .life = 1.6f,
                         .size = {0.28f * radius, 0.4f * radius},
                         .color = {1, 0.85f, 0.5f, 0.75f},
                         .fin = 0.15f,
                         .hold = 0.55f,
                         .spin = 35});
    fx.Bill(SC_GLOW, {.at = fx.aim.from + kUp,
                      .life = 0.5f,
                      .size = {0.3f, 0.7f},
                      .color = {1, 0.8f, 0.4f, 0.55f},
                      .fin = 0.3f});
    fx.Sound("sl_temple", {.priority = ZarnPrio::PlayerAction, .volume = 0.4f, .screen = false});
}

// `mouth` is 1.3 metres above the hero's position. The lion stands slightly ahead of it, and the
// short star lights up right on it.
void Roar(Seq& fx) {
    const Vec3 mouth = fx.aim.from + kUp * 1.3f;
    fx.Bill(SC_LION, {.at = mouth + fx.aim.dir * 0.25f,
                      .life = 1,
                      .size = {0.45f, 0.8f},
                      .color = {1, 0.93f, 0.7f},
                      .fin = 0.3f,
                      .hold = 0.45f});
    fx.Bill(SC_STAR, {.at = mouth,
                      .life = 0.15f,
                      .size = {0.4f, 0.8f},
                      .color = {1, 0.97f, 0.85f},
                      .fin = 0.03f});
    fx.Kick(kUp, 9, 0.55f);
    fx.Sound("sl_lion_roar");
    Log::Info("[BENCH] TLC31 GAM t={} frame={}", Format::Number(fx.t, "0.00"), Time::FrameCount());
}

// Each wave is fainter than the last: 0.85, 0.65 and 0.45 on the ground, 0.45, 0.35 and 0.25 in
// the air. With more than five waves both alphas would fall below zero.
void Wave(Seq& fx, int wave, float radius) {
    fx.Ground(SC_WAVE, {.at = Gd(fx.aim.from, 0.06f),
                        .life = 0.55f,
                        .size = {0.2f, 0.7f * radius},
                        .color = {1, 0.9f, 0.6f, 0.85f - 0.2f * wave},
                        .fin = 0.05f});
    fx.Bill(SC_WAVE, {.at = fx.aim.from + kUp * 1.1f,
                      .life = 0.45f,
                      .size = {0.25f, 0.5f * radius},
                      .color = {1, 0.9f, 0.6f, 0.45f - 0.1f * wave},
                      .fin = 0.05f});
}

void BreakGround(Seq& fx, float radius) {
    GroundCrack(fx, SC_CRACK, fx.aim.from, 1.6f, {0.25f * radius, 0.35f * radius});
    // The stones are 45 degrees apart and each may stray by 15, so two neighbours stay at least 15
    // degrees apart and no side is left bare.
    for (int stone = 0; stone < 8; ++stone) {
        const Vec3 outward = Compass(45.0f * stone + Roll(-15, 15)());
        fx.Bill(SC_DEBRIS, {.at = fx.aim.from + outward * (0.5f * radius) + kUp * 0.3f,
                            .life = 0.6f,
                            .size = {0.12f, 0.2f},
                            .color = {1, 0.95f, 0.85f, 0.9f},
                            .alpha = true,
                            .fin = 0.1f,
                            .spin = {-200, 200},
                            .v = outward * 2.2f + kUp * 1.4f});
    }
    // Four smaller blows a quarter turn apart, each pushing outward from the hero, so that things
    // around the ring are thrown away from the centre.
    for (const float degrees : {45.0f, 135.0f, 225.0f, 315.0f}) {
        const Vec3 outward = Compass(degrees);
        ZARN_WorldReact::Impact({.element = KIM,
                                 .force = HEAVY,
                                 .position = fx.aim.from + outward * (0.7f * radius),
                                 .direction = outward,
                                 .radius = 0.5f,
                                 .source = "TLC31"});
    }
}

}  // namespace

// Each call hands out a new GoldenLion, so two casts don't share a head or a facing.
EffectStep TlwLion() {
    return GoldenLion{};
}

// It keeps nothing of its own between steps: `fx` remembers what has already happened, and the
// radius is worked out again each time.
bool TlcSuTuHong(Seq& fx) {
    const float radius = fx.aim.Metres(1.6f);
    fx.BiasAt(fx.aim.from);
    if (fx.First()) {
        DrawRunes(fx, radius);
    }
    if (fx.Once(kVoice)) {
        Roar(fx);
    }
    for (const int wave : fx.Due(kWaves)) {
        Wave(fx, wave, radius);
        // The ground breaks with the first wave alone; the later two pass over the same crack.
        if (wave == 0) {
            BreakGround(fx, radius);
        }
    }
    return fx.t < 2.2f;
}

}  // namespace Orvessa::Keepwright::Skills
