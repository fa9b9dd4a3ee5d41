/*
 * Ends a whirlwind with a burst: the sticks and stones it carries fly off from where they are,
 * fresh rocks, splinters and a ring of dust join them, and a crater stays behind. The angles that
 * the ticks left in the bits decide the direction of flight, so the throw carries on the circling.
 * Afterwards the twister holds no bits, and a further burst would bring only the fresh pieces.
 */
#include "skills/con_lon/cells.hpp"
#include "skills/con_lon/twister.hpp"
#include "skills/scenery/cells.hpp"
#include "skills/toolkit/rocks.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

void LeaveCrater(const Seq& fx, Vec3 at, float radius) {
    constexpr float kSpread = 1.4f;
    fx.Ground(W_CRATER, {.at = Gd(at, 0.043f),
                         .life = 6,
                         .size = Metres(0.9f * kSpread * radius, kSpread * radius),
                         .color = {0.6f, 0.55f, 0.5f, 0.95f},
                         .alpha = true,
                         .fin = 0.02f,
                         .hold = 0.6f,
                         .floor = 0.35f,
                         .rot = kAnyAngle});
}

void ThrowSplinters(const Seq& fx, Vec3 at, float radius) {
    constexpr Roll kSpeed{2, 3.5f};
    for (int i = 0; i < 5; ++i) {
        // The splinters start from random points in a ball around a spot 0.5 above the ground, so
        // they do not all spring from one place.
        fx.Bill(W_WOOD, {.at = Gd(at, 0.5f) + InBall() * (0.3f * radius),
                         .life = {0.8f, 1.2f},
                         .size = {0.08f, 0.16f},
                         .color = kWhite.WithAlpha(0.95f),
                         .alpha = true,
                         .fin = 0.02f,
                         .spin = {-500, 500},
                         .v = Compass(kAnyAngle()) * (kSpeed() * radius) + kUp * kSpeed(),
                         .grav = true});
    }
}

void RingOfDust(const Seq& fx, Vec3 at, float radius, Color color) {
    constexpr int kPuffs = 10;
    for (int i = 0; i < kPuffs; ++i) {
        const Vec3 outward = Compass(36.0f * i + Roll(-12, 12)());
        // Start, size and speed all scale with the radius, so the ring keeps its shape for a
        // twister of any width; only the lift of 0.4 is fixed.
        fx.Bill(kSmokeFilm.Film(), {.at = Gd(at, 0.2f) + outward * (0.3f * radius),
                                    .life = {1, 1.5f},
                                    .size = {0.15f * radius, 0.5f * radius},
                                    .color = color,
                                    .rot = kAnyAngle,
                                    .v = outward * (Roll(2, 3)() * radius) + kUp * 0.4f});
    }
}

}  // namespace

void Twister::TwisterBurst(Seq& fx, Vec3 at, float radius) {
    constexpr Roll kTumble{-600, 600};
    std::vector<Rock> thrown;
    const float reach = std::max(radius, 0.7f);
    for (const TwBit& bit : bits) {
        // A bit without a middle has no place to fly from; it is left out of the throw and dropped
        // with the rest below.
        if (const std::optional<Vec3> from = bit.a.Middle()) {
            const Vec3 outward(std::cos(bit.ang), 0, std::sin(bit.ang));
            // The outward direction turned by a quarter, the way in which the bits circle. At
            // angle 0 outward is x and around is z.
            const Vec3 around(-outward.z, 0, outward.x);
            thrown.push_back(
                {.a = bit.a,
                 .p = *from,
                 .v = (outward * 3.2f + around * 2.5f) * reach + kUp * Roll(1.5f, 3.2f)(),
                 .w = {kTumble(), kTumble(), kTumble()},
                 .sz = bit.sz});
        }
    }
    // The list is emptied once the actors are handed on, so a later tick no longer moves or hides
    // pieces that are flying.
    bits.clear();
    ThrowRocks(fx, std::move(thrown));
    // The number of fresh rocks grows with the radius: 1 gives 7, and 2 gives 12.
    SpawnRocks(fx, Gd(at, 0), RoundToInt(5 * radius + 2), 0.3f * radius + 0.8f);

    LeaveCrater(fx, at, radius);
    ThrowSplinters(fx, at, radius);
    RingOfDust(fx, at, radius,
               snow_ ? Color{0.85f, 0.88f, 0.92f, 0.55f} : Color{0.82f, 0.72f, 0.58f, 0.6f});
    fx.Bill(CL_STAR, {.at = Gd(at, 0.6f),
                      .life = 0.2f,
                      .size = {0.2f * radius, 0.5f * radius},
                      .color = {0.95f, 1, 1, 0.95f},
                      .fin = 0.03f});
    fx.Kick(fx.aim.dir, 6 * radius + 2, 0.2f);
}

}  // namespace Orvessa::Keepwright::Skills
