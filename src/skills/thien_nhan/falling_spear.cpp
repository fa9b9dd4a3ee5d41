// Fire rains from a cloud, and then a giant spear comes down out of it.
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/thien_nhan/effects.hpp"
#include "skills/thien_nhan/fire_kit.hpp"
#include "skills/toolkit/rocks.hpp"
#include "skills/toolkit/trail.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the spear begins to fall.
constexpr NumberOption FallAt{"-zarntn149fall", 0.9f};

// Seconds from the start of the fall to the landing. With the default option the spear lands at
// 1.12 on the effect's clock.
constexpr float kFall = 0.22f;
constexpr float kCloudHeight = 4.2f;

// One cast, run once a frame. Gather makes the spear and its trail in the first frame, and Fall
// then moves both by the clock. The times all derive from FallAt, so the option shifts the whole
// sequence together.
struct FallingSpear {
    MA spear{};
    Trail trail{};

    bool operator()(Seq& fx) {
        const float fallsAt = FallAt();
        const float hitAt = fallsAt + kFall;
        // At least 1.6 cells, then cut to 85%. The drawing and the impact share this value.
        const float radius = 0.85f * fx.aim.Metres(/*leastCells=*/1.6f);
        // Brings the aim up to date before anything reads it, so the spear comes down where the
        // target is now and not where it was when the cast began.
        fx.aim.Follow();
        fx.BiasAt(fx.aim.g);
        if (fx.First()) {
            Gather(fx, radius, hitAt);
        }
        if (fx.t < fallsAt && fx.Every(0.12f)) {
            Rain(fx, radius);
        }
        // Called in each frame, also long before the fall, since it is what keeps the spear hidden
        // until then.
        Fall(fx, fx.t - fallsAt);
        if (fx.Once(hitAt)) {
            Land(fx, radius);
        }
        if (fx.Every(0.09f, {.from = hitAt, .to = hitAt + 1.2f})) {
            TnkFlames(fx, fx.aim.g, 0.8f * radius, /*count=*/2);
        }
        // Leaves time for the flames, which burn for 1.2 seconds after the landing.
        return fx.t < hitAt + 1.6f;
    }

private:
    void Gather(Seq& fx, float radius, float hitAt) {
        fx.Sound("tn_meteor_warn", {.priority = ZarnPrio::PlayerAction});
        // Made at time 0, so a life of hitAt plus 0.8 lets the cloud outlast the landing whatever
        // the option says. The seal below does the same with 0.5.
        fx.Bill(Q_CLOUD, {.at = Gd(fx.aim.g, kCloudHeight),
                          .life = hitAt + 0.8f,
                          .size = Metres(0.5f * radius, 1.2f * radius),
                          .color = {1, 0.55f, 0.5f, 0.75f},
                          .alpha = true,
                          .fin = 0.25f,
                          .hold = 0.7f,
                          .spin = 70});
        fx.Ground(Q_SEAL, {.at = Gd(fx.aim.g, 0.04f),
                           .life = hitAt + 0.5f,
                           .size = Metres(0.5f * radius, 0.95f * radius),
                           .color = {1, 0.55f, 0.45f, 0.5f},
                           .fin = 0.2f,
                           .hold = 0.8f,
                           .spin = -40});
        spear = MakeTnSpear(fx, /*glow=*/2.2f);
        trail = MakeTrail(fx, {1, 0.4f, 0.25f}, /*width=*/0.4f, /*mostPoints=*/12);
    }

    static void Rain(Seq& fx, float radius) {
        // A point in a ball, brought down to the ground, so the fire falls more thickly near the
        // middle than at the edge.
        const Vec3 at = Gd(fx.aim.g + InBall() * (0.6f * radius));
        // The streak starts at the cloud and its length is the cloud's height, so it just reaches
        // the ground where the fire starts.
        fx.Stretch(Q_THRUST, {.at = Gd(at, kCloudHeight),
                              .life = 0.12f,
                              .size = {0.08f, 0.1f},
                              .color = {1, 0.55f, 0.45f, 0.85f},
                              .fin = 0.05f,
                              .d = -kUp,
                              .len = kCloudHeight});
        TnFire(fx, at, {.born = 0.33f, .grown = 0.77f, .life = 0.5f, .alpha = 0.8f});
    }

