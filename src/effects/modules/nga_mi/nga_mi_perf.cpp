/*
 * Measures what two skills cost by playing them around the hero at rising load. Ensure keeps a
 * single probe and points it at the current hero. After a pause, Update works out the level from
 * the clock, takes one sample per frame and starts a burst when one is due. EnterLevel closes each
 * level, and it must report before it changes lvl_ and clears the samples, since Report reads
 * both.
 */
#include "effects/modules/nga_mi/nga_mi_perf.hpp"

#include <numeric>

#include "core/log.hpp"
#include "core/random.hpp"
#include "effects/vfx.hpp"
#include "engine/platform/memory.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "sprites/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Plays ever more of the sect's effects around the hero, and logs the frame times.
constexpr OnWhenOne MeasuresEffects{"-zarnnmperf"};

/// The plays in a burst, by load level.
constexpr std::array N{0, 1, 5, 10, 20};
constexpr float kSettleSeconds = 3;
constexpr float kLevelSeconds = 6;
constexpr float kBurstGap = 0.9f;
// Levels with fewer samples are not logged. This also keeps Report from running on the first
// change of level, when lvl_ is still -1 and there are no samples.
constexpr int kFewestSamples = 11;

Vec3 SomewhereNear(Vec3 centre) {
    constexpr float kCells = 3;
    const float reach = kCells * 2 * std::abs(SpriteHooks::gridStepX().value_or(0.5f));
    const float heading = Random::Shared().Range(0.0f, 2 * kPi);
    // The square root spreads the points evenly over the disc. Without it they would crowd around
    // the centre.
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
    // Fixed on the first frame that has a hero and unchanged from then on, so a later hero does
    // not restart the levels.
    t0_ = t0_.value_or(now + kSettleSeconds);
    if (now < *t0_) {
        return;
    }
    // At 13 seconds past the start this gives level 2, with bursts of 5. At 30 it gives 5, which
    // is past the end of N: the last level is reported and sampling stops.
    if (const int level = FloorToInt((now - *t0_) / kLevelSeconds); level != lvl_) {
        EnterLevel(level);
    }
    if (!InRange(lvl_, N)) {
        return;
    }
    ms_.push_back(Time::UnscaledDelta() * 1000);
    liveMax_ = std::max(liveMax_, ZARN_Vfx::active);
    if (now >= next_ && N[lvl_] > 0) {
        next_ = now + kBurstGap;
        PlayBurst(N[lvl_]);
    }
}

void ZARN_NgaMiPerf::EnterLevel(int level) {
    if (Count(ms_) >= kFewestSamples) {
        Report();
    }
    lvl_ = level;
    ms_.clear();
    liveMax_ = 0;
    gc0_ = AllocatedBytes();
}

void ZARN_NgaMiPerf::Report() {
    // Sorting in place loses the order of the frames, which the caller clears next anyway. With
    // 360 frames the 95th percentile is the entry at 342.
    std::ranges::sort(ms_);
    const int frames = Count(ms_);
    Log::Info(
        "[ZARN_NMPERF] n={} frames={} avg_ms={:.2f} p95_ms={:.2f} max_ms={:.2f} "
        "modules_live_max={} gc_kb={}",
        N.at(lvl_), frames, std::accumulate(ms_.begin(), ms_.end(), 0.0) / frames,
        ms_[ToInt(frames * 0.95)], ms_.back(), liveMax_, (AllocatedBytes() - gc0_) / 1024);
}

void ZARN_NgaMiPerf::PlayBurst(int count) const {
    const Handle<ZARN_VfxHost> hero = ZARN_VfxHost::Of(hero_);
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
