/*
 * Fights one battle on stage 1 while a watcher running beside it films up to three skills of the
 * developer's effects, and logs the effects' counters at the end.
 */
#include "autopilot/scenarios/gear/phases.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/hud.hpp"
#include "devtools/battle_effects/vfx_battle_dev.hpp"
#include "effects/playback/pool.hpp"
#include "effects/vfx.hpp"

namespace Orvessa::Keepwright {
namespace {

using Effects = ZARN_VfxBattleDev;

/// Films the first skills that the developer's effects show. Run it beside the battle.
Steps VfxWatch(Autopilot& run) {
    constexpr int kFilmed = 3;
    constexpr float kPatience = 90;
    for (int k = 0; k < kFilmed; ++k) {
        // Read anew in each round, so plays that came during the last film don't set off the next
        // one.
        const int before = Effects::plays;
        co_await UntilOrAfter(kPatience, [before] { return Effects::plays != before; });
        // The wait ends on a new play or after 90 seconds; an unchanged count means the latter.
        if (Effects::plays == before) {
            co_return;
        }
        co_await GifFrames(run, fmt::format("gif_VFX_SKILL_{}", k), /*count=*/26, /*every=*/0.04f);
    }
}

}  // namespace

Steps FilmEffectsInBattle(Autopilot& run) {
    run.deployBarb = 14;
    run.deployArch = 8;
    run.Run(VfxWatch(run));
    co_await Fight(run, {.stage = 1, .tag = "VFX", .fullShots = true});
    run.L("VFXDEV plays={} reflects={} prewarmMs={} modules={} statuses={}", Effects::plays,
          Effects::reflects, Format::Number(Effects::prewarmSec * 1000, "0"),
          ZARN_VfxPool::Objects(), ZARN_Vfx::statusesApplied);
}

}  // namespace Orvessa::Keepwright
