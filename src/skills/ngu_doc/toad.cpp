// A giant toad leaps onto the target, croaks three times, and sinks into its own poison.
#include <array>

#include "core/easing.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/ngu_doc/ngu_doc.hpp"
#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Scales the mesh and also the depth it sinks to in Sit; the height of the leap does not depend on
// it.
constexpr NumberOption ToadSize{"-zarnndtoad", 1.6f};
/// Turns the toad, in degrees.
constexpr NumberOption ToadYaw{"-zarnndyaw", 0};

// Seconds into the effect. The leap fills the 0.4 between the two; Leap places the toad before
// kLands and Sit from then on.
constexpr float kLeaps = 0.3f;
constexpr float kLands = 0.7f;
// Sit swells the toad for 0.6 seconds from each of these times and Croak draws the rings and plays
// the sound, so both stay in step. The last swelling ends at 3.0, just before the hop at 3.1.
constexpr std::array CROAK_T{0.95f, 1.65f, 2.4f};
constexpr Color kVenom{0.6f, 1, 0.45f};
constexpr float kGlow = 0.2f;  // more than twice that while it croaks

// Runs once, on the first step, before the toad is placed. The seal has a life of 2.7, so it is
// still there when the toad lands at 0.7. The swirl marks where the leap begins, the seal and glow
// where it strikes.
void Summon(Seq& fx, float radius) {
    fx.Ground(ND_SEAL, {.at = fx.aim.g,
                        .life = 2.7f,
                        .size = Metres(0.85f * radius, radius),
                        .color = {0.5f, 1, 0.4f, 0.5f},
                        .fin = 0.12f,
                        .hold = 0.7f,
                        .spin = 35});
    fx.Ground(ND_GLOW, {.at = fx.aim.g,
                        .life = 0.9f,
                        .size = Metres(0.6f * radius, 1.1f * radius),
                        .color = {0.4f, 1, 0.3f, 0.35f},
                        .fin = 0.3f});
    fx.Bill(ND_SWIRL, {.at = fx.aim.from + kUp * 1.1f,
                       .life = 0.5f,
                       .size = {0.12f, 0.3f},
                       .color = {0.6f, 1, 0.5f, 0.85f},
                       .fin = 0.3f,
                       .spin = -500});
    fx.Sound("nd_toad_summon",
             {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .screen = false});
}

// The trailing () draws the speed here, because the vector must be multiplied by one number; the
// end size is handed over as a range instead.
void Bubble(Seq& fx, Vec3 at) {
    fx.Bill(ND_BUBBLE, {.at = at,
                        .life = {0.4f, 0.7f},
                        .size = {0.04f, Roll(0.08f, 0.13f)},
                        .color = {0.8f, 1, 0.8f, 0.8f},
                        .alpha = true,
                        .fin = 0.2f,
                        .v = kUp * Roll(0.4f, 0.9f)()});
}

