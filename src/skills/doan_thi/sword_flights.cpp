// Swords of qi that fly: one along a line, and nine that rain down.
#include <array>

#include "skills/doan_thi/doan_thi.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr Color kJadeBlue{0.35f, 1, 0.8f};
constexpr Color kJade{0.35f, 1, 0.6f};
constexpr Color kGold{1, 0.85f, 0.4f};

/// The rings of a sword that has arrived.
struct Ripples {
    Color color = kWhite;
    Sizes upright = 1;
    Sizes flat = 1;
    float life = 0.45f;
    float flatLife = 0.8f;
    float flatAlpha = 0.55f;
};
// Draws two rings for one arrival: an upright one at the given point, and a flat one on the ground
// below it with its own life and size. Only the flat ring's alpha can be set through the look,
// since the upright one is fixed at 0.8.
void Ripple(Seq& fx, Vec3 at, const Ripples& look) {
    fx.Bill(K_RIPPLE, {.at = at,
                       .life = look.life,
                       .size = look.upright,
                       .color = look.color.WithAlpha(0.8f),
                       .fin = 0.03f});
    fx.Ground(K_RIPPLE, {.at = Gd(at),
                         .life = look.flatLife,
                         .size = look.flat,
                         .color = look.color.WithAlpha(look.flatAlpha),
                         .fin = 0.05f});
}

/// It always flies its whole length, past the target too.
struct SwordLine {
    // Seconds until arrival. The movement, the fade of the trail and the call to Arrive all count
    // from it, so they stay in step if it changes.
    static constexpr float kFlight = 0.4f;

    // Kept between steps. It stays empty until the first step fills it, which must happen before
    // anything below places it.
    QiSword sword{};

    bool operator()(Seq& fx) {
        const float length = fx.aim.Metres(2.5f);
        const Vec3 from = fx.aim.Chest();
        const float share = Clamp01(fx.t / kFlight);
        // The sine makes the sword bob by up to 0.08 on its way. Halfway, sin(4.5) is about -0.98,
        // so it flies some 0.08 below the line. As share is clamped, this point stands still after
        // arrival.
        const Vec3 at = from + fx.aim.dir * (share * length) + kUp * (0.08f * std::sin(9 * share));
        fx.BiasAt(from + fx.aim.dir * (length / 2));
        if (fx.First()) {
            sword = QiSword(
                fx,
                {.color = kJadeBlue, .trailWidth = 0.07f, .trailLength = 20, .trailAlpha = 0.9f});
            fx.Sound("dt_nd_fire", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
        }
        // After arrival the sword is no longer placed, or it would be set down again after Arrive
        // has hidden it.
        if (share < 1) {
            sword.PlaceQi(at, 0.6f, fx.aim.dir);
            sword.Shine(1);
            Spark(fx, at);
        }
        // The trail is fed on after arrival so that it fades out and does not vanish with the
        // sword. Its strength is clamped to 1 in flight, is 0.5 at 0.55 s and reaches 0 at 0.7 s.
        sword.PushTrail(at, Clamp01(1 - (fx.t - kFlight) / 0.3f));
        if (fx.Once(kFlight)) {
            Arrive(fx, at);
        }
        // The flat ring begins at 0.4 s and lives for 0.8 s, so the effect ends together with it.
        return fx.t < 1.2f;
    }

private:
    static void Spark(Seq& fx, Vec3 at) {
        if (fx.Every(0.03f)) {
            fx.Bill(K_STREAK, {.at = at - fx.aim.dir * 0.2f + InBall() * 0.1f,
                               .life = 0.5f,
                               .size = {0.1f, 0.25f},
                               .color = {0.7f, 1, 0.95f, 0.45f},
                               .alpha = true,
                               .fin = 0.1f,
                               .rot = ScreenAng(fx.aim.dir),
                               .v = kUp * 0.2f});
        }
    }

    // Here the given point is the end of the line, so the mark on the scenery is made there and
    // not at the target.
    void Arrive(Seq& fx, Vec3 at) const {
        sword.Hide();
        Ripple(fx, at, {.color = {0.6f, 1, 0.9f}, .upright = {0.15f, 0.4f}, .flat = {0.12f, 0.4f}});
        fx.Impact(THUY, MEDIUM, Gd(at), 0.6f, "DT226");
        fx.Sound("dt_nd_hit", {.volume = 0.8f});
    }
};

struct SwordRain {
    static constexpr int kSwords = 9;
    static constexpr float kFall = 0.3f;
    // The swords start at 0.05, 0.13 and so on up to 0.69 s. With a fall of 0.3 s, the last one
    // lands at 0.99 s.
    static constexpr Series kStarts{.from = 0.05f, .every = 0.08f, .count = kSwords};

