// A staff comes down on the target, and sparks rise from it for a while.
#include "skills/voz_eved/cells.hpp"
#include "skills/voz_eved/effects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// The ring at the caster's place starts at 0 and lives 0.8 seconds, so it is still there when the
// staff lands.
constexpr float kStrike = 0.2f;
constexpr Color kLeafGreen{0.55f, 1, 0.45f};

// Everything here belongs to one moment, so it must run once per cast: besides the quads it kicks
// the view and deals the impact.
void Strike(Seq& fx) {
    // Arc and star hang 0.75 up and 0.2 short of the target. The ember sits 0.2 lower, at 0.55,
    // while the crack and the impact use the target's own point.
    const Vec3 at = fx.aim.g - fx.aim.dir * 0.2f + kUp * 0.75f;
    fx.Bill(BC_ARC, {.at = at,
                     .life = 0.3f,
                     .size = {0.55f, 0.78f},
                     .color = kLeafGreen,
                     .fin = 0.04f,
                     .rot = ScreenAng(fx.aim.dir) + 180});
    fx.Bill(
        BC_STAR,
        {.at = at, .life = 0.12f, .size = {0.2f, 0.36f}, .color = {0.75f, 1, 0.55f}, .fin = 0.03f});
    fx.Bill(BC_EMBER, {.at = at - kUp * 0.2f,
                       .life = 0.4f,
                       .size = {0.3f, 0.6f},
                       .color = {1, 0.9f, 0.75f, 0.95f},
                       .fin = 0.04f});
    fx.Ground(BC_CRACK, {.at = fx.aim.g,
                         .life = 1.4f,
                         .size = {0.28f, 0.4f},
                         .color = kWhite.WithAlpha(0.9f),
                         .alpha = true,
                         .fin = 0.03f,
                         .hold = 0.5f,
                         .rot = kAnyAngle});
    // Each pass draws its own InBall, so the four leaves scatter; the fixed parts send them upward
    // and on along the blow.
    for (int leaf = 0; leaf < 4; ++leaf) {
        fx.Bill(BC_LEAVES, {.at = at,
                            .life = {0.6f, 0.9f},
                            .size = {0.1f, 0.16f},
                            .color = {0.85f, 1, 0.85f, 0.9f},
                            .alpha = true,
                            .fin = 0.1f,
                            .spin = {-220, 220},
                            .v = InBall() * 1.2f + kUp * 0.6f + fx.aim.dir * 0.5f});
    }
    fx.Kick(fx.aim.dir, 4, 0.15f);
    fx.Sound("cb_staff_hit", {.volume = 0.9f});
    fx.Impact(HOA, HEAVY, fx.aim.g, 0.6f, "CB140");
}

}  // namespace

// The ring opens at the start, the blow falls at kStrike and the sparks follow from 0.3, so they
// do not begin before the staff has landed.
bool CbcDaCau(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.First()) {
        fx.Ground(BC_RING, {.at = fx.aim.from,
                            .life = 0.8f,
                            .size = {0.3f, 0.5f},
                            .color = {0.5f, 1, 0.4f, 0.7f},
                            .fin = 0.1f,
                            .hold = 0.4f,
                            .spin = 120});
    }
    if (fx.Once(kStrike)) {
        Strike(fx);
    }
    // A spark born near 1.4 lives 0.3 seconds, to about 1.7, which is past the 1.5 where the step
    // ends.
    if (fx.Every(0.12f, {.from = 0.3f, .to = 1.4f})) {
        // Rolled twice below, once for x and once for z, so the sparks fill a square 0.6 wide
        // instead of lying on a diagonal. Their height is rolled apart, between 0.4 and 1.2.
        constexpr Roll kAside{-0.3f, 0.3f};
        fx.Bill(BC_STAR, {.at = fx.aim.g + Vec3(kAside(), Roll(0.4f, 1.2f)(), kAside()),
                          .life = 0.3f,
                          .size = {0.04f, 0.07f},
                          .color = {1, 0.6f, 0.25f, 0.85f},
                          .fin = 0.1f,
                          .v = kUp * 0.5f});
    }
    return fx.t < 1.5f;
}

}  // namespace Orvessa::Keepwright::Skills