// The flash and splash belong to the toad's own spot, while the puddle, glow, clouds and drops are
// centred on `fx.aim.g`, since the toad lands short of it.
void SplashDown(Seq& fx, Vec3 toadAt, float radius) {
    fx.Bill(ND_FLASH, {.at = toadAt + kUp * 0.4f,
                       .life = 0.14f,
                       .size = {0.2f, 0.34f},
                       .color = {0.9f, 1, 0.85f},
                       .fin = 0.03f,
                       .rot = kAnyAngle});
    fx.Bill(ND_SPLASH, {.at = toadAt + kUp * 0.35f,
                        .life = 0.45f,
                        .size = {0.25f, 0.6f},
                        .color = {0.7f, 1, 0.5f, 0.95f},
                        .fin = 0.04f});
    fx.Ground(ND_PUDDLE, {.at = Gd(fx.aim.g, 0.045f),
                          .life = 2.4f,
                          .size = Metres(0.5f * radius, 0.85f * radius),
                          .color = kWhite.WithAlpha(0.95f),
                          .alpha = true,
                          .fin = 0.05f,
                          .hold = 0.65f,
                          .rot = kAnyAngle});
    fx.Ground(ND_GLOW, {.at = fx.aim.g,
                        .life = 0.5f,
                        .size = Metres(0.7f * radius, 1.3f * radius),
                        .color = {0.45f, 1, 0.3f, 0.5f},
                        .fin = 0.04f});
    // Nine clouds 40 degrees apart close the circle. Each is turned by up to 12 degrees either
    // way, so neighbours stay at least 16 degrees apart and leave no large gap.
    for (int i = 0; i < 9; ++i) {
        const Vec3 outward = Compass(40.0f * i + Roll(-12, 12)());
        // The speed grows with the radius, so a wider skill spreads its clouds wider in the same
        // time: at radius 1.4 they leave at 1.5 to 2 per second.
        fx.Bill(ND_CLOUD, {.at = fx.aim.g + outward * 0.3f + kUp * 0.3f,
                           .life = {1.1f, 1.5f},
                           .size = {0.18f, Roll(0.42f, 0.55f)},
                           .color = {0.75f, 1, 0.65f, 0.42f},
                           .alpha = true,
                           .fin = 0.06f,
                           .rot = kAnyAngle,
                           .spin = {-40, 40},
                           .v = outward * (radius * Roll(0.75f, 1)() / 0.7f) + kUp * 0.15f});
    }
    // Unlike the clouds, the drops take independent random directions, so they scatter unevenly.
    for (int i = 0; i < 10; ++i) {
        fx.Bill(ND_BUBBLE, {.at = fx.aim.g + kUp * 0.3f,
                            .life = {0.5f, 0.8f},
                            .size = {0.04f, 0.06f},
                            .color = {0.7f, 1, 0.6f, 0.9f},
                            .alpha = true,
                            .fin = 0.02f,
                            .v = Compass(kAnyAngle()) * Roll(1.5f, 3)() + kUp * Roll(2, 3.5f)(),
                            .grav = true});
    }
}

// The first croak is the big one: two rings, a burst of mist and the sound at its default
// settings. Croak draws the two later ones smaller.
void FirstCroak(Seq& fx, float radius) {
    // `ring` serves as a number in the formulas. Ring 0 lives 0.55, grows to 1.05 radius and has
    // alpha 0.8; ring 1 lives 0.7, grows to 1.15 radius and has alpha 0.5, so it reads as a
    // fainter echo.
    for (const float ring : {0.0f, 1.0f}) {
        fx.Ground(ND_SWIRL, {.at = fx.aim.g,
                             .life = 0.55f + 0.15f * ring,
                             .size = Metres(0.25f * radius, (1.05f + 0.1f * ring) * radius),
                             .color = kVenom.WithAlpha(0.8f - 0.3f * ring),
                             .fin = 0.05f,
                             .spin = 260});
    }
    // Seven steps of 51.4 degrees make 359.8, practically a full circle.
    for (int i = 0; i < 7; ++i) {
        const Vec3 outward = Compass(51.4f * i + Roll(-8, 8)());
        fx.Stretch(ND_MIST, {.at = fx.aim.g + kUp * 0.3f,
                             .life = 0.45f,
                             .size = {0.08f, 0.14f},
                             .color = {0.6f, 1, 0.5f, 0.7f},
                             .d = Normalized(outward + kUp * 0.15f),
                             .len = 0.9f * radius});
    }
    fx.Sound("nd_toad_croak");
}

