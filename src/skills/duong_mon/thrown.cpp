// A sleeve arrow, and a nail that chains the soul.
#include "skills/duong_mon/cells.hpp"
#include "skills/duong_mon/effects.hpp"
#include "skills/duong_mon/venom.hpp"

namespace Orvessa::Keepwright::Skills {

bool DmTruyTam(Seq& fx) {
    // Projectile draws the arrow from 0.1 s until 0.3 s, when its share of the way reaches 1.
    constexpr Missile kArrow{.picture = DT_ARROW, .delay = 0.1f, .seconds = 0.2f, .size = 0.3f};
    if (fx.First()) {
        fx.Sound("dm_sleeve_arrow",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .at = fx.aim.from});
    }
    Projectile(fx, kArrow);
    // Checked before the return, so the hit is still played in the very call that ends the effect.
    if (fx.Once(kArrow.Lands())) {
        DrawSplash(fx, {.picture = DT_SPLASH, .size = {0.2f, 0.4f}});
        DmBurst(fx, fx.aim.g, {.size = 0.7f, .source = "DM59"});
    }
    return fx.t < kArrow.Lands();
}

bool DmTangHon(Seq& fx) {
    constexpr Missile kNail{.picture = DT_NAIL, .delay = 0.3f, .seconds = 0.3f, .size = 0.42f};
    constexpr float kChained = 2;  // seconds
    if (fx.First()) {
        fx.Sound("dm_soul_nail", {.at = fx.aim.from});
    }
    Projectile(fx, kNail);
    if (fx.Once(kNail.Lands())) {
        DrawSplash(fx, {.picture = DT_SPLASH, .size = {0.25f, 0.5f}, .life = 0.45f});
        fx.Kick(fx.aim.dir, 5, 0.2f);
        DmBurst(fx, fx.aim.g, {.size = 1.1f, .force = SIGNATURE, .source = "DM830"});
    }
    const float since = fx.t - kNail.Lands();
    // The chain lives for one frame and must be drawn again in each call. It keeps its alpha of
    // 0.75 until 1.6 s after the hit, then fades to 0 at 2 s; at 1.8 s it is 0.375.
    if (since > 0) {
        fx.Ground(DT_CHAIN, {.at = Gd(fx.aim.g, 0.06f),
                             .life = kThisFrame,
                             .size = 0.4f,
                             .color = kWhite.WithAlpha(0.75f * Clamp01((kChained - since) / 0.4f)),
                             .rot = 30 * since});
    }
    // Counted from the landing, so a longer flight lengthens the whole effect and leaves the
    // chained time as it is.
    return since < kChained;
}

}  // namespace Orvessa::Keepwright::Skills
