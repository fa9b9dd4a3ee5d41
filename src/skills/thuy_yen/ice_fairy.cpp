// A fairy of ice rises behind the hero and swings once. The wave of her cut runs along a line and
// raises spikes of ice, which burst a second later.
#include "core/easing.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/thuy_yen/thuy_yen.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How tall she is, in metres.
constexpr NumberOption FairySize{"-zarntyfairy", 4.4f};
/// Turns her, in degrees.
constexpr NumberOption FairyYaw{"-zarntyyaw", 0};

// The wave sets off with the cut and runs until 0.95. The shattering at 1.6 must stay later than
// that, as it needs the complete list of spikes.
constexpr float kCut = 0.45f;
constexpr float kWaveSeconds = 0.5f;
constexpr float kShatter = 1.6f;
constexpr int kSpikes = 9;
constexpr Color kShard{0.9f, 0.97f, 1, 0.85f};

// Keeps what must last between frames: the figure that Summon makes and MoveFairy poses, and the
// spikes that RaiseSpike records and Shatter breaks.
struct IceFairy {
    MA fairy{};
    std::vector<Vec3> spikes{};

    bool operator()(Seq& fx) {
        const float length = fx.aim.Metres(3);
        fx.BiasAt(fx.aim.from + fx.aim.dir * (0.35f * length));
        if (fx.First()) {
            Summon(fx);
        }
        if (fx.t < 0.5f && fx.Every(0.06f)) {
            Gather(fx);
        }
        MoveFairy(fx);
        if (fx.Once(kCut)) {
            Cut(fx, length);
        }
        // The end is checked against the time of the frame before, so the frame that steps over
        // 0.95 still runs. From 0.94 to 0.96, for example, the wave is clamped to its full way and
        // the last spikes can still rise.
        if (fx.t >= kCut && fx.t0 < kCut + kWaveSeconds) {
            RunWave(fx, length);
        }
        if (fx.Once(kShatter)) {
            Shatter(fx);
        }
        if (fx.Every(0.12f, {.from = 0.9f, .to = 2.6f})) {
            DriftPetal(fx, length);
        }
        return fx.t < 3;
    }

private:
    static float Width() { return 2.4f * ZARN_World3D::Mpc(); }

