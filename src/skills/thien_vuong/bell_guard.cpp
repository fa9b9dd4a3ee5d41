/*
 * Each step decides whether the guard still runs, finds the ground under its hero, and leaves that
 * place and a strength in `at` and `alpha` for the caller to draw with.
 */
#include "skills/thien_vuong/bell_guard.hpp"

#include "skills/thien_vuong/cells.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {

bool BellGuard::Tick(Seq& fx) {
    constexpr float kLeastSeconds = 1;
    const float seconds = std::max(fx.aim.cast.cells, kLeastSeconds);
    if (!fx.aim.heroNode || fx.t > seconds) {
        return false;
    }
    at = ZARN_World3D::To3D(fx.aim.heroNode->Position());
    // Fades in over 0.3 seconds and out over the last half second: of 5 seconds, 4.75 gives 0.5.
    alpha = Clamp01(fx.t / 0.3f) * Clamp01(2 * (seconds - fx.t));
    if (!at) {
        return true;
    }
    fx.BiasAt(*at);
    if (fx.First()) {
        fx.Sound("tv_bell_armor", {.priority = ZarnPrio::PlayerAction, .at = at});
        fx.Kick(-kUp, 4, 0.2f);
        fx.Ground(TC_RING, {.at = Gd(*at, 0.06f),
                            .life = 0.5f,
                            .size = {0.2f, 0.6f},
                            .color = {1, 0.85f, 0.5f, 0.8f},
                            .fin = 0.04f});
    }
    return true;
}

}  // namespace Orvessa::Keepwright::Skills