    struct Falling {
        QiSword sword{};
        Vec3 land{0};
        // Set on landing, and makes the loop skip this sword from then on.
        bool isGone = false;
    };
    std::array<Falling, kSwords> swords{};

    bool operator()(Seq& fx) {
        fx.BiasAt(fx.aim.g);
        if (fx.First()) {
            Call(fx);
        }
        // Each sword is made at its start time, ahead of the loop that moves it, because Fall
        // places it in the same step.
        for (const int i : fx.Due(kStarts)) {
            swords[i].sword = QiSword(
                fx,
                {.color = ColorOf(i), .trailWidth = 0.04f, .trailLength = 10, .trailAlpha = 0.8f});
        }
        for (int i = 0; i < kSwords; ++i) {
            // Each sword has its own clock. Sword 3 starts at 0.29 s, so at 0.44 s its share is
            // 0.5. The share is negative before the start and is not clamped at the end, which is
            // how Fall notices the landing.
            const float share = (fx.t - kStarts.from - kStarts.every * i) / kFall;
            if (share >= 0 && !swords[i].isGone) {
                Fall(fx, i, share);
            }
        }
        return fx.t < 2;
    }

private:
    // Swords 2, 5 and 8 are gold and the other six are jade.
    static Color ColorOf(int i) { return i % 3 == 2 ? kGold : kJade; }

    /// The first sword falls on the middle, the others around it.
    void Call(Seq& fx) {
        const float radius = 0.8f * fx.aim.Metres(1);
        for (int i = 0; i < kSwords; ++i) {
            const float reach = i == 0 ? 0 : Roll(0.35f, 1)();
            // Eight swords stand 40 degrees apart, each moved by up to 15, so two neighbours keep
            // at least 10 degrees between them.
            swords[i].land = fx.aim.g + Compass(40.0f * i + Roll(-15, 15)()) * (radius * reach);
        }
        fx.Ground(K_SEAL, {.at = Gd(fx.aim.g, 0.04f),
                           .life = 1.6f,
                           .size = Metres(0.5f * radius, 0.6f * radius),
                           .color = {0.6f, 1, 0.75f, 0.5f},
                           .fin = 0.15f,
                           .hold = 0.6f});
        fx.Sound("dt_lm_summon", {.priority = ZarnPrio::PlayerAction, .volume = 0.7f});
    }

    void Fall(Seq& fx, int i, float share) {
        constexpr Vec3 kSlant{-0.5f, 3.2f, 0.3f};
        Falling& falling = swords[i];
        const Vec3 at = Lerp(falling.land + kSlant, falling.land + kUp * 0.15f, share);
        // The blade points against the slant, which is roughly the way it falls.
        falling.sword.PlaceQi(at, 0.42f, -kSlant);
        falling.sword.Shine(1);
        falling.sword.PushTrail(at);
        if (share < 1) {
            return;
        }
        falling.isGone = true;
        falling.sword.Hide();
        // This is the last push for this sword, so a strength of 0 clears the trail at once,
        // unlike the slow fade of SwordLine.
        falling.sword.PushTrail(at, 0);
        Ripple(fx, falling.land + kUp * 0.2f,
               {.color = ColorOf(i),
                .upright = {0.1f, 0.28f},
                .flat = {0.08f, 0.26f},
                .life = 0.4f,
                .flatLife = 0.7f,
                .flatAlpha = 0.5f});
        // Only swords 0, 3 and 6 sound and mark the scenery, which gives three hits for nine
        // swords.
        if (i % 3 == 0) {
            fx.Sound("dt_nd_hit", {.volume = 0.55f});
            fx.Impact(THUY, LIGHT, falling.land, 0.4f, "DT229");
        }
    }
};

}  // namespace

EffectStep DtPhongVan() {
    return SwordLine{};
}

EffectStep DtKimNgoc() {
    return SwordRain{};
}

}  // namespace Orvessa::Keepwright::Skills
