/*
 * Plays two skills around the hero in growing numbers and logs what each load costs. Ensure keeps
 * a single probe and points it at the current hero. Update waits for the game to settle and then
 * hands the elapsed time to levels_, which calls back with the size of a burst to play or with a
 * report to log.
 */
#include "effects/modules/nga_mi_perf.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "effects/vfx.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "sprites/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Plays ever more of the sect's effects around the hero, and logs the frame times.
constexpr OnWhenOne MeasuresEffects{"-zarnnmperf"};

constexpr float kSettleSeconds = 3;

Vec3 SomewhereNear(Vec3 centre) {
    constexpr float kCells = 3;
    // Without a known grid step the fallback of 0.5 gives a reach of 3 * 2 * 0.5 = 3.
    const float reach = kCells * 2 * std::abs(SpriteHooks::gridStepX().value_or(0.5f));
    const float heading = Random::Shared().Range(0.0f, 2 * kPi);
    // The root makes up for the larger area of the outer rings, so the plays are spread evenly
    // over the disc.
    return centre + Vec3(std::cos(heading), std::sin(heading), 0) *
                        (reach * std::sqrt(Random::Shared().Value()));
}

}  // namespace

void ZARN_NgaMiPerf::Ensure(Handle<Node> hero) {
    if (!hero || !MeasuresEffects()) {
        return;
    }
    if (!inst) {
        inst = Node::Create("~ZARN_NgaMiPerf")->Add<ZARN_NgaMiPerf>();
    }
    inst->hero_ = hero;
}

void ZARN_NgaMiPerf::Update() {
    if (!hero_) {
        return;
    }
    const float now = Time::Unscaled();
    // Only the first frame with a hero sets this, so the levels run on one clock even if the hero
    // is replaced.
    t0_ = t0_.value_or(now + kSettleSeconds);
    if (now < *t0_) {
        return;
    }
    levels_.Tick(
        now - *t0_, ZARN_Vfx::active, [this](int count) { PlayBurst(count); },
        [](const LoadLevels::Report& report) {
            Log::Info("[ZARN_NMPERF] {} modules_live_max={} gc_kb={}", report.frameTimes,
                      report.mostLive, report.grownKb);
        });
}

void ZARN_NgaMiPerf::PlayBurst(int count) const {
    const Handle<ZARN_VfxHost> hero = ZARN_VfxHost::Of(hero_);
    // Looked up for each burst, so the plays use whichever hero Ensure set last. Each count stands
    // for two skills, so a count of 5 starts ten.
    for (int i = 0; i < count; ++i) {
        ZARN_Vfx::PlaySkill("VFX_NM_BASIC_01", {.caster = hero,
                                                .at = SomewhereNear(hero->Feet()),
                                                .flight = 0.3f,
                                                .scale = 0.6f,
                                                .castTime = 0.05f});
        ZARN_Vfx::PlaySkill("VFX_AOE_TUTUONG_01",
                            {.caster = hero, .at = SomewhereNear(hero->Feet()), .castTime = 0.1f});
    }
}

}  // namespace Orvessa::Keepwright
