/*
 * Leaves a crater where a blow lands: marks on the ground, a circle of clods, smoke, stones and
 * flecks. TvCrater starts them all in one call. Marks, smoke and flecks are pictures with their
 * own lifetimes, while the clods are actors that a function handed to the running effect places
 * after its steps. `big` scales every part, though not every number in it.
 */
#include "skills/thien_vuong/cells.hpp"
#include "skills/thien_vuong/hammer_kit.hpp"
#include "skills/toolkit/rocks.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// A lump of earth that a blow pushes up.
struct Clod {
    MA a;
    Vec3 p{0};
    // Scales its heights in Place too, so a large clod stands higher and sinks deeper.
    float sz = 0;
    // Rolled once and kept, so that the clod doesn't turn from step to step.
    float rot = 0;
};

/// It stands up at once, and sinks back much later.
void Place(const Clod& clod, float age) {
    constexpr float kRises = 0.12f;
    constexpr float kSinksFrom = 3.2f;
    constexpr float kSinks = 0.8f;
    // Below 0 until 3.2 seconds, which the max further down turns into no sinking at all. It
    // reaches 1 at 4 seconds, when the clod is hidden.
    const float sunk = (age - kSinksFrom) / kSinks;
    if (sunk >= 1) {
        clod.a.Hide();
        return;
    }
    const float risen = SmoothStep(0, 1, age / kRises);
    // In shares of the clod's size: -0.35 at birth, -0.05 once risen, and -0.65 when fully sunk.
    // At 3.6 seconds it is half sunk and stands at -0.35 again.
    const float height = 0.3f * risen - 0.35f - 0.6f * std::max(sunk, 0.0f);
    clod.a.Place({.at = clod.p + kUp * (height * clod.sz),
                  .size = risen * clod.sz,
                  .rot = Euler(15, clod.rot, 10)});
}

void PushUpClods(Seq& fx, Vec3 at, float big) {
    constexpr int kClods = 12;
    std::vector<Clod> clods;
    for (int i = 0; i < kClods; ++i) {
        const MA actor = MakeRock(fx);
        // Without an actor no more are tried, but the clods made so far still go up.
        if (!actor) {
            break;
        }
        actor.Tint({0.75f, 0.62f, 0.48f});
        // One every 30 degrees, so twelve close the circle, each up to 10 degrees off its place.
        const Vec3 outward = Compass(30.0f * i + Roll(-10, 10)());
        clods.push_back({.a = actor,
                         .p = at + outward * (0.55f * big + Roll(-0.08f, 0.08f)()),
                         .sz = Roll(0.18f, 0.3f)() * big,
                         .rot = kAnyAngle()});
    }
    // The crater may be dug in the middle of an effect, so a clod's age counts from `bornAt` and
    // not from the effect's start. The function owns the list, which would otherwise be gone when
    // PushUpClods returns.
    fx.AfterStep([clods = std::move(clods), bornAt = fx.t](const Seq& running) {
        for (const Clod& clod : clods) {
            Place(clod, running.t - bornAt);
        }
    });
}

void RaiseSmoke(Seq& fx, Vec3 at, float big) {
    for (int i = 0; i < 8; ++i) {
        const Vec3 outward = Compass(45.0f * i + Roll(-15, 15)());
        fx.Bill(kSmokeFilm.Film(),
                {.at = at + outward * 0.3f + kUp * 0.25f,
                 .life = {1.2f, 1.8f},
                 .size = {0.12f * big, Roll(0.3f, 0.42f)() * big},
                 .color = {0.72f, 0.62f, 0.5f, 0.45f},
                 .fin = 0.05f,
                 .hold = 0.25f,
                 .v = outward * (Roll(1.4f, 2.2f)() * big) + kUp * Roll(0.35f, 0.7f)()});
    }
    fx.Bill(kSmokeFilm.Film(), {.at = at + kUp * 0.5f,
                                .life = 1.8f,
                                .size = {0.2f * big, 0.55f * big},
                                .color = {0.66f, 0.57f, 0.46f, 0.4f},
                                .fin = 0.05f,
                                .v = kUp * 0.9f});
}

void ScarTheGround(Seq& fx, Vec3 at, float big) {
    // The three marks share a centre but lie at 0.043, 0.044 and 0.06, as flat pictures in one
    // plane could flicker through each other.
    fx.Ground(TC_GLOW, {.at = Gd(at, 0.043f),
                        .life = 4.5f,
                        .size = {0.25f * big, 0.42f * big},
                        .color = {0.12f, 0.08f, 0.05f, 0.85f},
                        .alpha = true,
                        .fin = 0.02f,
                        .hold = 0.7f});
    fx.Ground(TC_TRAIL, {.at = Gd(at, 0.044f),
                         .life = 4.5f,
                         .size = {0.35f * big, 0.6f * big},
                         .color = {0.55f, 0.45f, 0.35f, 0.8f},
                         .alpha = true,
                         .fin = 0.02f,
                         .hold = 0.7f,
                         .rot = kAnyAngle});
    fx.Ground(TC_RING, {.at = Gd(at, 0.06f),
                        .life = 0.5f,
                        .size = {0.3f * big, 1.4f * big},
                        .color = {0.7f, 0.6f, 0.45f, 0.6f},
                        .alpha = true,
                        .fin = 0.03f});
}

void ThrowFlecks(Seq& fx, Vec3 at, float big) {
    for (int i = 0; i < 30; ++i) {
        // Holds the speed as well as the heading. The upward speed isn't scaled by `big`, so a
        // greater blow throws flecks wider, not higher.
        const Vec3 outward = Compass(kAnyAngle()) * (Roll(1.5f, 4)() * big);
        fx.Bill(TC_GLOW, {.at = at + kUp * 0.2f,
                          .life = {0.6f, 1.1f},
                          .size = {0.025f, 0.05f},
                          .color = {0.4f, 0.32f, 0.24f, 0.95f},
                          .alpha = true,
                          .fin = 0.02f,
                          .hold = 0.7f,
                          .v = outward + kUp * Roll(2, 5)(),
                          .grav = true});
    }
}

}  // namespace

void TvCrater(Seq& fx, Vec3 at, float big) {
    ScarTheGround(fx, at, big);
    PushUpClods(fx, at, big);
    RaiseSmoke(fx, at, big);
    // `big` raises both the number and the power: 1.4 gives 25 rocks at 1.61.
    SpawnRocks(fx, at, RoundToInt(18 * big), 1.15f * big);
    ThrowFlecks(fx, at, big);
}

}  // namespace Orvessa::Keepwright::Skills