void DrawMist(Seq& fx, float radius) {
    // The square root spreads the puffs evenly over the area; without it they would crowd the
    // middle. A value of 0.25 gives 0.45 radius, so a quarter of the puffs fall within half the
    // reach, which is a quarter of the area.
    const float out = 0.9f * radius * std::sqrt(Random::Shared().Value());
    const Vec3 at = fx.aim.g + Compass(kAnyAngle()) * out + kUp * Roll(0.1f, 0.35f)();
    // Each call draws anew, so the two sideways speeds of a puff are independent.
    constexpr Roll kAside{-0.15f, 0.15f};
    // New puffs get fainter from 3.9 on: at 4.2 the alpha is 0.16, half of 0.32, and it reaches 0
    // at 4.5, just where the caller's window closes. Changing one of these times means changing
    // the other.
    fx.Bill(Random::Shared().Chance(0.7f) ? ND_CLOUD : ND_MIST,
            {.at = at,
             .life = {1, 1.4f},
             .size = {0.2f, 0.34f},
             .color = {0.7f, 1, 0.6f, 0.32f * (1 - Clamp01((fx.t - 3.9f) / 0.6f))},
             .alpha = true,
             .fin = 0.3f,
             .rot = kAnyAngle,
             .spin = {-25, 25},
             .v = {kAside(), 0.08f, kAside()}});
    if (Random::Shared().Chance(0.5f)) {
        fx.Bill(ND_BUBBLE, {.at = Gd(at, 0.1f),
                            .life = 0.5f,
                            .size = {0.03f, 0.07f},
                            .color = {0.8f, 1, 0.8f, 0.7f},
                            .alpha = true,
                            .fin = 0.2f,
                            .v = kUp * 0.5f});
    }
}

// The mesh is the one thing kept between steps. Pose, size and glow are worked out afresh from
// `fx.t`, while First, Once and Every pick out the moments for single events.
struct Toad {
    MA toad{};

    // Called for each step, and returns true until 4.9. The toad lands short by 35% of the
    // distance, at most 1.1: from 2 away it stops 0.7 short, and beyond about 3.1 away the cap
    // applies.
    bool operator()(Seq& fx) {
        const float radius = fx.aim.Metres(1.5f);
        // It lands a little short of the target.
        const Vec3 lands =
            fx.aim.g - fx.aim.dir * std::min(0.35f * Distance(fx.aim.from, fx.aim.g), 1.1f);
        fx.BiasAt(fx.aim.Along(0.5f));
        // The mesh must exist before Leap or Sit places it. The two colours are set just here, but
        // Sit sets `_Glow` again on each step.
        if (fx.First()) {
            Summon(fx, radius);
            toad = MakeMA(fx, "ND_TOAD");
            toad.Set("_GlowCol", {0.5f, 1.8f, 0.35f});
            toad.Set("_Glow", kGlow);
            toad.Set("_Rim", {0.45f, 1, 0.3f, 0.55f});
        }
        // Bubbles announce the toad and run on a little into the leap, which starts at 0.3.
        if (fx.t < 0.45f && fx.Every(0.05f)) {
            Bubble(fx, fx.aim.g + Compass(kAnyAngle()) * Roll(0.1f * radius, 0.6f * radius)());
        }
        // The two ranges do not overlap, so at most one of them places the toad in a step, and
        // before kLeaps neither does.
        if (fx.t >= kLeaps && fx.t < kLands) {
            Leap(fx, lands);
        } else if (fx.t >= kLands) {
            Sit(fx, lands);
        }
        if (fx.Once(kLands)) {
            Land(fx, lands, radius);
        }
        Croak(fx, lands, radius);
        // The mist starts just after the landing and goes on while the toad sinks, which ends at
        // 4.2.
        if (fx.Every(0.1f, {.from = 0.8f, .to = 4.5f})) {
            DrawMist(fx, radius);
        }
        if (fx.Every(0.9f, {.from = 0.8f, .to = 4.2f})) {
            fx.Sound("nd_poison_hiss",
                     {.priority = ZarnPrio::Ambience, .volume = 0.45f, .screen = false});
        }
        // By then the windows for mist (4.5) and hiss (4.2) have closed and the toad has gone
        // under.
        return fx.t < 4.9f;
    }

private:
    void Leap(Seq& fx, Vec3 lands) const {
        // Runs from 0 at kLeaps to 1 at kLands, and drives position, size, tilt and fade together.
        const float share = InverseLerp(kLeaps, kLands, fx.t);
        // The added height is 0 at both ends and 2 halfway, so the arc meets the start point and
        // the spot where Sit takes over.
        const Vec3 at = Lerp(fx.aim.from, lands, share) + kUp * (8 * share * (1 - share));
        // It grows from 60% to full size in the first quarter of the leap, by 0.4 seconds. The
        // tilt goes from -25 to 30 degrees, and the body is stretched tall until the landing
        // flattens it.
        toad.Place({.at = at,
                    .size = ToadSize() * (0.6f + 0.4f * Clamp01(4 * share)),
                    .rot = LookRotation(fx.aim.dir) * Euler(55 * share - 25, ToadYaw(), 0),
                    .feet = true,
                    .squash = {0.9f, 1.15f, 0.9f}});
        // Fully shown after a sixth of the leap, before it has finished growing.
        toad.Fade(Clamp01(6 * share));
        if (fx.Once(kLeaps)) {
            fx.Bill(ND_CLOUD, {.at = fx.aim.from + kUp * 0.3f,
                               .life = 0.5f,
                               .size = {0.15f, 0.35f},
                               .color = {0.7f, 1, 0.6f, 0.6f},
                               .alpha = true,
                               .fin = 0.1f});
            fx.Sound("nd_toad_leap",
                     {.priority = ZarnPrio::PlayerAction, .volume = 0.7f, .screen = false});
        }
        // `at` is the toad's place in this step, so the puffs are left behind along the arc.
        if (fx.Every(0.03f)) {
            fx.Bill(ND_MIST, {.at = at + kUp * 0.4f,
                              .life = 0.45f,
                              .size = {0.12f, 0.3f},
                              .color = {0.5f, 1, 0.4f, 0.55f},
                              .alpha = true,
                              .fin = 0.1f,
                              .rot = kAnyAngle});
        }
    }