    /// `since` it began to fall, so below 0 before that.
    void Fall(const Seq& fx, float since) {
        constexpr float kShowsBefore = 0.35f;
        const float fallen = Clamp01(since / kFall);
        // Stays at 1 until half a second after the landing, then sinks to 0 over another half
        // second, from 1.62 to 2.12 by default.
        const float left = 1 - Clamp01(2 * (since - kFall - 0.5f));
        // The tip waits 1.2 above the cloud and speeds up on the way: at half the time it has
        // covered a quarter of the path.
        const Vec3 tip = Lerp(Gd(fx.aim.g, kCloudHeight + 1.2f), fx.aim.g, fallen * fallen);
        const bool isSeen = since > -kShowsBefore && left > 0.01f;
        if (isSeen) {
            PlaceTnSpear(spear, tip, /*size=*/3.6f, fx.aim.dir * 0.4f - kUp * 3.0f);
            // Fades in over the 0.35 seconds before the fall: since is -0.35 at the start, which
            // gives 0, and 0 when it drops, which gives 1.
            spear.Fade(left * Clamp01(since / kShowsBefore + 1));
            spear.Set("_Dis", 1 - left);
        } else {
            spear.Hide();
        }
        // Pushed in each frame so that the trail can die away, but with 1 only while the spear is
        // really moving. The point is 1.8 above the tip, half the spear's size.
        trail.Push(tip + kUp * 1.8f, isSeen && fallen > 0 && fallen < 1 ? 1.0f : 0.0f);
    }

    static void Land(Seq& fx, float radius) {
        const Vec3 at = fx.aim.g;
        Log::Info("[BENCH] TN149 CU THUONG t={}", Format::Number(fx.t, "0.00"));
        TnkBurst(fx, at, 1.1f * radius, /*power=*/1.4f);
        SpawnRocks(fx, at, /*count=*/9, /*power=*/1.1f);
        fx.Ground(Q_SEAL, {.at = Gd(at, 0.045f),
                           .life = 0.6f,
                           .size = Metres(0.9f * radius, 1.3f * radius),
                           .color = {1, 0.75f, 0.6f, 0.9f},
                           .fin = 0.02f});
        // Twelve fires just inside the radius, with mixed sizes and lives so that the ring does
        // not go out all at once.
        FireRing(fx, at, 0.85f * radius, /*count=*/12,
                 {.born = 0.28f, .grown = {0.7f, 1.1f}, .life = {0.9f, 1.4f}, .alpha = 0.95f});
        // Six puffs, 60 degrees apart, drift outwards along the ground.
        for (int i = 0; i < 6; ++i) {
            const Vec3 outward = Compass(60.0f * i);
            fx.Bill(kSmokeFilm.Film(), {.at = at + outward * 0.3f + kUp * 0.2f,
                                        .life = 1.3f,
                                        .size = {0.2f, 0.55f},
                                        .color = {0.2f, 0.15f, 0.13f, 0.55f},
                                        .v = outward * 1.6f + kUp * 0.3f});
        }
        fx.Kick(fx.aim.dir, 11, 0.3f);
        fx.Impact(HOA, SIGNATURE, at, radius, "TN149");
        fx.Sound("tn_meteor_impact");
        fx.Sound("tn_lava_crack", {.volume = 0.7f, .delay = 0.05f});
    }
};

}  // namespace

// Each call gives a new FallingSpear, so casts do not share a spear or a trail.
EffectStep TnVanLong() {
    return FallingSpear{};
}

}  // namespace Orvessa::Keepwright::Skills