    void Summon(Seq& fx) {
        fairy = MakeMA(fx, "TY_FAIRY", "ZARN_W3DFxPhantom");
        fairy.Tint({0.35f, 0.65f, 1});
        fx.Ground(TY_SEAL, {.at = fx.aim.from,
                            .life = 1.6f,
                            .size = {0.3f, 0.55f},
                            .color = {0.85f, 0.95f, 1, 0.75f},
                            .fin = 0.15f,
                            .hold = 0.5f,
                            .spin = 40});
        fx.Ground(TY_GLOW, {.at = fx.aim.from,
                            .life = 0.9f,
                            .size = {0.4f, 0.8f},
                            .color = {0.6f, 0.85f, 1, 0.4f},
                            .fin = 0.3f});
        fx.Sound("ty_fairy_on",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.85f, .screen = false});
    }

    /// Ribbons and petals swirl in towards the hero.
    static void Gather(Seq& fx) {
        // The starting point circles the hero at 900 degrees a second, two and a half turns, with
        // up to 60 degrees of scatter. The speed below is a multiple of the gap to the hero, so it
        // points inwards from wherever the piece starts.
        const float angle = Roll(0, 60)() + 900 * fx.t;
        const Vec3 at = fx.aim.from + Compass(angle) * 0.7f + kUp * Roll(0.3f, 1.6f)();
        fx.Bill(Random::Shared().Chance(0.6f) ? TY_PETALS : TY_RIBBON,
                {.at = at,
                 .life = 0.6f,
                 .size = {0.08f, 0.16f},
                 .color = {1, 0.92f, 0.96f, 0.8f},
                 .alpha = true,
                 .fin = 0.2f,
                 .rot = angle,
                 .spin = 200,
                 .v = (fx.aim.from + kUp - at) * 1.2f + kUp * 0.4f});
    }

    void MoveFairy(Seq& fx) const {
        // Without a figure the rest of the effect still plays: wave, spikes and sounds don't
        // depend on her.
        if (!fairy) {
            return;
        }
        // She rises until 0.4, swings in the 0.2 seconds after the cut and leaves between 1 and
        // 1.5. The eased values get arguments outside 0 to 1, such as -2.25 for the swing at the
        // start, so Smooth has to hold still beyond its ends.
        const float risen = Easing::Smooth(fx.t / 0.4f);
        const float swung = Easing::Smooth((fx.t - kCut) / 0.2f);
        const float gone = Clamp01(2 * (fx.t - 1));
        // She stands 0.7 behind the hero. Her height goes from -1.2 to 0.15 as she rises, and
        // drifts up to 0.4 while she leaves.
        const Vec3 at =
            fx.aim.from - fx.aim.dir * 0.7f + kUp * (1.35f * risen - 1.2f + 0.25f * gone);
        // She is fully there at 0.25 seconds. At 1.25 half of her is gone, so alpha is 0.5 and the
        // fade below gets 0.4.
        const float alpha = Clamp01(4 * fx.t) * (1 - gone);
        if (alpha <= 0.01f) {
            fairy.Hide();
            return;
        }
        // The swing turns her from 25 degrees on one side of the aim to 25 on the other, with
        // FairyYaw added to both.
        fairy.Place({.at = at,
                     .size = (0.85f + 0.15f * risen) * FairySize(),
                     .rot = LookRotation(fx.aim.dir) * Euler(0, FairyYaw() + 50 * swung - 25, 0),
                     .feet = true});
        fairy.Fade(0.8f * alpha);
        // Jumps to 0.3 at the cut and dies away: 0.2 seconds later it is about 0.09.
        fairy.Set("_Burst", fx.t < kCut ? 0 : 0.3f * std::exp(-6 * (fx.t - kCut)));
        if (gone > 0 && fx.Every(0.04f)) {
            fx.Bill(TY_PETALS,
                    {.at = at + kUp * Roll(0.5f, FairySize())() + fx.aim.side * Roll(-0.6f, 0.6f)(),
                     .life = 1,
                     .size = {0.1f, 0.18f},
                     .color = {1, 0.9f, 0.95f, 0.75f},
                     .alpha = true,
                     .fin = 0.15f,
                     .spin = 120,
                     .v = kUp * 0.6f + fx.aim.side * Roll(-0.4f, 0.4f)()});
        }
    }

    static void Cut(Seq& fx, float length) {
        Log::Info("[BENCH] TY117 TIEN TU CHEM t={} frame={}", Format::Number(fx.t, "0.00"),
                  Time::FrameCount());
        fx.Impact(BANG, SIGNATURE, fx.aim.from + fx.aim.dir * (0.55f * length), 0.5f * length,
                  "TY117");
        fx.Bill(TY_STAR, {.at = fx.aim.from + kUp * 1.3f + fx.aim.dir * 0.4f,
                          .life = 0.18f,
                          .size = {0.2f, 0.4f},
                          .color = {0.95f, 0.98f, 1},
                          .fin = 0.03f,
                          .rot = 15});
        fx.Sound("ty_ice_slash", {.priority = ZarnPrio::PlayerAction});
    }

    static float WaveShare(float time) { return Clamp01((time - kCut) / kWaveSeconds); }

    void RunWave(Seq& fx, float length) {
        const float share = WaveShare(fx.t);
        const Vec3 head = fx.aim.from + fx.aim.dir * (Easing::Smooth(share) * length) + kUp * 0.55f;
        const float rot = ScreenAng(fx.aim.dir);
        // The wave pales on its way, from an alpha of 0.8 to 0.48.
        fx.Bill(TY_WAVE, {.at = head,
                          .life = kThisFrame,
                          .size = Metres(0.75f * Width()),
                          .color = {0.7f, 0.88f, 1, 0.8f * (1 - 0.4f * share)},
                          .rot = rot + 180});
        if (fx.Every(0.03f)) {
            fx.Bill(TY_RIBBON, {.at = head - fx.aim.dir * 0.3f,
                                .life = 0.35f,
                                .size = {0.15f, 0.3f},
                                .color = {0.8f, 0.93f, 1, 0.45f},
                                .alpha = true,
                                .fin = 0.1f,
                                .rot = rot});
        }
        // Keeps 0.3 behind the head of the wave, turned into a share of the length, so the length
        // must not be 0. With a length of 6 it runs from -0.05, where no spike has been passed, to
        // 0.95, where floor(8.55) + 1 gives all nine.
        const auto risen = [length](float time) {
            return Easing::Smooth(WaveShare(time)) - 0.3f / length;
        };
        for (const int spike : Passed(fx, kSpikes, risen)) {
            RaiseSpike(fx, spike, length);
        }
    }

    void RaiseSpike(Seq& fx, int number, float length) {
        // Numbers 3 to 6 are the tall ones, so the row swells in its middle.
        const bool isTall = number >= 3 && number < 7;
        const float size = Roll(0.24f, 0.34f)() * (isTall ? 1.15f : 0.9f);
        // Even numbers go to one side of the line and odd ones to the other, at least 0.12 of the
        // width away from it.
        const float aside = Roll(0.12f, 0.35f)() * Width() * (number % 2 == 0 ? 1.0f : -1.0f);
        // The 0.4 outweighs the lag of 0.3 in RunWave, so a spike comes up just ahead of the wave.
        // With a length of 6, spike 3 rises when the head is at 2.3, and its foot is at 2.4.
        const Vec3 foot =
            fx.aim.from + fx.aim.dir * (length / kSpikes * number + 0.4f) + fx.aim.side * aside;
        // A picture is placed by its middle. Lifting it by 0.42 of its height, not by half, sinks
        // the base a little into the ground.
        const Vec3 at = Gd(foot, 0.42f * size * SZ());
        spikes.push_back(at);
        fx.Bill(TY_SPIKE, {.at = at,
                           .life = 1.25f,
                           .size = {0.3f * size, size},
                           .color = {0.4f, 0.7f, 1, 0.65f},
                           .alpha = true,
                           .fin = 0.04f,
                           .hold = 0.85f});
        fx.Ground(TY_FROST, {.at = foot,
                             .life = 2.4f,
                             .size = {0.25f, 0.42f},
                             .color = {0.85f, 0.95f, 1, 0.7f},
                             .fin = 0.08f,
                             .hold = 0.6f,
                             .rot = kAnyAngle});
        fx.Bill(TY_SHARDS, {.at = Gd(foot, 0.4f),
                            .life = 0.5f,
                            .size = {0.1f, 0.22f},
                            .color = kShard,
                            .fin = 0.05f,
                            .v = kUp * 1.2f});
        // Only spikes 0, 3 and 6 are heard, or nine sounds would pile up within half a second.
        if (number % 3 == 0) {
            fx.Sound("ty_ice_erupt", {.volume = 0.7f});
        }
    }

    void Shatter(Seq& fx) const {
        // Runs over the spikes that did rise. If there are none, only the sound is left.
        for (const Vec3 spike : spikes) {
            for (int shard = 0; shard < 2; ++shard) {
                fx.Bill(TY_SHARDS,
                        {.at = Gd(spike, Roll(0.3f, 0.8f)()),
                         .life = {0.5f, 0.8f},
                         .size = {0.08f, 0.14f},
                         .color = kShard,
                         .fin = 0.02f,
                         .spin = {-400, 400},
                         .v = Compass(kAnyAngle()) * Roll(0.8f, 1.6f)() + kUp * Roll(1, 2)(),
                         .grav = true});
            }
            fx.Bill(TY_FROST, {.at = Gd(spike, 0.3f),
                               .life = 0.8f,
                               .size = {0.15f, 0.35f},
                               .color = {0.9f, 0.96f, 1, 0.4f},
                               .alpha = true,
                               .fin = 0.1f,
                               .v = kUp * 0.3f});
        }
        fx.Sound("ty_ice_erupt", {.priority = ZarnPrio::Nearby, .volume = 0.45f, .screen = false});
    }

    static void DriftPetal(Seq& fx, float length) {
        constexpr Roll kAside{-0.2f, 0.2f};
        fx.Bill(TY_PETALS,
                {.at = fx.aim.from + fx.aim.dir * Roll(0.3f, length)() +
                       fx.aim.side * (Roll(-0.4f, 0.4f)() * Width()) + kUp * Roll(0.2f, 1.2f)(),
                 .life = 1.1f,
                 .size = {0.06f, 0.11f},
                 .color = {1, 0.92f, 0.96f, 0.55f},
                 .alpha = true,
                 .fin = 0.2f,
                 .spin = 90,
                 .v = {kAside(), -0.25f, kAside()}});
    }
};

}  // namespace

// Each call gives a new object without a figure or spikes; Summon and RaiseSpike fill it as the
// effect plays.
EffectStep TyBangTam() {
    return IceFairy{};
}

}  // namespace Orvessa::Keepwright::Skills