    // The blow is reported at `fx.aim.g` with the full radius, not at the toad's own spot, so
    // landing short does not move the area that is struck.
    static void Land(Seq& fx, Vec3 lands, float radius) {
        Log::Info("[BENCH] ND831 COC DAP t={} frame={}", Format::Number(fx.t, "0.00"),
                  Time::FrameCount());
        fx.Impact(DOC, SIGNATURE, fx.aim.g, radius, "ND831");
        SplashDown(fx, lands, radius);
        fx.Sound("nd_toad_land");
    }

    /// It squashes as it lands, swells as it croaks, hops once, and goes under.
    void Sit(Seq& fx, Vec3 lands) const {
        constexpr float kHops = 3.1f;
        constexpr float kHopSeconds = 0.38f;
        // 1 at the landing and about 0.1 when the first croak begins 0.25 seconds later, so the
        // squash is nearly gone before the swelling starts.
        const float squashed = std::exp(-9 * (fx.t - kLands));
        float swollen = 0;
        // Each croak is half a sine wave: the one at 0.95 peaks at 1.25 and is over at 1.55.
        // Taking the greater value keeps swellings from adding up if the times are ever moved
        // closer together.
        for (const float croak : CROAK_T) {
            const float share = (fx.t - croak) / 0.6f;
            swollen = share > 0 && share < 1 ? std::max(swollen, std::sin(kPi * share)) : swollen;
        }
        const float breath = 0.04f * std::sin(4.2f * fx.t);
        // Clamped, so the hop is 0 before 3.1 and after 3.48, with its peak of 1 halfway.
        const float hopShare = Clamp01((fx.t - kHops) / kHopSeconds);
        const float hop = 4 * hopShare * (1 - hopShare);
        // Sways up to 14 degrees to either side; the last factor eases it in between 1.0 and 1.5
        // seconds.
        const float wobble = 14 * std::sin(3.1f * fx.t) * Clamp01(2 * (fx.t - 1));
        // Sinking takes from 3.6 to 4.2, so it begins after the hop has ended.
        const float sunk = Clamp01((fx.t - 3.6f) / 0.6f);
        // Width and height mostly change in opposite directions, which keeps the body's bulk: at
        // the landing they are about 1.28 and 0.68. A croak enlarges both.
        const float width = 1 + 0.28f * squashed + 0.26f * swollen + breath - 0.06f * hop;
        const float height = 1 - 0.32f * squashed + 0.15f * swollen - 0.6f * breath + 0.15f * hop;
        // Squaring `sunk` makes it go under slowly at first. At size 1.6 it ends 0.96 below its
        // spot.
        toad.Place(
            {.at = lands + kUp * (0.35f * hop - 0.6f * ToadSize() * sunk * sunk),
             .size = ToadSize(),
             .rot = LookRotation(fx.aim.dir) * Euler(8 * hop - 10 * swollen, ToadYaw() + wobble, 0),
             .feet = true,
             .squash = {width, height, width}});
        // Sit keeps running after the sinking is done, and `_Dis` stops at 0.95, so the mesh is
        // switched off outright at the end.
        toad.Fade(sunk < 0.99f ? 1.0f : 0.0f);
        toad.Set("_Dis", 0.95f * sunk);
        // At the peak of a croak this is 0.2 * 2.25 = 0.45.
        toad.Set("_Glow", kGlow * (1 + 1.25f * swollen));
        // The moment the hop comes down again, at 3.48.
        if (fx.Once(kHops + kHopSeconds)) {
            fx.Bill(ND_SPLASH, {.at = lands + kUp * 0.2f,
                                .life = 0.35f,
                                .size = {0.15f, 0.35f},
                                .color = {0.7f, 1, 0.5f, 0.7f},
                                .alpha = true,
                                .fin = 0.04f});
            fx.Kick(-kUp, 2, 0.08f);
        }
        if (sunk > 0 && sunk < 1 && fx.Every(0.06f)) {
            fx.Bill(ND_CLOUD, {.at = fx.aim.g + kUp * Roll(0.2f, 0.6f)() + InBall() * 0.3f,
                               .life = 0.8f,
                               .size = {0.12f, 0.3f},
                               .color = {0.6f, 1, 0.5f, 0.5f},
                               .alpha = true,
                               .fin = 0.15f,
                               .v = kUp * 0.5f});
        }
    }

