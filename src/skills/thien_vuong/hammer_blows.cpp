// Ghostly hammers: one that strikes twice, and a giant one out of the sky.
#include "effects/weight/hit_stop.hpp"
#include "launch/option.hpp"
#include "skills/thien_vuong/thien_vuong.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the giant hammer lands.
constexpr NumberOption LandsAt{"-zarntvhit53", 0.95f};

// ---- Two blows

constexpr float kFirstBlow = 0.05f;
// The first blow has landed at 0.27 seconds, and its hammer is nearly faded out by now.
constexpr float kSecondBlow = 0.35f;
constexpr float kSwing = 0.22f;
// The sides of the hero.
constexpr float kLeftHand = -1;
constexpr float kRightHand = 1;

// One hammer serves both blows: it swings on the left and lands at 0.27 seconds, then starts again
// on the right and lands at 0.57. It is made in the first step and kept for the later ones.
struct TwoBlows {
    MA hammer{};

    bool operator()(Seq& fx) {
        fx.BiasAt(fx.aim.Along(0.5f));
        if (fx.First()) {
            hammer = MakeHammerGhost(fx);
            fx.Sound("tv_hammer_hit", {.priority = ZarnPrio::PlayerAction, .volume = 0.6f});
        }
        if (fx.t < kSecondBlow) {
            Swing(fx, kLeftHand, (fx.t - kFirstBlow) / kSwing);
        } else {
            Swing(fx, kRightHand, (fx.t - kSecondBlow) / kSwing);
        }
        // Share 1 of the swing, so the marks appear as the hammer reaches the ground. A change to
        // kSwing moves both together.
        if (fx.Once(kFirstBlow + kSwing)) {
            Land(fx, kLeftHand);
        }
        if (fx.Once(kSecondBlow + kSwing)) {
            Land(fx, kRightHand);
        }
        // The hammer is gone by about 0.66 seconds. The later steps are for the clods of the
        // craters.
        return fx.t < 4.3f;
    }

private:
    /// `share` 1 is when it lands; it stays there for a moment.
    void Swing(const Seq& fx, float side, float share) const {
        constexpr float kEnd = 1.4f;
        constexpr float kRaisedUntil = 0.55f;
        // Before its start and after its short rest a swing has nothing to show, so the caller may
        // pass a share outside 0 to 1.
        if (share < 0 || share > kEnd) {
            hammer.Hide();
            return;
        }
        // Stays raised for over half of the swing, then comes down. Squared below, the turn
        // gathers speed: at share 0.775 this is 0.5, and the head has made a quarter of its turn.
        const float swung = Clamp01((share - kRaisedUntil) / (1 - kRaisedUntil));
        const Vec3 raised = Normalized(kUp * 0.9f - fx.aim.dir * 0.4f);
        const Vec3 struck = Normalized(fx.aim.dir * 0.6f - kUp * 0.8f);
        const Vec3 head = TurnedTo(raised, struck, swung * swung);
        const float size = HammerSize();
        // The fixed point that the hammer turns around, 1.1 short of the target. PlaceHammer wants
        // the middle, which lies further along towards the head.
        const Vec3 grip = fx.aim.g - fx.aim.dir * 1.1f + fx.aim.side * (0.35f * side) + kUp * 0.4f;
        PlaceHammer(hammer, grip + head * (0.55f * size), size, head);
        // Fades in over the first third of the swing, and out between shares 1.1 and 1.4.
        hammer.Fade(Clamp01(3 * share) * (1 - Clamp01((share - 1.1f) / 0.3f)));
    }

    static void Land(Seq& fx, float side) {
        const Vec3 at = fx.aim.g + fx.aim.side * (0.15f * side);
        TvSlamFx(fx, at, /*big=*/1, "TV50");
        TvCrater(fx, at, /*big=*/0.8f);
        fx.Kick(-kUp, side == kRightHand ? 6.0f : 4.0f, 0.16f);
        fx.Sound("tv_hammer_hit", {.at = at, .screen = false});
    }
};

