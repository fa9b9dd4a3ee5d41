// A burning rock tumbles out of the sky, and the ground burns where it has struck.
#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/weight/camera_motion.hpp"
#include "engine/scene/time.hpp"
#include "skills/skill_bench.hpp"
#include "skills/thien_nhan/thien_nhan.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Seconds from the start of the cast, except TN_BURN, which counts from the hit. The order sky,
// fall, hit, end must hold, and Fall divides by the gap between TN_FALL and TN_HIT, so those two
// may not be equal.
constexpr float TN_SKY = 0.3f;
constexpr float TN_FALL = 0.35f;
constexpr float TN_HIT = 0.85f;
constexpr float TN_BURN = 4;
constexpr float TN_END = 4.8f;

// One cast of the meteor, called each frame until it returns false. Begin fills in the stone, its
// spin and its axis on the first call; the later stages only read them. The stone falls until
// TN_HIT, then lies where it struck and cools, while the fire around it burns on for longer.
struct Meteor {
    MA stone{};
    float spin = 0;  ///< degrees a second
    Vec3 axis = kUp;

    bool operator()(Seq& fx) {
        if (fx.First()) {
            fx.BiasAt(fx.aim.from);
            Begin(fx);
        }
        if (fx.Once(TN_SKY)) {
            LightTheSky(fx);
        }
        // The upper bound is excluded, so the share stays below 1 and no frame both drops the
        // stone and cools it.
        if (fx.t >= TN_FALL && fx.t < TN_HIT) {
            Fall(fx, (fx.t - TN_FALL) / (TN_HIT - TN_FALL));
        }
        if (fx.Once(TN_HIT)) {
            MeteorImpact(fx);
        }
        // Comes after the impact, so in the frame of the hit the stone is laid down first and then
        // given full heat and opacity by Cool.
        if (fx.t >= TN_HIT) {
            Cool(fx.t - TN_HIT);
            TnBurnTick(fx, fx.t - TN_HIT);
        }
        return fx.t < TN_END;
    }

private:
    /// High up, on the hero's side of the target.
    static Vec3 Start(const Aim& aim) { return aim.g - aim.dir * 4.5f + kUp * 9.0f; }

    void Begin(Seq& fx) {
        stone = MakeHotThing(fx, "TN_METEOR", "thien thach");
        stone.Set("_Tint", {0.9f, 0.3f, 0.1f});
        stone.Set("_Glow", 0.95f);
        // Rolled once and kept. Rolling them again in a later frame would make the stone jump to
        // another angle.
        spin = Roll(260, 420)();
        axis = Normalized(InBall());
        // The warning ring shrinks onto the target and lasts 0.9 s, just beyond the hit at 0.85 s.
        fx.Ground(N_WARN, {.at = fx.aim.g,
                           .life = 0.9f,
                           .size = {0.6f, 0.45f},
                           .color = {1, 0.25f, 0.12f, 0.7f},
                           .fin = 0.35f,
                           .hold = 0.95f,
                           .spin = 25});
        fx.Sound("tn_meteor_warn", {.priority = ZarnPrio::PlayerAction,
                                    .volume = 0.85f,
                                    .at = fx.aim.from,
                                    .screen = false});
    }

