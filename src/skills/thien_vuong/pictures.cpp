// The hammers, the bell and the dragon as pictures alone, for slow machines.
#include "skills/thien_vuong/thien_vuong.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Each effect here is a step that takes the Seq, reads its timing from `fx.t` and returns false
// once it is over. The two hammer effects are plain functions, since the Seq itself remembers
// which of their moments have passed. The bell and the dragon carry state between steps, so they
// are function objects and their makers hand out a new one per call. Pictures with a life of their
// own are added once, while those that follow something are drawn again in each step with
// `kThisFrame`.
void Star(Seq& fx, Vec3 at, float life, const Sizes& size, float alpha = 0.85f) {
    fx.Bill(TC_STAR, {.at = at,
                      .life = life,
                      .size = size,
                      .color = kWhite.WithAlpha(alpha),
                      .alpha = true,
                      .fin = 0.03f});
}

void Ring(Seq& fx, Vec3 at, float life, const Sizes& size, float alpha) {
    fx.Ground(TC_RING, {.at = Gd(at, 0.06f),
                        .life = life,
                        .size = size,
                        .color = kWhite.WithAlpha(alpha),
                        .fin = 0.04f});
}

void StrikeFromTheSide(Seq& fx, bool isFirst) {
    const Vec3 at = fx.aim.g - fx.aim.dir * 0.2f + kUp * 0.7f;
    // The arc is turned 180 degrees from the aim, less 20 for the first blow and plus 20 for the
    // second, so that the two cross instead of covering each other.
    fx.Bill(TC_ARCS, {.at = at,
                      .life = 0.3f,
                      .size = {0.45f, 0.62f},
                      .color = kWhite.WithAlpha(0.85f),
                      .fin = 0.04f,
                      .rot = ScreenAng(fx.aim.dir) + (isFirst ? 160.0f : 200.0f)});
    Star(fx, at, 0.25f, {0.2f, 0.4f}, 0.8f);
    fx.Kick(fx.aim.dir, isFirst ? 3.0f : 5.0f, 0.14f);
    fx.Sound("tv_hammer_hit", {.volume = 0.9f});
    fx.Impact(KIM, HEAVY, fx.aim.g, 0.5f, "TV50");
}

void StrikeFromAbove(Seq& fx) {
    const Vec3 at = fx.aim.g;
    Ring(fx, at, 0.6f, {0.25f, 0.7f}, 0.85f);
    Star(fx, at + kUp * 0.5f, 0.3f, {0.3f, 0.5f});
    fx.Bill(kSmokeFilm.Film(), {.at = at + kUp * 0.2f,
                                .life = 1.6f,
                                .size = {0.2f, 0.6f},
                                .color = {0.4f, 0.38f, 0.35f, 0.5f},
                                .v = kUp * 0.3f});
    fx.Kick(-kUp, 7, 0.3f);
    fx.Sound("tv_hammer_slam");
    fx.Impact(THO, SIGNATURE, at, 0.6f, "TV53");
}

struct PaintedBell {
    BellGuard guard{.ring = kWhite.WithAlpha(0.8f)};

    bool operator()(Seq& fx) {
        // Tick comes first, because it sets the `at` and `alpha` that are read below.
        if (!guard.Tick(fx)) {
            return false;
        }
        if (guard.at) {
            // Swings between 0.7 and 1, so the bell's alpha stays at or below 0.32.
            const float pulse = 0.85f + 0.15f * std::sin(4 * fx.t);
            fx.Bill(TC_BELL, {.at = Gd(*guard.at, 0.85f),
                              .life = kThisFrame,
                              .size = 0.55f,
                              .color = kWhite.WithAlpha(0.32f * pulse * guard.alpha)});
        }
        return true;
    }
};

struct PaintedDragon {
    Vec3 last{0};  ///< where the ground has cracked

    bool operator()(Seq& fx) {
        constexpr float kSetsOut = 0.15f;
        constexpr float kArrives = 0.5f;
        // A target 3 m away gives 3.4 m, if the upper bound allows it. That bound is itself held
        // to at least 2, because std::clamp needs its bounds in order.
        const float length = std::clamp(Distance(fx.aim.from, fx.aim.g) + 0.4f, 2.0f,
                                        std::max(fx.aim.Metres(/*leastCells=*/2.5f), 2.0f));
        const Vec3 way = fx.aim.dir * length;
        fx.BiasAt(fx.aim.from + way / 2.0f);
        if (fx.First()) {
            // Counting from the start, the first furrow opens only after more than 0.4 m of
            // flight.
            last = fx.aim.from;
            fx.Sound("tv_dragon_charge", {.at = fx.aim.from});
        }
        if (fx.In({.from = kSetsOut, .to = kArrives})) {
            // The flight is even: at 0.325 s the dragon is halfway.
            Fly(fx, fx.aim.from + way * InverseLerp(kSetsOut, kArrives, fx.t));
        }
        // Boom 0 comes at 0.5 s and three quarters of the way, boom 1 at 0.7 s and its end.
        for (const int boom : fx.Due({.from = kArrives, .every = 0.2f, .count = 2})) {
            Boom(fx, fx.aim.from + way * (0.75f + 0.25f * boom));
        }
        return fx.t < 1.6f;
    }

private:
    void Fly(Seq& fx, Vec3 at) {
        fx.Bill(TC_DRAGON, {.at = at + kUp * 0.7f,
                            .life = kThisFrame,
                            .size = 0.5f,
                            .color = kWhite.WithAlpha(0.85f),
                            .rot = ScreenAng(fx.aim.dir)});
        // At most one furrow per step, so long frames space them wider than 0.4 m.
        if (Distance(at, last) > 0.4f) {
            last = at;
            Furrow(fx, at,
                   {.size = {0.3f, 0.34f}, .life = 1.4f, .rot = 45 - ScreenAng(fx.aim.dir)});
        }
    }

    static void Boom(Seq& fx, Vec3 at) {
        Star(fx, at + kUp * 0.45f, 0.3f, {0.3f, 0.55f});
        Ring(fx, at, 0.5f, {0.2f, 0.55f}, 0.75f);
        fx.Kick(-kUp, 6, 0.25f);
        fx.Impact(KIM, SIGNATURE, at, 0.6f, "TV56");
    }
};

}  // namespace

bool TvHanhVan(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.Once(0.22f)) {
        StrikeFromTheSide(fx, /*isFirst=*/true);
    }
    if (fx.Once(0.42f)) {
        StrikeFromTheSide(fx, /*isFirst=*/false);
    }
    return fx.t < 1.2f;
}

bool TvTruyPhong(Seq& fx) {
    constexpr float kStrike = 0.34f;
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.First()) {
        WindStreak(fx, kWhite.WithAlpha(0.7f));
    }
    if (fx.Once(kStrike)) {
        StrikeFromAbove(fx);
    }
    // The swirl lasts one frame, so it is drawn in each step from the blow on.
    if (fx.In({.from = kStrike, .to = 1.3f})) {
        StunSwirl(fx);
    }
    return fx.t < 1.4f;
}

EffectStep TvKimChung() {
    return PaintedBell{};
}

EffectStep TvThuaLong() {
    return PaintedDragon{};
}

}  // namespace Orvessa::Keepwright::Skills
