// A dragon weaves along the ground to the target, where a hammer comes down.
#include "effects/weight/hit_stop.hpp"
#include "skills/spear/dash_dragon.hpp"
#include "skills/thien_vuong/thien_vuong.hpp"
#include "skills/toolkit/live_shapes.hpp"
#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr float kSetsOut = 0.1f;
// The dragon reaches the end of its path at 0.6 seconds, so it waits there until this blow.
constexpr float kBoom = 0.75f;
constexpr float kSecondBoom = 0.93f;

// The first step makes the actors and trails, and the later ones move and fade them, so the same
// object has to take every step of one ride.
struct DragonRide {
    MA head{};
    MA hammer{};
    Trail body{};
    Trail body2{};
    // On the ground, where the last furrow was drawn.
    Vec3 lastCrack{0};

    bool operator()(Seq& fx) {
        // The ride goes 0.6 past the target but is never shorter than 2.2. With an upper bound of
        // 5, a distance of 3 gives 3.6 and a distance of 6 gives 5. The inner max keeps that bound
        // from dropping below 2.2, as std::clamp needs its bounds in order.
        const float length = std::clamp(Distance(fx.aim.from, fx.aim.g) + 0.6f, 2.2f,
                                        std::max(fx.aim.Metres(/*leastCells=*/2.5f), 2.2f));
        const Vec3 end = fx.aim.from + fx.aim.dir * length;
        fx.BiasAt(fx.aim.from + fx.aim.dir * (length / 2));
        // Has to come first, because everything below uses what Begin makes.
        if (fx.First()) {
            Begin(fx);
        }
        if (fx.In({.from = kSetsOut, .to = kBoom})) {
            Charge(fx, length);
        } else if (fx.t >= kBoom) {
            FadeDragon(fx.t - kBoom);
        }
        PlaceHammer(fx, end);
        if (fx.Once(kBoom)) {
            FirstBoom(fx, end);
        }
        if (fx.Once(kSecondBoom)) {
            // Three quarters along the ride, so the second blow falls short of the first: at 2.7
            // on a ride of 3.6.
            SecondBoom(fx, fx.aim.from + fx.aim.dir * (0.75f * length));
        }
        // The hammer has dissolved by 1.4 seconds, but the crater's clods are placed by this
        // effect's steps and need it to go on.
        return fx.t < 4.6f;
    }

private:
    void Begin(Seq& fx) {
        head = MakeMA(fx, "TV_DRAGON_HEAD", "ZARN_W3DFxDragon");
        hammer = MakeHammerGhost(fx);
        body = MakeTrail(fx, {1, 0.75f, 0.3f}, /*width=*/0.42f, /*mostPoints=*/26);
        body2 = MakeTrail(fx, {1, 0.95f, 0.7f, 0.9f}, /*width=*/0.16f, /*mostPoints=*/26);
        lastCrack = fx.aim.from;
        fx.Sound("tv_dragon_charge", {.at = fx.aim.from});
    }

    // `share` goes from 0 to 1 along the ride, and Charge also asks for a point slightly past 1.
    // The sideways sway makes nearly one and a half waves, and the height stays between 0.55 and
    // 1.25 above `from`.
    static Vec3 Path(const Aim& aim, float length, float share) {
        return aim.from + aim.dir * (length * share) + aim.side * (0.45f * std::sin(9 * share)) +
               kUp * (0.9f + 0.35f * std::sin(6 * share));
    }

    void Charge(Seq& fx, float length) {
        // Sets out and arrives gently within half a second: at 0.35 seconds the dragon is halfway.
        const float share = SmoothStep(0, 1, 2 * (fx.t - kSetsOut));
        const Vec3 at = Path(fx.aim, length, share);
        // At the end of its path it looks on along it.
        const Vec3 ahead = Flat(Path(fx.aim, length, share + 0.03f) - at);
        head.Place({.at = at, .size = 1.3f, .rot = SpearSect::DragonHeads::HeadTurn(ahead)});
        head.Fade(Clamp01((fx.t - kSetsOut) / 0.1f));
        body.Push(at - ahead * 0.3f);
        body2.Push(at - ahead * 0.3f + kUp * 0.05f);
        // Measured along the ground, so furrows are spaced by the way covered, whatever the
        // dragon's speed or height.
        if (Distance(Gd(at), lastCrack) > 0.45f) {
            lastCrack = Gd(at);
            Furrow(fx, at, {.size = {0.3f, 0.34f}, .life = 1.4f, .alpha = 0.75f, .rot = kAnyAngle});
        }
        if (fx.Every(0.05f)) {
            fx.Bill(TC_ARCS, {.at = at + InBall() * 0.3f,
                              .life = 0.2f,
                              .size = {0.15f, 0.3f},
                              .color = {1, 0.9f, 0.6f, 0.7f},
                              .fin = 0.05f,
                              .rot = kAnyAngle});
        }
    }

    void FadeDragon(float since) {
        constexpr float kHeadFades = 0.2f;
        constexpr float kBodyFades = 0.35f;
        head.Fade(1 - Clamp01(since / kHeadFades));
        if (since > kHeadFades) {
            head.Hide();
        }
        // The head no longer moves, so each strip gets its last point again with a falling
        // strength. An empty strip has no last point, and calling back() on it would be undefined.
        for (Trail* strip : {&body, &body2}) {
            if (!strip->pts.empty()) {
                strip->Push(strip->pts.back(), 1 - Clamp01(since / kBodyFades));
            }
        }
    }

    void PlaceHammer(const Seq& fx, Vec3 end) const {
        constexpr float kShows = 0.55f;
        // Runs from 0 at 0.55 seconds to 1 at the first blow, and stays 1 afterwards, so the
        // hammer rests in its landed pose until it dissolves between 1 and 1.4 seconds.
        const float fallen = Clamp01((fx.t - kShows) / (kBoom - kShows));
        const float dissolved = Clamp01((fx.t - 1) / 0.4f);
        if (fx.t <= kShows || dissolved >= 0.99f) {
            hammer.Hide();
            return;
        }
        DropHammer(hammer,
                   {.from = end + kUp * 3.6f - fx.aim.dir,
                    .to = end,
                    .size = 1.3f * HammerSize(),
                    .back = -fx.aim.dir},
                   fallen);
        // Fully visible after a quarter of the fall.
        hammer.Fade(Clamp01(4 * fallen) * (1 - dissolved));
        hammer.Set("_Dis", dissolved);
        HeatHammer(hammer, 1.5f + 2 * fallen);
    }

    static void FirstBoom(Seq& fx, Vec3 at) {
        // 1.6 is above the limit in TvSlamFx for a great blow, while the 1.1 of the second blow is
        // below it and gives the lesser impact.
        TvSlamFx(fx, at, /*big=*/1.6f, "TV56");
        TvCrater(fx, at, /*big=*/1.4f);
        fx.Kick(-kUp, 9, 0.28f);
        ZARN_HitStop::Do(0.08f);
        fx.Sound("tv_hammer_slam", {.at = at, .screen = false});
    }

    static void SecondBoom(Seq& fx, Vec3 at) {
        TvSlamFx(fx, at, /*big=*/1.1f, "TV56");
        SpawnRocks(fx, at, /*count=*/6, /*power=*/1);
        fx.Kick(-kUp, 5, 0.28f);
        fx.Sound("tv_hammer_slam", {.at = at, .screen = false});
    }
};

}  // namespace

// Each call gives a fresh ride, so two casts don't share actors, trails or `lastCrack`.
EffectStep TvcThuaLong() {
    return DragonRide{};
}

}  // namespace Orvessa::Keepwright::Skills
