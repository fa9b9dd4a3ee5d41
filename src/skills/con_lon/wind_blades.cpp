/*
 * Plays a cast in which three blades fan out from the caster and a twister rises at the target
 * when the first one lands. The step is called repeatedly with the cast's clock, works out its
 * times from the release option, and keeps only the twister between calls. The first call has to
 * create that twister before it is ticked.
 */
#include "launch/option.hpp"
#include "skills/con_lon/cells.hpp"
#include "skills/con_lon/effects.hpp"
#include "skills/con_lon/envelope.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the blades set out.
constexpr NumberOption Release{"-zarncl175rel", 0.3f};

constexpr float kFlight = 0.3f;
// Measured from the landing of the first blade.
constexpr Envelope kTwister{.from = 0, .rise = 0.15f, .until = 0.95f, .fall = 0.25f};

void DrawBlade(Seq& fx, int blade, float share) {
    constexpr float kApart = 12;  // degrees
    // Turns the outer blades 12 degrees to either side of the aim.
    const Vec3 dir = Euler(0, kApart * (blade - 1), 0) * fx.aim.dir;
    const Vec3 at = fx.aim.from + kUp * 0.9f + dir * (share * Distance(fx.aim.from, fx.aim.g));
    fx.Bill(CL_BLADE, {.at = at,
                       .life = 0.08f,
                       .size = {0.32f, 0.38f},
                       .color = {0.9f, 1, 1, 0.85f},
                       .fin = 0.2f,
                       .rot = ScreenAng(dir) + 180});
    fx.Bill(kSmokeFilm.Film(), {.at = Gd(at, 0.1f),
                                .life = 0.6f,
                                .size = {0.05f, 0.16f},
                                .color = {0.6f, 0.53f, 0.42f, 0.35f},
                                .v = kUp * 0.6f});
}

void DrawBlades(Seq& fx, float release) {
    constexpr float kApart = 0.04f;  // seconds
    for (int blade = 0; blade < 3; ++blade) {
        // Each blade has its own clock. At 0.49 seconds with the default release, blade 0 is at
        // 0.63 of its way and blade 1 at half.
        const float share = (fx.t - release - kApart * blade) / kFlight;
        if (share >= 0 && share <= 1 && fx.Every(0.02f)) {
            DrawBlade(fx, blade, share);
        }
    }
}

}  // namespace

bool ClwHoPhong::operator()(Seq& fx) {
    const float release = Release();
    const float hit = release + kFlight;
    if (fx.First()) {
        twister_ = MakeTwister(fx);
        fx.Sound("cl_wind_blade",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .delay = release - 0.05f});
    }
    fx.aim.Follow();
    fx.BiasAt(fx.aim.Along(0.6f));
    DrawBlades(fx, release);

    // Before the landing this is negative; at -0.1 the height factor is only 0.1.
    const float age = fx.t - hit;
    twister_.TickTwister(fx, {.at = fx.aim.g,
                              .height = 1.7f * Clamp01(3 * age + 0.4f),
                              .radius = 0.5f,
                              .alpha = kTwister.At(age)});
    if (fx.Once(hit)) {
        fx.Sound("cl_charge", {.volume = 0.6f});
        fx.Impact(KIM, LIGHT, fx.aim.g, 0.5f, "CL175");
    }
    // The burst shares its time with the end of the envelope, so changing that end moves both.
    if (fx.Once(hit + kTwister.until)) {
        twister_.TwisterBurst(fx, fx.aim.g, 0.6f);
    }
    // The extra time after the burst lets its remains play out.
    return fx.t < hit + 2.35f;
}

}  // namespace Orvessa::Keepwright::Skills
