// A spirit dog runs at the target, and six walls of earth shut it in among vines.
#include "skills/scenery/cells.hpp"
#include "skills/voz_eved/voz_eved.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// The end of the run is also the moment the walls rise and the vines begin, so moving it moves all
// three.
constexpr Span kRun{.from = 0.08f, .to = 0.42f};
// The vines have faded to nothing by now. The walls rise at 0.42 and live 2.8 seconds, to 3.22, a
// little longer than the step.
constexpr float kEnd = 2.9f;
constexpr float kLeastCells = 1.2f;

void SetOut(Seq& fx) {
    fx.Sound("cb_acau");
    fx.Bill(C2_SWEEP, {.at = fx.aim.from + kUp * 0.5f + fx.aim.dir * 0.4f,
                       .life = 0.4f,
                       .size = {0.4f, 0.55f},
                       .color = kWhite.WithAlpha(0.8f),
                       .fin = 0.05f,
                       .rot = ScreenAng(fx.aim.dir) + 180});
}

// Place and size both follow from the clock: at t = 0.25 the share is 0.5, so the dog is halfway
// and 0.35 in size. Its quad lives 0.04 seconds and relies on being redrawn.
void DrawDog(Seq& fx) {
    const float share = InverseLerp(kRun.from, kRun.to, fx.t);
    fx.Bill(C2_WOLF, {.at = fx.aim.Along(share) + kUp * 0.8f,
                      .life = 0.04f,
                      .size = 0.3f + 0.1f * share,
                      .color = kWhite.WithAlpha(0.8f),
                      .hold = 0.95f,
                      .flipX = ZARN_World3D::ScreenDir(fx.aim.dir).x < 0});
}

void RaiseWall(Seq& fx, Vec3 foot) {
    fx.Bill(C2_WALL, {.at = Gd(foot, 0.45f),
                      .life = 2.8f,
                      .size = {0.1f, 0.35f},
                      .color = {0.8f, 1, 0.8f, 0.5f},
                      .alpha = true,
                      .fin = 0.06f,
                      .hold = 0.75f});
    fx.Bill(W_DUST, {.at = Gd(foot, 0.25f),
                     .life = 0.9f,
                     .size = {0.15f, 0.4f},
                     .color = {0.85f, 0.78f, 0.65f, 0.55f},
                     .alpha = true,
                     .fin = 0.06f,
                     .v = kUp * 0.25f});
}

void RaiseWalls(Seq& fx, float radius) {
    for (int wall = 0; wall < 6; ++wall) {
        // The walls stand at 15, 75, 135, 195, 255 and 315 degrees, at three quarters of the
        // radius: 1.5 metres out when it is 2.
        RaiseWall(fx, fx.aim.g + Compass(60.0f * wall + 15) * (0.75f * radius));
    }
    fx.Bill(C2_DUST, {.at = Gd(fx.aim.g, 0.35f),
                      .life = 0.9f,
                      .size = {0.3f, 0.6f},
                      .color = kWhite.WithAlpha(0.7f),
                      .alpha = true,
                      .fin = 0.05f});
    fx.Kick(-kUp, 6, 0.25f);
    fx.Impact(THO, HEAVY, fx.aim.g, 0.6f * radius, "CB491");
}

void DrawVines(Seq& fx, float radius) {
    fx.Ground(C2_VINE, {.at = fx.aim.g,
                        .life = 0.03f,
                        .size = 0.45f * radius,
                        .color = kWhite.WithAlpha(0.6f * Clamp01((kEnd - fx.t) / 0.4f)),
                        .hold = 0.95f,
                        .rot = 20 * fx.t});
}

}  // namespace

bool CbcAcCau(Seq& fx) {
    // Worked out on each call and handed to both walls and vines, so that the ring, the impact and
    // the ground cover keep to one scale.
    const float radius = fx.aim.Metres(kLeastCells);
    fx.BiasAt(fx.aim.Along(0.6f));
    if (fx.First()) {
        SetOut(fx);
    }
    if (fx.Every(kRedrawn, kRun)) {
        DrawDog(fx);
    }
    if (fx.Once(kRun.to)) {
        RaiseWalls(fx, radius);
    }
    if (fx.Every(kRedrawn, {.from = kRun.to, .to = kEnd})) {
        DrawVines(fx, radius);
    }
    return fx.t < kEnd;
}

}  // namespace Orvessa::Keepwright::Skills
