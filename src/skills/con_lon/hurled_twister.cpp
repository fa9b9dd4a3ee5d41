/*
 * Sends one whirlwind from the caster to the target, lets it swell there and then bursts it. Each
 * call works out place, size and opacity afresh from the clock, so only the twister and its
 * starting point are kept, and both are set on the first call, before the twister is ticked. The
 * release, the arrival 0.6 s later and the burst 0.75 s after that divide the timeline: dust rises
 * during the flight, and the blow falls on arrival.
 */
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/con_lon/effects.hpp"
#include "skills/con_lon/envelope.hpp"
#include "skills/toolkit/rocks.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When it sets out.
constexpr NumberOption Release{"-zarncl178rel", 0.3f};

constexpr float kFlight = 0.6f;
constexpr float kStays = 0.75f;

void StirGround(Seq& fx, Vec3 at) {
    SpawnRocks(fx, Gd(at, 0), /*count=*/1, /*power=*/0.5f);
    fx.Bill(kSmokeFilm.Film(), {.at = Gd(at, 0.1f),
                                .life = 1,
                                .size = {0.12f, 0.35f},
                                .color = {0.55f, 0.48f, 0.38f, 0.45f},
                                .v = kUp * 0.3f - fx.aim.dir * 0.5f});
}

void Arrive(Seq& fx) {
    fx.Sound("cl_wind_blade");
    fx.Impact(KIM, HEAVY, fx.aim.g, 0.8f, "CL178");
    Log::Info("[BENCH] CL178 LOC t={}", Format::Number(fx.t, "0.00"));
}

}  // namespace

bool ClwCuongPhong::operator()(Seq& fx) {
    const float release = Release();
    const float arrival = release + kFlight;
    const float end = arrival + kStays;
    fx.aim.Follow();
    fx.BiasAt(fx.aim.Along(0.6f));
    if (fx.First()) {
        twister_ = MakeTwister(fx);
        start_ = fx.aim.from + fx.aim.dir * 0.6f;
        fx.Sound("cl_wind_blade", {.priority = ZarnPrio::PlayerAction, .delay = release - 0.05f});
    }
    // It sways on its way, and no more once it is there.
    const float share = InverseLerp(release, arrival, fx.t);
    // The factor (1 - share) brings the sway to zero at arrival, so the path meets the target
    // without a jump; halfway there it is at most 0.125.
    const Vec3 sway = fx.aim.side * (0.25f * std::sin(9 * fx.t) * (1 - share));
    const Vec3 at = Lerp(start_, fx.aim.g, SmoothStep(0, 1, share)) + sway;
    const float grown = Clamp01((fx.t - arrival) / 0.3f);
    const Envelope shown{.from = release, .rise = 0.12f, .until = end, .fall = 0.2f};
    twister_.TickTwister(fx, {.at = at,
                              .height = 1.6f + 1.2f * grown,
                              .radius = 0.55f + 0.4f * grown,
                              .alpha = shown.At(fx.t)});
    if (fx.Every(0.06f, {.from = release, .to = arrival})) {
        StirGround(fx, at);
    }
    if (fx.Once(arrival)) {
        Arrive(fx);
    }
    if (fx.Once(end)) {
        twister_.TwisterBurst(fx, fx.aim.g, 1);
        fx.Sound("cl_charge", {.volume = 0.8f});
    }
    // With a release of 0.3 the arrival is at 0.9, the burst at 1.65 and the end at 3.25, well
    // after the twister's own fade of 0.2 s.
    return fx.t < end + 1.6f;
}

}  // namespace Orvessa::Keepwright::Skills
