// A dragon's seal turns under the hero, and a dome of light stands over it.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/thieu_lam/cells.hpp"
#include "skills/thieu_lam/effects.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {

// Runs once a frame until it returns false. The cast's cells serve as its length in seconds, with
// one second as the least.
bool TlHangLong(Seq& fx) {
    const float seconds = std::max(fx.aim.cast.cells, 1.0f);
    const Handle<Node> hero = HeroT(fx.aim.cast.hero);
    // Looked up anew each frame, so the seal ends at once when the hero is gone.
    if (!hero || fx.t > seconds) {
        return false;
    }
    const std::optional<Vec3> at = ZARN_World3D::To3D(hero->Position());
    if (fx.First()) {
        Log::Info("[R6] TL820 HANG LONG {} s frame {}", seconds, Time::FrameCount());
        fx.Sound("sl_hanglong", {.priority = ZarnPrio::PlayerAction, .at = at});
    }
    // Without a place in the 3D world this frame draws nothing, but the effect lives on and can
    // show again later.
    if (!at) {
        return true;
    }
    fx.BiasAt(*at);
    // Fades in over 0.3 s and out over the last half second: with 3 seconds in all, at 2.75 s it
    // is 2 * 0.25 = 0.5.
    const float shown = Clamp01(fx.t / 0.3f) * Clamp01(2 * (seconds - fx.t));
    fx.Ground(TD_DRAGON, {.at = Gd(*at),
                          .life = kThisFrame,
                          .size = 0.72f,
                          .color = {1, 0.85f, 0.5f, shown},
                          .rot = 60 * fx.t});
    fx.Bill(TD_DOME,
            {.at = Gd(*at, 0.8f),
             .life = kThisFrame,
             .size = 0.55f,
             .color = {1, 0.85f, 0.5f, (0.85f + 0.15f * std::sin(5 * fx.t)) * 0.5f * shown}});
    // Unlike the seal and the dome, which are drawn afresh each frame, these wisps live 0.6 s and
    // keep the strength they were born with.
    if (fx.Every(0.25f)) {
        constexpr Roll kAside{-0.15f, 0.15f};
        fx.Bill(TD_AURA, {.at = Gd(*at, 0.7f) + Vec3(kAside(), 0, kAside()),
                          .life = 0.6f,
                          .size = {0.3f, 0.5f},
                          .color = {1, 0.7f, 0.4f, 0.65f * shown},
                          .fin = 0.2f,
                          .v = kUp * 0.6f});
    }
    return true;
}

}  // namespace Orvessa::Keepwright::Skills
