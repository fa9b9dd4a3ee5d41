// A poisoned palm, an eruption of poison, and a wind full of insects.
#include "skills/duong_mon/duong_mon.hpp"
#include "skills/ngu_doc/ngu_doc.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// The single outbreak of NdThienCanh. The picture and the impact grow with the radius, while the
// smoke and the burst keep their size.
void Erupt(Seq& fx, float radius) {
    fx.Bill(NC_ERUPT, {.at = Gd(fx.aim.g, 0.4f),
                       .life = 0.8f,
                       .size = {0.35f * radius, 0.5f * radius},
                       .color = kWhite.WithAlpha(0.85f),
                       .alpha = true,
                       .fin = 0.05f});
    fx.Bill(kSmokeFilm.Film(), {.at = fx.aim.g + kUp * 0.3f,
                                .life = 2,
                                .size = {0.3f, 0.8f},
                                .color = {0.45f, 0.6f, 0.3f, 0.45f},
                                .v = kUp * 0.3f});
    fx.Kick(-kUp, 5, 0.22f);
    fx.Sound("nd_toxic_erupt");
    DmBurst(fx, fx.aim.g, {.size = 1.3f, .force = SIGNATURE, .source = "ND90"});
    fx.Impact(DOC, HEAVY, fx.aim.g, 0.9f * radius, "ND90");
}

}  // namespace

// The shot and the hit share one Missile, so a change to its times moves the splash along with the
// landing.
bool NdDocSa(Seq& fx) {
    constexpr Missile kPalm{.picture = NC_PALM, .delay = 0.12f, .seconds = 0.25f, .size = 0.4f};
    if (fx.First()) {
        fx.Sound("nd_poison_palm",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .at = fx.aim.from});
    }
    Projectile(fx, kPalm);
    // Must come before the return: the step that lands the palm is also the last one.
    if (fx.Once(kPalm.Lands())) {
        DrawSplash(fx, {.picture = NC_SPLASH, .size = {0.22f, 0.45f}, .alpha = true});
        DmBurst(fx, fx.aim.g, {.size = 0.75f, .source = "ND86"});
    }
    return fx.t < kPalm.Lands();
}

// Veins first, the eruption at 0.35 seconds, then bubbles. The last bubble starts by 3.5 and lives
// for 0.9, so it is gone before the end at 4.6.
bool NdThienCanh(Seq& fx) {
    constexpr float kEruption = 0.35f;
    const float radius = fx.aim.Metres(1);
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        fx.Ground(NC_VEINS, {.at = fx.aim.g,
                             .life = 4.5f,
                             .size = {0.2f * radius, 0.55f * radius},
                             .color = kWhite.WithAlpha(0.75f),
                             .alpha = true,
                             .hold = 0.7f});
    }
    if (fx.Once(kEruption)) {
        Erupt(fx, radius);
    }
    if (fx.Every(0.35f, {.from = kEruption, .to = 3.5f})) {
        // A range, rolled separately for each axis, so the bubbles fill a square 0.7 of the radius
        // wide.
        const Roll aside(-0.35f * radius, 0.35f * radius);
        fx.Bill(NC_BUBBLE, {.at = Gd(fx.aim.g + Vec3(aside(), 0, aside()), 0.4f),
                            .life = 0.9f,
                            .size = {0.12f, 0.24f},
                            .color = kWhite.WithAlpha(0.6f),
                            .alpha = true,
                            .fin = 0.2f,
                            .v = kUp * 0.4f});
    }
    return fx.t < 4.6f;
}

bool NdAmPhong(Seq& fx) {
    constexpr Span kWind{.from = 0.15f, .to = 0.6f};
    const float longest = fx.aim.Metres(2.5f);
    // Reaches 0.4 past the target, but no less than 2 and no more than longest: a target 3 away
    // gives 3.4, one at 1 gives 2. The inner max is needed because std::clamp must not get an
    // upper bound below its lower one.
    const float length =
        std::clamp(Distance(fx.aim.from, fx.aim.g) + 0.4f, 2.0f, std::max(longest, 2.0f));
    const auto along = [&](float share) { return fx.aim.from + fx.aim.dir * (share * length); };
    fx.BiasAt(along(0.5f));
    if (fx.First()) {
        fx.Sound("nd_ghost_wind", {.at = fx.aim.from});
    }
    // Drawn for one frame at a time, moving evenly: at 0.375 seconds it is halfway along.
    if (fx.In(kWind)) {
        // Mirrors the picture for one side and turns it half around for the other, so that it is
        // upright both ways.
        const bool toTheRight = ZARN_World3D::ScreenDir(fx.aim.dir).x >= 0;
        fx.Bill(NC_WIND, {.at = along(InverseLerp(kWind.from, kWind.to, fx.t)) + kUp * 0.7f,
                          .life = kThisFrame,
                          .size = 0.45f,
                          .color = kWhite.WithAlpha(0.8f),
                          .alpha = true,
                          .rot = ScreenAng(fx.aim.dir) + (toTheRight ? 0 : 180),
                          .flipX = toTheRight});
    }
    // The wind has come two thirds of the way by now, so the insects and the burst appear ahead of
    // it, at 80%.
    if (fx.Once(0.45f)) {
        fx.Bill(NC_BUGS, {.at = along(0.8f) + kUp * 0.7f,
                          .life = 1.6f,
                          .size = {0.3f, 0.5f},
                          .color = kWhite.WithAlpha(0.7f),
                          .alpha = true,
                          .fin = 0.1f,
                          .spin = 40});
        DmBurst(fx, along(0.8f), {.size = 0.9f, .force = HEAVY, .source = "ND93"});
    }
    return fx.t < 1.8f;
}

}  // namespace Orvessa::Keepwright::Skills
