// Two crescents of fire sweep around the hero, and leave a ring of flames.
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/thien_nhan/effects.hpp"
#include "skills/thien_nhan/fire_kit.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the sweep strikes.
constexpr NumberOption HitAt{"-zarntn146hit", 0.45f};

// Draws one step of both arcs. `share` runs from 0 to 1 and turns the crescents from -150 to 150
// degrees about the aim: at 0.5 one lies straight ahead and the other straight behind. Each
// picture lives 0.18 s, so steps 0.03 s apart overlap into a moving streak.
void Sweep(Seq& fx, float radius, float share) {
    const float turned = 300 * share - 150;
    for (const float half : {0.0f, 180.0f}) {
        const Vec3 outward = AngleAxis(turned + half, kUp) * fx.aim.dir;
        fx.Bill(Q_CRESC, {.at = fx.aim.from + outward * (0.55f * radius) + kUp * 0.8f,
                          .life = 0.18f,
                          .size = Metres(0.5f, 0.65f),
                          .color = {1, 0.72f, 0.45f, 0.95f},
                          .alpha = true,
                          .fin = 0.1f,
                          .rot = ScreenAng(outward)});
    }
}

// The seal and the ring lie around the hero, while the burst and the impact sit at `middle`, a
// third of the radius or so ahead.
void Ignite(Seq& fx, Vec3 middle, float radius) {
    Log::Info("[BENCH] TN146 QUET t={}", Format::Number(fx.t, "0.00"));
    fx.Ground(Q_SEAL, {.at = Gd(fx.aim.from, 0.045f),
                       .life = 1.2f,
                       .size = Metres(0.4f * radius, radius),
                       .color = {1, 0.6f, 0.5f, 0.6f},
                       .fin = 0.05f,
                       .hold = 0.4f,
                       .spin = 60});
    TnkBurst(fx, middle, 0.9f * radius, /*power=*/1.1f);
    FireRing(fx, fx.aim.from, radius, /*count=*/10,
             {.grown = {0.6f, 0.9f}, .life = {0.8f, 1.2f}, .alpha = 0.95f});
    fx.Kick(fx.aim.dir, 7, 0.2f);
    fx.Impact(HOA, HEAVY, middle, radius, "TN146");
    fx.Sound("tn_meteor_impact", {.volume = 0.85f});
}

}  // namespace

bool TnLietHoa(Seq& fx) {
    constexpr float kSweepsFor = 0.35f;
    const float hitAt = HitAt();
    // With the default hit at 0.45 s the sweep runs from 0.25 to 0.6 s. The blow therefore lands
    // in mid-sweep, at a share of about 0.57, when the first crescent is 21 degrees past the aim.
    const float sweepsFrom = hitAt - 0.2f;
    const float radius = 0.85f * fx.aim.Metres(/*leastCells=*/1.4f);
    fx.aim.Follow();
    // Worked out after Follow, so that it uses the aim as that call leaves it.
    const Vec3 middle = fx.aim.from + fx.aim.dir * (0.35f * radius);
    fx.BiasAt(middle);
    if (fx.First()) {
        fx.Sound("tn_meteor_warn", {.priority = ZarnPrio::PlayerAction, .volume = 0.6f});
        fx.Bill(Q_CLOUD, {.at = Gd(middle, 2.6f),
                          .life = 1.6f,
                          .size = Metres(0.6f * radius, 1.1f * radius),
                          .color = {1, 0.6f, 0.55f, 0.55f},
                          .alpha = true,
                          .fin = 0.2f,
                          .hold = 0.6f,
                          .spin = 40});
    }
    if (fx.Every(0.03f, {.from = sweepsFrom, .to = sweepsFrom + kSweepsFor})) {
        Sweep(fx, radius, (fx.t - sweepsFrom) / kSweepsFor);
    }
    if (fx.Once(hitAt)) {
        Ignite(fx, middle, radius);
    }
    // Small flames keep coming for a second after the hit, two at a time, inside the ring that
    // Ignite has lit.
    if (fx.Every(0.08f, {.from = hitAt, .to = hitAt + 1})) {
        TnkFlames(fx, fx.aim.from, radius, /*count=*/2);
    }
    return fx.t < hitAt + 1.4f;
}

}  // namespace Orvessa::Keepwright::Skills