// ---- The giant hammer

struct SkyHammer {
    MA hammer{};

    bool operator()(Seq& fx) {
        // Fall, blow, swirl and end are all counted from this, so the option shifts them together.
        const float landsAt = LandsAt();
        fx.BiasAt(fx.aim.Along(0.6f));
        if (fx.First()) {
            Begin(fx);
        }
        Place(fx, fx.t - landsAt);
        if (fx.Once(landsAt)) {
            Land(fx);
        }
        // Has to be called in every step of this span, as each picture of the swirl lasts for one
        // frame.
        if (fx.In({.from = landsAt, .to = landsAt + 0.9f})) {
            StunSwirl(fx);
        }
        return fx.t < landsAt + 3.45f;
    }

private:
    void Begin(Seq& fx) {
        hammer = MakeHammerGhost(fx);
        fx.Sound("tv_dragon_charge", {.priority = ZarnPrio::PlayerAction, .volume = 0.6f});
        WindStreak(fx, {1, 0.95f, 0.85f, 0.5f});
    }

    /// `since` it landed, so below 0 before that.
    void Place(const Seq& fx, float since) const {
        // Shows 0.65 seconds before it lands, hangs in the air until 0.42 before, and then falls.
        constexpr float kShowsBefore = 0.65f;
        constexpr float kFall = 0.42f;
        constexpr float kSettles = 0.16f;
        const float size = 1.5f * HammerSize();
        const float dissolved = Clamp01(2 * (since - 0.6f));
        if (since < -kShowsBefore || dissolved >= 0.99f) {
            hammer.Hide();
            return;
        }
        if (since < kSettles) {
            // 0 at the start of the fall, 0.5 when 0.21 seconds are left, and 1 from the landing
            // on.
            const float fallen = Clamp01(since / kFall + 1);
            DropHammer(hammer,
                       {.from = fx.aim.g + kUp * 4.2f - fx.aim.dir * 1.2f,
                        .to = fx.aim.g,
                        .size = size,
                        .back = -fx.aim.dir},
                       fallen);
            hammer.Fade(Clamp01((since + kShowsBefore) / 0.2f));
            HeatHammer(hammer, 0.6f + 1.2f * fallen);
        } else {
            // The fall ends at a tilt of 45 degrees, which is also the default here, so the handle
            // doesn't jump. The head settles from 0.17 to 0.1 of the size above the ground, and
            // sinks further as it dissolves.
            PlaceSlam(hammer, {.head = fx.aim.g + kUp * (0.1f * size - 0.15f * dissolved),
                               .size = size,
                               .back = -fx.aim.dir});
            hammer.Fade(1 - dissolved);
            // The heat of the blow cools quickly: about 1.25 times the first glow at 0.16 seconds,
            // and 0.44 at 0.6.
            HeatHammer(hammer, 0.4f + 2.6f * std::exp(-7 * since));
            hammer.Set("_Dis", dissolved);
        }
    }

    static void Land(Seq& fx) {
        const Vec3 at = fx.aim.g;
        // Above the limit for a great blow in TvSlamFx, unlike the two smaller blows.
        TvSlamFx(fx, at, /*big=*/1.5f, "TV53");
        TvCrater(fx, at, /*big=*/1.3f);
        Furrow(fx, at, {.size = {0.4f, 0.6f}, .life = 2.4f, .alpha = 0.85f, .hold = 0.5f});
        fx.Kick(-kUp, 8, 0.3f);
        ZARN_HitStop::Do(0.07f);
        fx.Sound("tv_hammer_slam", {.at = at, .screen = false});
    }
};

}  // namespace

EffectStep TvcHanhVan() {
    return TwoBlows{};
}

// Each call gives a new object, so every cast has its own hammer.
EffectStep TvcTruyPhong() {
    return SkyHammer{};
}

}  // namespace Orvessa::Keepwright::Skills
