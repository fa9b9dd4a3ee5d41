// A rising wind around the hero, for as long as the skill lasts.
#include "skills/doan_thi/cells.hpp"
#include "skills/doan_thi/effects.hpp"

namespace Orvessa::Keepwright::Skills {

bool DtThienNam(Seq& fx) {
    constexpr Color kWind{0.7f, 1, 0.95f};
    // The cast's cells serve as the length in seconds here, with a floor of one second.
    const float seconds = std::max(fx.aim.cast.cells, 1.0f);
    // Comes before the position is read, so each step draws around the aim as this call leaves it.
    fx.aim.StayWithHero();
    const Vec3 at = Gd(fx.aim.from, 0);
    if (fx.First()) {
        fx.Sound("dt_wind_step",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .at = fx.aim.from});
        fx.Bill(K_PILLAR, {.at = at + kUp * 0.3f,
                           .life = 0.6f,
                           .size = {0.15f, 0.4f},
                           .color = kWind.WithAlpha(0.7f),
                           .alpha = true,
                           .fin = 0.05f});
    }
    // Rises over the first 0.2 s and falls over the last 0.4 s. With a length of 1 s, it is 0.5 at
    // 0.8 s. The floor of one second keeps the two ramps apart, so full strength is always reached
    // between them.
    const float strength = Clamp01(fx.t / 0.2f) * Clamp01((seconds - fx.t) / 0.4f);
    if (fx.Every(0.14f)) {
        // A ring takes the strength of the moment it is made, so later rings are fainter.
        fx.Ground(K_RIPPLE, {.at = Gd(at, 0.04f),
                             .life = 0.6f,
                             .size = {0.12f, 0.4f},
                             .color = {0.6f, 1, 0.9f, strength},
                             .fin = 0.1f});
    }
    if (fx.Every(0.1f)) {
        fx.Bill(K_SPIRAL, {.at = at + InBall() * 0.35f + kUp * 0.4f,
                           .life = 0.6f,
                           .size = {0.08f, 0.2f},
                           .color = kWind.WithAlpha(strength),
                           .alpha = true,
                           .fin = 0.1f,
                           .spin = 200,
                           .v = kUp * 0.5f});
    }
    return fx.t < seconds;
}

}  // namespace Orvessa::Keepwright::Skills
