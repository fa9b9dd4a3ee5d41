// The hero flicks three small fireballs, each on a curve of its own.
#include "launch/option.hpp"
#include "skills/thien_nhan/effects.hpp"
#include "skills/thien_nhan/fire_kit.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the first one sets out.
constexpr NumberOption ReleaseAt{"-zarntn151rel", 0.2f};

constexpr int kFlicks = 3;
constexpr float kFlight = 0.28f;

/// To the left, straight, to the right.
float SideOf(int flick) {
    return static_cast<float>(flick - 1);
}

// Places one fireball and an ember at `share` of its curve. Nothing moves between calls: the
// flight is a row of short-lived pictures, so it needs many calls with a rising share.
void Fly(Seq& fx, int flick, float share) {
    const Vec3 hand = fx.aim.from + kUp * 1.15f + fx.aim.dir * 0.35f;
    // The outer two bend 0.6 m to either side, which carries them about 0.3 m off the straight
    // path halfway. All three curves end at the same point, 0.5 m above the target.
    const Vec3 bend = (hand + fx.aim.g) / 2.0f + kUp * 0.5f + fx.aim.side * (0.6f * SideOf(flick));
    const Vec3 at = Bez(hand, bend, fx.aim.g + kUp * 0.5f, share);
    fx.Bill(kFireballFilm.Film(), {.at = at,
                                   .life = 0.18f,
                                   .size = {0.1f, 0.14f},
                                   .color = {1, 0.8f, 0.7f, 0.95f},
                                   .rot = kAnyAngle});
    fx.Bill(Q_EMBER, {.at = at,
                      .life = 0.3f,
                      .size = {0.04f, 0.07f},
                      .color = {1, 0.6f, 0.4f, 0.8f},
                      .v = InBall() * 0.4f});
}

}  // namespace

bool TnDanChi(Seq& fx) {
    const float releaseAt = ReleaseAt();
    fx.aim.Follow();
    fx.BiasAt(fx.aim.Along(0.5f));
    for (int flick = 0; flick < kFlicks; ++flick) {
        // By default they leave at 0.2, 0.32 and 0.44 s and land at 0.48, 0.6 and 0.72 s, so
        // flights overlap.
        const float began = releaseAt + 0.12f * flick;
        if (fx.Every(0.02f, {.from = began, .to = began + kFlight})) {
            Fly(fx, flick, (fx.t - began) / kFlight);
        }
        if (fx.Once(began + kFlight)) {
            // The bursts are set 0.15 m apart across the aim, so that they don't cover one
            // another.
            TnkBurst(fx, fx.aim.g + fx.aim.side * (0.15f * SideOf(flick)), /*radius=*/0.45f,
                     /*power=*/0.6f);
            fx.Kick(fx.aim.dir, 2.5f, 0.08f);
            fx.Sound("tn_meteor_impact", {.volume = 0.45f});
        }
    }
    return fx.t < releaseAt + 1.3f;
}

}  // namespace Orvessa::Keepwright::Skills
