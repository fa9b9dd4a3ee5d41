// The sect's burning spears: one that is thrust, and one that falls from the sky.
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/thien_nhan/thien_nhan.hpp"
#include "skills/toolkit/live_shapes.hpp"
#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- A burning spear shoots over the hero's shoulder, and through the target

namespace {

/// When the spear strikes.
constexpr NumberOption HitAt{"-zarntn143hit", 0.42f};

// Fly divides by this, so it must stay above 0. A longer flight makes the spear leave earlier and
// does not move the hit.
constexpr float kFlight = 0.16f;

// The spear and its trail are made in Begin on the first step and moved by Fly on all steps, while
// Pierce adds the one-time blow. Both members are empty until Begin has run, so it has to come
// before Fly.
struct SpearThrust {
    MA spear{};
    Trail trail{};

    bool operator()(Seq& fx) {
        const float hitAt = HitAt();
        fx.aim.Follow();
        fx.BiasAt(fx.aim.Along(0.5f));
        if (fx.First()) {
            Begin(fx);
        }
        // Fly counts from the hit and not from the start, so changing the option shifts the whole
        // flight without touching the numbers in it.
        Fly(fx, fx.t - hitAt);
        if (fx.Once(hitAt)) {
            Pierce(fx);
        }
        return fx.t < hitAt + 1.1f;
    }

private:
    void Begin(Seq& fx) {
        fx.Sound("tn_meteor_warn", {.priority = ZarnPrio::PlayerAction, .volume = 0.6f});
        fx.Bill(Q_SUN, {.at = fx.aim.from - fx.aim.dir * 0.5f + kUp * 1.5f,
                        .life = 1,
                        .size = Metres(0.35f, 0.6f),
                        .color = {1, 0.6f, 0.5f, 0.75f},
                        .fin = 0.2f,
                        .hold = 0.5f});
        spear = MakeTnSpear(fx, /*glow=*/1.6f);
        trail = MakeTrail(fx, {1, 0.35f, 0.2f, 0.9f}, /*width=*/0.18f, /*mostPoints=*/12);
    }

    /// `since` the hit, so below 0 before it.
    void Fly(const Seq& fx, float since) {
        // Must be longer than kFlight if the spear is to be seen waiting at the shoulder; the
        // difference, 0.09 s here, is the wait.
        constexpr float kShowsBefore = 0.25f;
        // Adding 1 makes the flight end, not start, at the hit. At 0.04 s before it, -0.04 / 0.16
        // + 1 gives 0.75.
        const float flown = Clamp01(since / kFlight + 1);
        // Stays 0 until 0.15 s after the hit and is 1 from 0.45 s on, when isSeen turns false and
        // the spear is hidden.
        const float dissolved = Clamp01((since - 0.15f) / 0.3f);
        const bool isSeen = since > -kShowsBefore && dissolved < 1;
        const Vec3 shoulder = fx.aim.from + kUp * 1.05f + fx.aim.dir * 0.2f;
        const Vec3 beyond = fx.aim.g + kUp * 0.7f + fx.aim.dir * 0.9f;
        // Both ends come from the current aim, so the path shifts with it in mid-flight. With
        // `flown` at 0.75 the tip has done 0.56 of the way, and the rest goes by in the last 0.04
        // s.
        const Vec3 tip = Lerp(shoulder, beyond, flown * flown);
        if (isSeen) {
            PlaceTnSpear(spear, tip, /*size=*/2.2f, fx.aim.dir);
            // The fade and "_Dis" run from the same number, so the spear thins out as it
            // dissolves.
            spear.Fade(0.9f * (1 - dissolved));
            spear.Set("_Dis", dissolved);
        } else {
            spear.Hide();
        }
        // Without the test on `flown`, the trail would already be lit while the spear hangs still
        // at the shoulder.
        trail.Push(tip, isSeen && flown > 0 ? 1 - dissolved : 0);
    }

    static void Pierce(Seq& fx) {
        const Aim& aim = fx.aim;
        Log::Info("[BENCH] TN143 XUYEN t={}", Format::Number(fx.t, "0.00"));
        // Lies along the same direction as the spear but is its own short-lived picture, gone 0.35
        // s after the hit while the spear is still dissolving.
        fx.Stretch(Q_THRUST, {.at = aim.from + kUp * 0.9f + aim.dir * 0.3f,
                              .life = 0.35f,
                              .size = {0.25f, 0.32f},
                              .color = {1, 0.75f, 0.6f, 0.95f},
                              .fin = 0.03f,
                              .d = aim.dir,
                              .len = Distance(aim.from, aim.g) + 0.8f});
        TnkBurst(fx, aim.g, /*radius=*/0.8f, /*power=*/0.9f);
        TnkFlames(fx, aim.g, /*radius=*/0.35f, /*count=*/4,
                  {.born = 0.3f, .grown = 0.6f, .life = 0.9f});
        fx.Kick(aim.dir, 6, 0.18f);
        fx.Impact(HOA, MEDIUM, aim.g, 0.5f, "TN143");
        fx.Sound("tn_meteor_impact", {.volume = 0.7f});
    }
};

}  // namespace

EffectStep TnTanDuong() {
    return SpearThrust{};
}

// ---- Fire rains from a cloud, and then a giant spear comes down out of it