    // A glint where the stone will appear, and a second pulse on the ground. The glint lasts from
    // 0.3 to 0.42 s, so it covers the first moments of the fall, when the stone is still fading
    // in.
    static void LightTheSky(Seq& fx) {
        fx.Bill(N_GLOW, {.at = Start(fx.aim),
                         .life = 0.12f,
                         .size = {0.08f, 0.3f},
                         .color = {1, 0.55f, 0.2f, 0.9f},
                         .fin = 0.5f});
        fx.Ground(N_WARN, {.at = fx.aim.g,
                           .life = 0.25f,
                           .size = {0.47f, 0.5f},
                           .color = {1, 0.35f, 0.15f, 0.9f},
                           .fin = 0.3f});
        fx.Sound("tn_meteor_fall", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
    }

    /// `share` of the way; it gathers speed.
    void Fall(Seq& fx, float share) const {
        // Squaring makes the stone speed up: at 0.6 s half the time is gone, but it has come only
        // a quarter of the way.
        const float fallen = share * share;
        const Vec3 start = Start(fx.aim);
        const Vec3 end = Gd(fx.aim.g, 0.55f);
        const Vec3 at = Lerp(start, end, fallen);
        // Points back up the path. The trail, flames and smoke are set off along it, so they stay
        // behind the stone at whatever angle it comes in.
        const Vec3 behind = Normalized(start - end);
        stone.Place({.at = at,
                     .size = 0.35f + 0.45f * std::sqrt(share),
                     .rot = AngleAxis(fx.t * spin, axis)});
        // Fully visible after a sixth of the fall, about 0.08 s.
        stone.Fade(Clamp01(6 * share));
        stone.Set("_Heat", 1);
        // The trail and the scorch below it last a single frame and are drawn again on each call,
        // which is how they follow the stone.
        fx.Stretch(N_TRAIL, {.at = at + behind * 0.12f,
                             .life = kThisFrame,
                             .size = 0.26f,
                             .color = {1, 0.65f, 0.3f},
                             .d = behind,
                             .len = 1.1f + 0.9f * share,
                             .flipX = true});
        // Darkens and widens as the stone nears: its size goes from 0.14 to 0.38 and its opacity
        // from 0.25 to 0.7, both by distance fallen rather than by time.
        fx.Ground(N_SCORCH, {.at = fx.aim.g,
                             .life = kThisFrame,
                             .size = 0.14f + 0.24f * fallen,
                             .color = {0.15f, 0.12f, 0.1f, 0.25f + 0.45f * fallen},
                             .alpha = true});
        if (fx.Every(0.03f)) {
            fx.Bill(kFlameFilm.Film(), {.at = at + behind * 0.2f + InBall() * 0.1f,
                                        .life = {0.3f, 0.45f},
                                        .size = {0.34f, 0.1f},
                                        .color = {1, 0.72f, 0.45f, 0.95f},
                                        .fin = 0.1f,
                                        .v = behind * 1.5f});
            if (Random::Shared().Chance(0.6f)) {
                fx.Bill(kSmokeFilm.Film(), {.at = at + behind * 0.5f,
                                            .life = {0.9f, 1.3f},
                                            .size = {0.14f, 0.4f},
                                            .color = {0.12f, 0.11f, 0.1f, 0.45f},
                                            .fin = 0.1f,
                                            .rot = kAnyAngle,
                                            .v = behind * 0.8f + kUp * 0.3f});
            }
        }
    }

    // Runs once per cast. It counts the hit, sets the stone down 0.15 m above the ground at its
    // last angle, and sets off the flash, the marks, the smoke, the sounds and the impact. Nothing
    // moves the stone after this; Cool only fades it.
    void MeteorImpact(Seq& fx) const {
        const Vec3 at = fx.aim.g;
        ++ZARN_SkillBench::counts.TnHits;
        stone.Place({.at = Gd(at, 0.15f), .size = 0.8f, .rot = AngleAxis(fx.t * spin, axis)});
        Flash(fx, Gd(at, 0.3f));
        ScarTheGround(fx, Gd(at, 0.04f));
        for (int i = 0; i < 6; ++i) {
            fx.Bill(kSmokeFilm.Film(),
                    {.at = Gd(at, 0.39f) + Compass(kAnyAngle()) * Roll(0.1f, 0.4f)(),
                     .life = {1.6f, 2.3f},
                     .size = {0.18f, {0.5f, 0.7f}},
                     .color = {0.16f, 0.14f, 0.13f, 0.45f},
                     .fin = 0.1f,
                     .rot = kAnyAngle,
                     .v = kUp * Roll(0.6f, 1.1f)() + fx.aim.dir * 0.3f});
        }
        fx.Sound("tn_meteor_impact");
        // Held back 0.4 s, so that the loop comes in after the crash.
        fx.Sound("tn_lava_loop", {.priority = ZarnPrio::Nearby, .volume = 0.55f, .delay = 0.4f});
        // Calls CamImpulse directly, as this kick has a zoom besides its direction, strength and
        // length.
        ZARN_TLSkillFx::CamImpulse::Kick(
            {.direction = {fx.aim.dir.x, -1, 0}, .pixels = 10, .seconds = 0.28f, .zoom = 0.012f});
        Log::Info("[BENCH] TN156 CHAM t={} frame={}", Format::Number(fx.t, "0.00"),
                  Time::FrameCount());
        fx.Impact(HOA, SIGNATURE, Gd(at, 0.04f), 1.3f, "TN156");
    }

    static void Flash(Seq& fx, Vec3 at) {
        // Gives a new level direction on each call, at most `spread` degrees to either side of the
        // aim. Streaks and rocks so fly onward, the way the meteor was heading, instead of in a
        // full circle.
        const auto around = [&fx](float spread) {
            return AngleAxis(Roll(-spread, spread)(), kUp) * fx.aim.dir;
        };
        fx.Bill(N_GLOW, {.at = at,
                         .life = 0.09f,
                         .size = {0.12f, 0.2f},
                         .color = {1, 0.92f, 0.75f},
                         .fin = 0.02f});
        fx.Bill(kFireballFilm.Film(), {.at = at + kUp * 0.15f,
                                       .life = 0.7f,
                                       .size = {0.26f, 0.5f},
                                       .color = {1, 0.75f, 0.55f, 0.9f},
                                       .fin = 0.02f,
                                       .rot = kAnyAngle});
        for (int i = 0; i < 4; ++i) {
            fx.Stretch(N_TRAIL, {.at = at,
                                 .life = {0.18f, 0.3f},
                                 .size = {0.09f, 0.06f},
                                 .color = {1, 0.55f, 0.2f, 0.9f},
                                 .fin = 0.03f,
                                 .d = Normalized(around(40) + kUp * Roll(0.15f, 0.6f)()),
                                 .len = Roll(0.7f, 1.3f)()});
        }
        for (int i = 0; i < 7; ++i) {
            fx.Bill(N_ROCKS, {.at = at,
                              .life = {0.6f, 1},
                              .size = {{0.04f, 0.07f}, {0.04f, 0.06f}},
                              .alpha = true,
                              .fin = 0.01f,
                              .spin = {-400, 400},
                              .v = around(55) * Roll(1.8f, 3.2f)() + kUp * Roll(2, 3.5f)(),
                              .grav = true});
        }
    }

    // Lays the marks on the ground. The shock and the crack are moved forward along the aim, by
    // 0.2 and 0.35 m, so that the blow seems to carry on in its direction; crater and glow stay
    // centred.
    static void ScarTheGround(Seq& fx, Vec3 at) {
        fx.Ground(N_SHOCK, {.at = at + fx.aim.dir * 0.2f,
                            .life = 0.55f,
                            .size = {0.22f, 0.85f},
                            .color = {0.8f, 0.7f, 0.6f, 0.7f},
                            .alpha = true,
                            .fin = 0.04f});
        fx.Ground(N_CRATER, {.at = at,
                             .life = 4,
                             .size = {0.42f, 0.45f},
                             .alpha = true,
                             .fin = 0.02f,
                             .hold = 0.6f,
                             .rot = kAnyAngle});
        fx.Ground(N_CRACK, {.at = at + fx.aim.dir * 0.35f,
                            .life = 2.8f,
                            .size = {0.5f, 0.55f},
                            .color = {1, 0.9f, 0.85f, 0.95f},
                            .alpha = true,
                            .fin = 0.03f,
                            .hold = 0.5f,
                            .rot = 45 - ScreenAng(fx.aim.dir)});
        fx.Ground(N_GLOW, {.at = at,
                           .life = 2.8f,
                           .size = {0.55f, 0.6f},
                           .color = {1, 0.4f, 0.12f, 0.45f},
                           .fin = 0.02f});
    }

    /// `since` the impact, as below.
    void Cool(float since) const {
        // Equals 1.6 + 0.8, the moment the fade below reaches 0. Keep them in step, or the stone
        // will vanish while still visible.
        constexpr float kGone = 2.4f;
        if (since >= kGone) {
            stone.Hide();
            return;
        }
        // The heat goes first. It falls evenly to 0 at 1.8 s, while the stone stays solid until
        // 1.6 s. At 0.9 s it is half as hot and fully there; at 2 s it is cold and half faded.
        stone.Fade(1 - Clamp01((since - 1.6f) / 0.8f));
        stone.Set("_Heat", 1 - Clamp01(since / 1.8f));
    }

    static void TnBurnTick(Seq& fx, float since) {
        // Full for the first 3 s after the hit, then falls over the last one: 0.5 at 3.5 s. The
        // effect ends at 3.95 s after the hit, with 0.05 left.
        const float left = 1 - Clamp01(since - (TN_BURN - 1));
        const Vec3 at = fx.aim.g;
        constexpr Roll kAside{-0.25f, 0.25f};
        fx.Ground(N_GLOW, {.at = at,
                           .life = kThisFrame,
                           .size = 0.42f,
                           .color = {1, 0.45f, 0.15f,
                                     left * (0.18f + 0.12f * PerlinNoise(8 * fx.t, 1.7f))}});
        if (since > 0.25f && fx.Every(0.05f)) {
            // The floor of 0.4 keeps the smallest flame at 0.072, still above the 0.06 it shrinks
            // to, so a late flame never grows instead.
            const float size = std::max(left, 0.4f) * Roll(0.18f, 0.26f)();
            fx.Bill(kFlameFilm.Film(), {.at = at + Compass(kAnyAngle()) * Roll(0.05f, 0.35f)(),
                                        .life = {0.55f, 0.85f},
                                        .size = {size, 0.06f},
                                        .color = {1, 0.75f, 0.5f, 0.85f},
                                        .fin = 0.15f,
                                        .v = kUp * Roll(0.9f, 1.4f)()});
        }
        if (fx.Every(0.14f)) {
            fx.Bill(kSmokeFilm.Film(),
                    {.at = at + Vec3(kAside(), Roll(0.9f, 1.3f)(), kAside()),
                     .life = {1.8f, 2.4f},
                     .size = {0.16f, {0.5f, 0.65f}},
                     .color = {0.13f, 0.12f, 0.11f, 0.35f * std::max(left, 0.3f)},
                     .fin = 0.15f,
                     .rot = kAnyAngle,
                     .v = {0.12f, Roll(0.8f, 1.1f)(), 0.05f}});
        }
        if (fx.Every(0.09f)) {
            fx.Bill(N_EMBER, {.at = at + kUp * Roll(0.3f, 0.9f)(),
                              .life = {0.7f, 1.1f},
                              .size = {0.06f, 0.02f},
                              .color = {1, 0.7f, 0.35f, 0.9f * left},
                              .spin = 200,
                              .v = kUp * Roll(1.2f, 2)() + InBall() * 0.4f});
        }
    }
};

}  // namespace

// Hands out a fresh Meteor each time, so every cast starts with its own stone, spin and axis.
EffectStep TnMeteor() {
    return Meteor{};
}

}  // namespace Orvessa::Keepwright::Skills
