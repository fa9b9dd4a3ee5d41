/*
 * Drives a load test from the hero's position. Each tick hands the elapsed time and the number of
 * live particles to `LoadLevels`, which calls back to spawn impacts or to log a report.
 */
#include "skills/particles/impact_probe.hpp"

#include "core/log.hpp"
#include "engine/math/random_points.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "skills/particles/efk_nc.hpp"

namespace Orvessa::Keepwright {

using namespace ZARN_EfkNC;

namespace {

void PlayImpacts(int count, Vec3 middle) {
    constexpr float kSpread = 2.5f;  // cells
    for (int i = 0; i < count; ++i) {
        const Vec3 aside(RandomInDisc() * (kSpread * ScaledCell()), 0);
        // `Rolled` takes only the angle from the random vector; the size stays at 1.3 cells.
        Play("SL_IMPACT", middle + aside, Rolled(RandomInDisc(), 1.3f));
    }
}

}  // namespace

void ImpactProbe::Tick() {
    const Handle<ZARN_Char3D> hero = On() ? ZARN_Char3D::Hero() : nullptr;
    if (!hero) {
        return;
    }
    // Set on the first tick that finds a hero, then kept, so the clock runs on even if the hero is
    // missing for a while.
    perfT0_ = perfT0_.value_or(Time::Unscaled());
    levels_.Tick(
        Time::Unscaled() - *perfT0_, ZARN_EfkLab::Instances(),
        [hero](int count) { PlayImpacts(count, HeroAnchors(hero->Rig()).BladeMidWorld()); },
        [](const LoadLevels::Report& report) {
            Log::Info("[ZARN_EFKNC] PERF {} inst_max={} gc_kb={} effects_live={}",
                      report.frameTimes, report.mostLive, report.grownKb, ZARN_EfkLab::Playing());
        });
}

}  // namespace Orvessa::Keepwright