namespace {

/// When the spear begins to fall.
constexpr NumberOption FallAt{"-zarntn149fall", 0.9f};

constexpr float kFall = 0.22f;
// Metres above the ground. The cloud hangs here, the streaks of Rain start here and are just as
// long, and the spear starts 1.2 m higher, so one change moves them together.
constexpr float kCloudHeight = 4.2f;

// Gather makes the cloud, the seal, the spear and its trail, Rain drops fire until the spear sets
// out, Fall moves the spear at each step, and Land deals the blow. All of the timing hangs on two
// moments, fallsAt and hitAt.
struct FallingSpear {
    MA spear{};
    Trail trail{};

    bool operator()(Seq& fx) {
        const float fallsAt = FallAt();
        const float hitAt = fallsAt + kFall;
        const float radius = 0.85f * fx.aim.Metres(/*leastCells=*/1.6f);
        fx.aim.Follow();
        fx.BiasAt(fx.aim.g);
        if (fx.First()) {
            Gather(fx, radius, hitAt);
        }
        // The time is tested first, so the rain ends at the moment the spear starts down.
        if (fx.t < fallsAt && fx.Every(0.12f)) {
            Rain(fx, radius);
        }
        Fall(fx, fx.t - fallsAt);
        if (fx.Once(hitAt)) {
            Land(fx, radius);
        }
        // Small flames keep breaking out for 1.2 s after the landing, within 0.8 of the radius.
        if (fx.Every(0.09f, {.from = hitAt, .to = hitAt + 1.2f})) {
            TnkFlames(fx, fx.aim.g, 0.8f * radius, /*count=*/2);
        }
        // The spear is gone 1 s after the landing, so the effect outlives it by 0.6 s.
        return fx.t < hitAt + 1.6f;
    }

private:
    void Gather(Seq& fx, float radius, float hitAt) {
        fx.Sound("tn_meteor_warn", {.priority = ZarnPrio::PlayerAction});
        // This life is counted from the first step, so it is built on hitAt: the cloud is still
        // there when the spear comes out of it, however late the option sets the fall.
        fx.Ground(Q_CLOUD, {.at = Gd(fx.aim.g, kCloudHeight),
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
        // This one point serves both the streak and the fire, so the fire starts right where the
        // streak meets the ground.
        const Vec3 at = Gd(fx.aim.g + InBall() * (0.6f * radius));
        // It starts at the cloud and points straight down for the full height of the cloud, and so
        // ends on the ground.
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
        // 0 until the spear sets out and 1 from the landing on, so afterwards it stands where it
        // struck.
        const float fallen = Clamp01(since / kFall);
        // How much of the spear is left: all of it until 0.5 s after the landing, half at 0.75 s,
        // and nothing at 1 s.
        const float left = 1 - Clamp01(2 * (since - kFall - 0.5f));
        // Squared, so the spear falls faster and faster. It drops from 5.4 m to 0.1 m above the
        // aim, and halfway through the time, at 0.11 s, it is still about 4.1 m up.
        const Vec3 tip =
            Lerp(Gd(fx.aim.g, kCloudHeight + 1.2f), fx.aim.g + kUp * 0.1f, fallen * fallen);
        const bool isSeen = since > -kShowsBefore && left > 0.01f;
        if (isSeen) {
            // The direction need not have a length of 1, since PlaceTnSpear normalizes it. 0.4
            // forward against 3 down leans the spear by about 8 degrees.
            PlaceTnSpear(spear, tip, /*size=*/3.6f, fx.aim.dir * 0.4f - kUp * 3.0f);
            // The second factor fades the spear in before it falls: 0 at 0.35 s ahead, 0.5 at
            // 0.175 s, and 1 as it sets out.
            spear.Fade(left * Clamp01(since / kShowsBefore + 1));
            spear.Set("_Dis", 1 - left);
        } else {
            spear.Hide();
        }
        // Half of the length of 3.6 m is 1.8, so the trail comes from about the middle of the
        // spear and not from its tip. It is lit only during the fall, and goes dark once `fallen`
        // reaches 1.
        trail.Push(tip + kUp * 1.8f, isSeen && fallen > 0 && fallen < 1 ? 1.0f : 0.0f);
    }

    static void Land(Seq& fx, float radius) {
        const Vec3 at = fx.aim.g;
        Log::Info("[BENCH] TN149 CU THUONG t={}", Format::Number(fx.t, "0.00"));
        TnkBurst(fx, at, 1.1f * radius, /*power=*/1.4f);
        SpawnRocks(fx, at, /*count=*/9, /*power=*/1.1f);
        // Gather's seal lies at 0.04 and still lives for half a second after the landing. This one
        // lies 5 mm higher, so the two do not share a plane and flicker.
        fx.Ground(Q_SEAL, {.at = Gd(at, 0.045f),
                           .life = 0.6f,
                           .size = Metres(0.9f * radius, 1.3f * radius),
                           .color = {1, 0.75f, 0.6f, 0.9f},
                           .fin = 0.02f});
        FireRing(fx, at, 0.85f * radius, /*count=*/12,
                 {.born = 0.28f, .grown = {0.7f, 1.1f}, .life = {0.9f, 1.4f}, .alpha = 0.95f});
        // Six puffs, 60 degrees apart, start close to the spear and roll outwards at 1.6 m/s.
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

EffectStep TnVanLong() {
    return FallingSpear{};
}

}  // namespace Orvessa::Keepwright::Skills
