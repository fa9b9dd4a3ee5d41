// Two streams of fire meet at the target, erupt, and spread in a ring.
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/minh_giao/minh_giao.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the streams arrive.
constexpr NumberOption EruptAt{"-zarnmg208er", 0.4f};

// One call drops a single pair of puffs at one place on two mirrored curves, and the stream shows
// only because later calls pass a larger share while the older puffs still live. The side offset
// is 0.25 at the hands, 0.75 at the middle point and absent at the end, so the two curves bow
// apart and then meet.
void Spray(Seq& fx, float share) {
    for (const float hand : {-1.0f, 1.0f}) {
        const Vec3 at = Bez(fx.aim.from + kUp * 1.2f + fx.aim.side * (0.25f * hand),
                            fx.aim.Along(0.5f) + kUp * 1.6f + fx.aim.side * (0.75f * hand),
                            fx.aim.g + kUp * 0.3f, share);
        GFlame(fx, at, {.life = 0.25f, .alpha = 0.9f});
        fx.Bill(M_ORB, {.at = at,
                        .life = 0.12f,
                        .size = {0.06f, 0.09f},
                        .color = kEmber.WithAlpha(0.9f),
                        .fin = 0.1f});
    }
}

void Erupt(Seq& fx, float radius) {
    Log::Info("[BENCH] MG208 PHUN t={}", Format::Number(fx.t, "0.00"));
    MgBurst(fx, fx.aim.g, 0.6f * radius, 1.1f);
    fx.Kick(fx.aim.dir, 6, 0.2f);
    fx.Bill(M_PILLAR, {.at = fx.aim.g + kUp * 0.75f,
                       .life = 0.8f,
                       .size = Metres(0.35f, 0.8f),
                       .color = {0.7f, 1, 0.8f, 0.95f},
                       .fin = 0.05f,
                       .hold = 0.35f});
    fx.Impact(DOC, HEAVY, fx.aim.g, radius, "MG208");
    fx.Sound("mg_holyfire_burst", {.volume = 0.9f});
}

void Spread(Seq& fx, float since, float radius) {
    constexpr float kRingSeconds = 0.9f;
    constexpr float kBurnSeconds = 1.6f;
    const Vec3 centre = fx.aim.g;
    // The square root makes the front rush out and then slow down. At 0.2125 seconds the quotient
    // is 0.25 and the ring is already at half its radius; from 0.85 seconds on the clamp holds it
    // at the full radius.
    const float reached = radius * std::sqrt(Clamp01(since / 0.85f));
    // Takes a roll, so a caller can ask for a fixed share of the front or a range of shares. Each
    // call picks a new angle, which scatters the four flames of one pass.
    const auto around = [&](Roll share) {
        return centre + Compass(kAnyAngle()) * (reached * share());
    };
    // The ring lives for one frame and is drawn anew, so its size can follow the front. Its alpha
    // falls to nothing at 0.9 seconds, just after the front stops at 0.85.
    if (since < kRingSeconds) {
        fx.Ground(M_RING, {.at = centre,
                           .life = kThisFrame,
                           .size = Metres(reached),
                           .color = JADE.WithAlpha(0.7f * (1 - since / kRingSeconds))});
        if (fx.Every(0.025f)) {
            for (int i = 0; i < 4; ++i) {
                GFlame(fx, Gd(around({0.92f, 1.02f}), 0.02f),
                       {.height = {0.4f, 0.75f}, .life = {0.8f, 1.2f}, .alpha = 0.95f});
            }
        }
        if (fx.Every(0.1f)) {
            Crack(fx, around(0.8f),
                  {.size = Metres(0.22f * radius, 0.26f * radius),
                   .life = 1.6f,
                   .alpha = 0.85f,
                   .fin = 0.05f});
        }
    }
    // The ground inside the front goes on burning after the ring has gone, with flames that start
    // fainter the later they come: half of 0.8 at 0.8 seconds.
    if (since < kBurnSeconds && fx.Every(0.07f)) {
        GFlame(
            fx, Gd(around({0, 0.95f}), 0.02f),
            {.height = {0.25f, 0.45f}, .life = 0.8f, .alpha = 0.8f * (1 - since / kBurnSeconds)});
    }
    if (since < 1.2f && fx.Every(0.2f)) {
        fx.Bill(M_MIST, {.at = centre + kUp * 0.35f + InBall() * (0.6f * radius),
                         .life = 1.8f,
                         .size = Metres(0.25f * radius, 0.5f * radius),
                         .color = MIASMA.WithAlpha(0.4f),
                         .alpha = true,
                         .fin = 0.15f,
                         .rot = kAnyAngle,
                         .v = kUp * 0.2f});
    }
}

}  // namespace

bool MgVanVat(Seq& fx) {
    const float eruption = EruptAt();
    const float radius = 0.85f * fx.aim.Metres(1.6f);
    fx.aim.Follow();
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        fx.Sound("mg_fire_spread", {.priority = ZarnPrio::PlayerAction});
        Seal(fx, fx.aim.g,
             {.size = Metres(0.3f * radius, 1.05f * radius),
              .life = 2.1f,
              .fin = 0.12f,
              .hold = 0.6f,
              .spin = 35});
    }
    // The time test comes first for two reasons: it keeps the share below 1, and with an eruption
    // set to 0 it fails before the division is reached.
    if (fx.t < eruption && fx.Every(0.03f)) {
        Spray(fx, fx.t / eruption);
    }
    if (fx.Once(eruption)) {
        Erupt(fx, radius);
    }
    if (fx.t > eruption) {
        Spread(fx, fx.t - eruption, radius);
    }
    // Holds on for 2 seconds after the eruption, 2.4 on the clock by default, which covers the 1.6
    // seconds in which Spread still lights flames.
    return fx.t < eruption + 2;
}

}  // namespace Orvessa::Keepwright::Skills
