/*
 * Two blades of wind fly out one after the other, each leaves a twister at the far end, and the
 * pair gives way to a great one that hits, keeps hitting and then bursts. Both sweeps and the
 * merge run on each call and pick their moment from the shared times below, so moving one time
 * moves what hangs on it. `EndOf` ties them together: the blades, the small twisters and the great
 * one are all placed by the same point.
 */
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/con_lon/cells.hpp"
#include "skills/con_lon/effects.hpp"
#include "skills/con_lon/envelope.hpp"
#include "skills/layer/skill_bench.hpp"
#include "skills/toolkit/rocks.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr float kWaves[] = {0.45f, 0.72f};  // when each sets out
// The waves arrive at 0.73 and 1, both before the merge at 1.25. An arrival at or after the merge
// would leave the small twisters no time to drift inward.
constexpr float kSweep = 0.28f;
constexpr float kMerge = 1.25f;
constexpr float kBurst = 2.3f;

Vec3 EndOf(const Aim& aim) {
    return aim.from + aim.dir * (0.9f * StormLength(aim));
}

void GatherSparkles(Seq& fx) {
    fx.Bill(CL_STAR, {.at = fx.aim.from + kUp + InBall() * 0.6f,
                      .life = 0.6f,
                      .size = {0.025f, 0.04f},
                      .color = kWhite.WithAlpha(0.9f),
                      .fin = 0.1f,
                      .v = kUp * 0.8f});
}

/// The first wave passes on one side of the line, the second on the other.
Vec3 Aside(const Aim& aim, int wave) {
    return wave == 0 ? aim.side : -aim.side;
}

}  // namespace

// The upper bound is raised to at least 2.5, so it can't drop below the lower one. A target at
// distance 1 gives 1.6, clamped to 2.5, and `EndOf` then lies 2.25 along the aim.
float StormLength(const Aim& aim) {
    constexpr float kLeast = 2.5f;
    return Clamp(Distance(aim.from, aim.g) + 0.6f, kLeast, std::max(aim.Metres(3), kLeast));
}

// `wave` must be 0 or 1: it picks the start time, the side and the twister, and slot 2 belongs to
// `Merge`.
void ClwNgaoTuyet::Sweep(Seq& fx, int wave) {
    const float from = kWaves[wave];
    const float arrival = from + kSweep;
    const Vec3 aside = Aside(fx.aim, wave);
    if (fx.Once(from)) {
        fx.Sound("cl_wind_blade", {.priority = ZarnPrio::PlayerAction});
    }
    if (fx.t >= from && fx.t < arrival) {
        const Vec3 along = Lerp(fx.aim.from, EndOf(fx.aim), (fx.t - from) / kSweep);
        // Each blade lives only 0.05 s and is drawn again further along on each call, which makes
        // it look like one blade in flight.
        fx.Bill(CL_BLADE, {.at = along + aside * 0.35f + kUp * 0.7f,
                           .life = 0.05f,
                           .size = 0.6f,
                           .color = {0.9f, 0.97f, 1, 0.95f},
                           .hold = 0.9f,
                           .rot = ScreenAng(fx.aim.dir) + 180 + (wave == 0 ? 12 : -12)});
    }
    // Its twister drifts into the middle, where the great one takes over.
    const float share = InverseLerp(arrival, kMerge, fx.t);
    const Envelope shown{.from = arrival, .rise = 0.15f, .until = kMerge, .fall = 0.15f};
    // The square makes the drift slow at first and quick at the end: for the first wave, halfway
    // at 0.99, the offset is still 0.45 of its 0.6. It reaches zero at the merge.
    twisters_[wave].TickTwister(fx, {.at = EndOf(fx.aim) + aside * (0.6f * (1 - share * share)),
                                     .height = 1.8f,
                                     .radius = 0.5f,
                                     .alpha = 0.9f * shown.At(fx.t)});
}

void ClwNgaoTuyet::Merge(Seq& fx) {
    const Vec3 end = EndOf(fx.aim);
    const float grown = Clamp01((fx.t - kMerge) / 0.35f);
    // The great twister appears over 0.2 s from the merge while the small ones fade over 0.15 s,
    // so they overlap and the spot is not left bare.
    const Envelope shown{.from = kMerge, .rise = 0.2f, .until = kBurst, .fall = 0.2f};
    twisters_[2].TickTwister(fx, {.at = end,
                                  .height = 2 + 1.4f * grown,
                                  .radius = 0.7f + 0.55f * grown,
                                  .alpha = shown.At(fx.t)});
    if (fx.Once(kMerge)) {
        fx.Kick(fx.aim.dir, 8, 0.25f);
        fx.Impact(BANG, SIGNATURE, end, 1.2f, "CL181");
        fx.Sound("cl_wind_blade");
        Log::Info("[BENCH] CL181 LOC NHAP t={} frame={}", Format::Number(fx.t, "0.00"),
                  Time::FrameCount());
    }
    const Span storm{.from = kMerge, .to = kBurst};
    if (fx.Every(0.2f, storm)) {
        SpawnRocks(fx, Gd(end, 0), /*count=*/1, /*power=*/0.6f);
    }
    if (fx.Every(0.45f, storm)) {
        fx.Impact(KIM, HEAVY, end, 1.6f, "CL181W");
    }
    if (fx.Once(kBurst)) {
        twisters_[2].TwisterBurst(fx, end, 1.3f);
        fx.Sound("cl_charge", {.volume = 0.9f});
    }
}

bool ClwNgaoTuyet::operator()(Seq& fx) {
    fx.BiasAt(Lerp(fx.aim.from, EndOf(fx.aim), 0.6f));
    if (fx.First()) {
        ++ZARN_SkillBench::counts.ClwCasts;
        for (Twister& twister : twisters_) {
            twister = MakeTwister(fx, /*snow=*/true);
        }
        fx.Sound("cl_charge",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .screen = false});
    }
    if (fx.Every(0.05f, {.to = kWaves[0]})) {
        GatherSparkles(fx);
    }
    Sweep(fx, 0);
    Sweep(fx, 1);
    Merge(fx);
    // The burst at 2.3 gets 1.6 s before the effect ends.
    return fx.t < 3.9f;
}

}  // namespace Orvessa::Keepwright::Skills
