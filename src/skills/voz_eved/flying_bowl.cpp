// A beggar's bowl flies at the target and bursts into a ring of leaves.
#include "skills/voz_eved/cells.hpp"
#include "skills/voz_eved/effects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Seconds in the air. DrawBowl divides the clock by it and Burst goes off at it, so the bowl
// reaches the target as it breaks, whatever the value.
constexpr float kFlight = 0.25f;

void DrawBowl(Seq& fx) {
    const float share = fx.t / kFlight;
    const Vec3 lob = kUp * (0.3f * std::sin(kPi * share));
    fx.Bill(C2_BOWL, {.at = Lerp(fx.aim.from + kUp, fx.aim.g + kUp * 0.8f, share) + lob,
                      .life = 0.04f,
                      .size = 0.2f,
                      .color = kWhite.WithAlpha(0.9f),
                      .hold = 0.95f,
                      .rot = 900 * fx.t});
}

void Burst(Seq& fx) {
    fx.Bill(C2_TAP, {.at = fx.aim.g + kUp * 0.7f,
                     .life = 0.3f,
                     .size = {0.25f, 0.45f},
                     .color = kWhite.WithAlpha(0.85f),
                     .fin = 0.03f});
    fx.Ground(C2_LEAFRING, {.at = fx.aim.g,
                            .life = 0.6f,
                            .size = {0.2f, 0.45f},
                            .color = kWhite.WithAlpha(0.7f),
                            .fin = 0.05f,
                            .spin = 200});
    fx.Bill(kFlameFilm.Film(), {.at = Gd(fx.aim.g, 0.02f),
                                .life = 0.7f,
                                .size = {0.1f, 0.26f},
                                .color = {1, 0.8f, 0.55f, 0.8f},
                                .fps = 26});
    fx.Kick(fx.aim.dir, 3, 0.12f);
    fx.Impact(HOA, MEDIUM, fx.aim.g, 0.5f, "CB137");
}

}  // namespace

bool CbcDuyenMon(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.First()) {
        fx.Sound("cb_duyenmon", {.volume = 0.9f});
    }
    // Below kFlight the share stays under 1, so no bowl is drawn past the target.
    if (fx.t < kFlight) {
        DrawBowl(fx);
    }
    if (fx.Once(kFlight)) {
        Burst(fx);
    }
    return fx.t < 1.2f;
}

}  // namespace Orvessa::Keepwright::Skills