    // Called on each step, even before the landing; the times alone decide when something happens.
    static void Croak(Seq& fx, Vec3 lands, float radius) {
        if (fx.Once(CROAK_T[0])) {
            FirstCroak(fx, radius);
        }
        for (const float croak : {CROAK_T[1], CROAK_T[2]}) {
            if (fx.Once(croak)) {
                fx.Ground(ND_SWIRL, {.at = lands,
                                     .life = 0.45f,
                                     .size = Metres(0.15f * radius, 0.6f * radius),
                                     .color = kVenom.WithAlpha(0.5f),
                                     .fin = 0.05f,
                                     .spin = 200});
                fx.Sound("nd_toad_croak", {.priority = ZarnPrio::PlayerAction, .volume = 0.75f});
            }
        }
        // Small swirls above the target last until 3.2, a little beyond the final swelling.
        if (fx.Every(0.3f, {.from = CROAK_T[0], .to = 3.2f})) {
            fx.Bill(ND_SWIRL, {.at = Gd(fx.aim.g, 1.5f),
                               .life = 0.35f,
                               .size = {0.1f, 0.14f},
                               .color = {0.75f, 1, 0.6f, 0.85f},
                               .fin = 0.2f,
                               .spin = 400});
        }
    }
};

}  // namespace

// Each call hands out a Toad with its own mesh, so effects running at once do not move each
// other's.
EffectStep NdChuCap() {
    return Toad{};
}

}  // namespace Orvessa::Keepwright::Skills
