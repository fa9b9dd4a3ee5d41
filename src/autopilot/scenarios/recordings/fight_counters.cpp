/*
 * Writes out counters that the effects, the sounds and the simulation keep for themselves; nothing
 * is counted here. LogFightCounters gives a line for sounds, two for pools and wow effects, and
 * two more when the 3D spear effects are on, while LogPerformance joins the caller's figures to a
 * few of the counters. Those outside the simulation are statics that nothing here sets back.
 */
#include "autopilot/scenarios/recordings/fight_counters.hpp"

#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "effects/flat/fx_pool.hpp"
#include "effects/overlay/kn_fx.hpp"
#include "effects/overlay/qo_fx.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/room_effects/wow/wow_layer.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/battle_sfx.hpp"
#include "skills/spear/counts.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "world3d/view/effect_camera.hpp"

namespace Orvessa::Keepwright {
namespace {

// Pool needs only static Created, Reused and Recycled, so pools without a common base can share
// one format.
template <class Pool>
std::string PoolStr(std::string_view name) {
    return fmt::format("{} tao {} dung lai {} tra {}", name, Pool::Created, Pool::Reused,
                       Pool::Recycled);
}

void LogSounds(Autopilot& run) {
    const auto battle = Probe::Sim();
    // Without a battle a default Statistics stands in, so the line is written all the same.
    const Sim::Statistics stats = battle ? battle->stats : Sim::Statistics();
    // Guards the name below: with no battle or no zarnKim, TAT is logged and neither is
    // dereferenced.
    const bool hasMetal = battle && battle->switches.zarnKim;
    run.L(
        "AUDIO {} | phan don {} (sim {} lan, {} st, giet {}) | kim {} | giam {} | am cu {} chan {}",
        ZARN_AudioMix::Stats(), ZARN_AudioMix::Reflects, stats.zarnReflectEvents,
        RoundToInt(stats.zarnReflectDealt), stats.zarnReflectKills,
        hasMetal ? battle->switches.zarnKim->name : "TAT", RoundToInt(stats.zarnKimMitigated),
        ZARN_BattleSfx::Played, ZARN_BattleSfx::Throttled);
}

}  // namespace

void LogFightCounters(Autopilot& run) {
    LogSounds(run);
    run.L("QOPOOL {} | {}", PoolStr<ZARN_QoFx>("qo"), PoolStr<ZARN_KnFx>("kn"));
    run.L("FXPOOL {} | hero_skips {} | close_impacts {}", ZARN_FxPool::Stats(),
          WowLayer::WowHeroSkips, WowLayer::WowCloseImpacts);
    if (ZARN_TvVfx3D::Flag()) {
        run.L("TVVFX {} | w3d fx frames {}", SpearSect::Stats(), EffectCamera::FxFrames);
        run.L("TVVFXCAT {}", SpearSect::CatStats());
    }
}

void LogPerformance(Autopilot& run, std::string_view summary, int casts) {
    run.L("PERF {} | sk24_casts {} | sk24_releases {} | wow_peak {} | {}", summary, casts,
          CrescentStats::Sk24Releases, WowLayer::WowPeakSprites, CoStat());
}

}  // namespace Orvessa::Keepwright
