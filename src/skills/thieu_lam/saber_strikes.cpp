// The saber's two skills as pictures: a wave along a line, and a slash out of prayer beads.
#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/scene/time.hpp"
#include "skills/thieu_lam/thieu_lam.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- The wave

constexpr float kSetsOut = 0.35f;
// Must stay later than `kSetsOut`, as the share given to Run is divided by the time between them,
// 0.35 seconds.
constexpr float kArrives = 0.7f;

// Begin settles how far the wave goes, Run carries it there between `kSetsOut` and `kArrives`, and
// Arrive strikes at the end. `length` and `last` hold what has to survive from one step to the
// next.
struct SaberWave {
    float length = 0;
    Vec3 last{0};  ///< where the newest burning mark lies

    bool operator()(Seq& fx) {
        // Comes before BiasAt, which already needs the length that Begin sets.
        if (fx.First()) {
            Begin(fx);
        }
        fx.BiasAt(fx.aim.from + fx.aim.dir * (0.4f * length));
        if (fx.Once(kSetsOut)) {
            fx.Sound("sl_thientruc");
        }
        if (fx.In({.from = kSetsOut, .to = kArrives})) {
            Run(fx, (fx.t - kSetsOut) / (kArrives - kSetsOut));
        }
        // The end is worked out from `length` and not from the last step of Run, so the blow lands
        // at the same place whatever the frame rate.
        if (fx.Once(kArrives)) {
            Arrive(fx, fx.aim.from + fx.aim.dir * length);
        }
        return fx.t < 1.8f;
    }

private:
    void Begin(Seq& fx) {
        constexpr float kBeyondTarget = 0.6f;
        constexpr float kShortest = 2.5f;
        // Goes a little past the target, but within limits. A target 1 metre away gives 1.6, which
        // is raised to 2.5. The upper limit is itself kept at 2.5 or more, as `std::clamp` needs
        // its bounds in order.
        length = std::clamp(Distance(fx.aim.from, fx.aim.g) + kBeyondTarget, kShortest,
                            std::max(fx.aim.Metres(3), kShortest));
        // Marks are measured from the hero, so the first one appears only after more than 0.35
        // metres.
        last = fx.aim.from;
        Log::Info("[R6] TL27 THIEN TRUC frame {}", Time::FrameCount());
        fx.Bill(TD_LOTUS, {.at = fx.aim.from - fx.aim.dir * 0.2f + kUp * 1.3f,
                           .life = 0.6f,
                           .size = {0.2f, 0.45f},
                           .color = {1, 0.85f, 0.5f, 0.55f},
                           .fin = 0.3f});
    }

    void Run(Seq& fx, float share) {
        constexpr float kBetweenMarks = 0.35f;
        const Vec3 at = fx.aim.from + fx.aim.dir * (share * length);
        // The picture lives for one frame and is drawn again at each step, which is what makes it
        // move.
        fx.Bill(TD_WAVE, {.at = at + kUp * 0.75f,
                          .life = kThisFrame,
                          .size = 0.68f,
                          .color = {1, 0.9f, 0.65f, 0.9f},
                          .rot = ScreenAng(fx.aim.dir) + 180});
        // Spaces the marks by distance and not by frames. A wave covering 3.5 metres in 0.35
        // seconds moves about 0.17 a step at 60 frames a second, so every third step leaves a
        // mark. A step leaves at most one, so slow frames spread them wider.
        if (Distance(at, last) <= kBetweenMarks) {
            return;
        }
        last = at;
        // The trail lies flat, so its angle comes from the x and z of the direction; the upright
        // wave above uses the angle on the screen instead.
        fx.Ground(TD_TRAIL, {.at = Gd(at, 0.045f),
                             .life = 1.6f,
                             .size = {0.3f, 0.34f},
                             .color = kWhite.WithAlpha(0.75f),
                             .alpha = true,
                             .fin = 0.03f,
                             .hold = 0.4f,
                             .rot = DegreesOf({fx.aim.dir.x, fx.aim.dir.z})});
        fx.Bill(kFlameFilm.Film(), {.at = Gd(at, 0.02f),
                                    .life = {0.5f, 0.7f},
                                    .size = {0.08f, 0.22f},
                                    .color = {1, 0.8f, 0.55f, 0.75f},
                                    .fps = 24});
    }

    // `end` is the end of the wave's path, which may lie beyond the target or short of it. The
    // star, crack, smoke and blow all go there and not to `aim.g`.
    static void Arrive(Seq& fx, Vec3 end) {
        fx.Bill(TD_STAR, {.at = end + kUp * 0.6f,
                          .life = 0.3f,
                          .size = {0.3f, 0.55f},
                          .color = {1, 0.9f, 0.7f, 0.8f},
                          .fin = 0.03f});
        GroundCrack(fx, TD_CRACK, end, 1.6f, {0.38f, 0.48f});
        fx.Bill(kSmokeFilm.Film(), {.at = end + kUp * 0.2f,
                                    .life = 1.8f,
                                    .size = {0.25f, 0.7f},
                                    .color = {0.35f, 0.33f, 0.3f, 0.55f},
                                    .v = kUp * 0.35f});
        fx.Kick(fx.aim.dir, 6, 0.25f);
        fx.Impact(KIM, SIGNATURE, end, 0.7f, "TL27");
    }
};

// ---- The slash

constexpr float kSlash = 0.22f;
// Later than `kSlash` by 0.16 seconds, while the slash picture, which lives 0.3, is still showing.
constexpr float kBeadsBurst = 0.38f;

// The wheel and the runes have spins of opposite sign, so they turn against each other. Both live
// 1.1 seconds, and the glow under them goes out at 0.6.
void LayPrayerCircle(Seq& fx) {
    fx.Ground(PM_WHEEL, {.at = fx.aim.from,
                         .life = 1.1f,
                         .size = {0.25f, 0.42f},
                         .color = {1, 0.88f, 0.55f, 0.7f},
                         .fin = 0.12f,
                         .hold = 0.5f,
                         .spin = 90});
    fx.Ground(PM_RUNES, {.at = fx.aim.from,
                         .life = 1.1f,
                         .size = {0.4f, 0.52f},
                         .color = {1, 0.8f, 0.45f, 0.6f},
                         .fin = 0.15f,
                         .hold = 0.5f,
                         .spin = -45});
    fx.Ground(PM_GLOW, {.at = fx.aim.from,
                        .life = 0.6f,
                        .size = {0.3f, 0.6f},
                        .color = {1, 0.75f, 0.35f, 0.35f},
                        .fin = 0.3f});
    fx.Sound("sl_temple", {.priority = ZarnPrio::PlayerAction, .volume = 0.45f, .screen = false});
}

// The pictures are drawn at `at`, which the caller sets above the target and a little towards the
// hero. The blow itself goes to `aim.g`.
void Slash(Seq& fx, Vec3 at) {
    fx.Bill(PM_SLASH, {.at = at,
                       .life = 0.3f,
                       .size = {0.55f, 0.8f},
                       .color = {1, 0.9f, 0.6f},
                       .fin = 0.04f,
                       .rot = ScreenAng(fx.aim.dir) + 180});
    fx.Bill(PM_STAR, {.at = at,
                      .life = 0.12f,
                      .size = {0.2f, 0.36f},
                      .color = {1, 0.97f, 0.85f},
                      .fin = 0.03f,
                      .rot = 20});
    fx.Bill(PM_DUST, {.at = at,
                      .life = 0.6f,
                      .size = {0.2f, 0.42f},
                      .color = {1, 0.85f, 0.5f, 0.8f},
                      .fin = 0.04f});
    fx.Sound("sl_swing_heavy", {.volume = 0.8f});
    fx.Impact(KIM, HEAVY, fx.aim.g, 0.7f, "TL21");
}

/// The beads fly apart, and a lotus opens where they were.
void BurstBeads(Seq& fx, Vec3 at) {
    fx.Bill(PM_BEADS, {.at = at,
                       .life = 0.25f,
                       .size = {0.38f, 0.18f},
                       .color = {1, 0.9f, 0.55f, 0.95f},
                       .fin = 0.05f,
                       .spin = 600});
    // Turned 20 degrees from the first slash and set 0.15 higher, so that the two don't cover each
    // other while both are showing.
    fx.Bill(PM_SLASH, {.at = at + kUp * 0.15f,
                       .life = 0.22f,
                       .size = {0.32f, 0.45f},
                       .color = {1, 0.8f, 0.45f, 0.75f},
                       .fin = 0.04f,
                       .rot = ScreenAng(fx.aim.dir) + 200});
    // The lotus and the crack take their places from `aim.g` and not from `at`, as they belong
    // near the ground.
    fx.Bill(PM_LOTUS, {.at = Gd(fx.aim.g, 0.4f) - fx.aim.dir * 0.2f,
                       .life = 1,
                       .size = {0.15f, 0.46f},
                       .color = {1, 0.9f, 0.6f, 0.85f},
                       .fin = 0.12f,
                       .hold = 0.4f});
    GroundCrack(fx, PM_CRACK, fx.aim.g - fx.aim.dir * 0.3f, 1.4f, {0.22f, 0.36f});
    fx.Ground(PM_GLOW, {.at = fx.aim.g,
                        .life = 0.5f,
                        .size = {0.3f, 0.7f},
                        .color = {1, 0.7f, 0.3f, 0.5f},
                        .fin = 0.04f});
    // Petals are the lotus picture again, at a fraction of its size. InBall is called for each of
    // them, so they don't leave as one bunch.
    for (int petal = 0; petal < 5; ++petal) {
        fx.Bill(PM_LOTUS, {.at = Gd(fx.aim.g, 0.5f),
                           .life = 1.2f,
                           .size = {0.04f, 0.07f},
                           .color = {1, 0.85f, 0.5f, 0.85f},
                           .fin = 0.1f,
                           .spin = {-200, 200},
                           .v = InBall() * 0.9f + kUp * 0.8f});
    }
    fx.Sound("sl_temple", {.volume = 0.35f});
}

}  // namespace

// A new SaberWave for each call, as its length and last mark belong to one cast.
EffectStep TlThienTruc() {
    return SaberWave{};
}

// A plain function is enough here: what it draws follows from `fx` alone, with no fields to carry
// over.
bool TlPhucMa(Seq& fx) {
    const Vec3 hit = fx.aim.g - fx.aim.dir * 0.25f + kUp * 0.75f;
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.First()) {
        LayPrayerCircle(fx);
    }
    // The beads are drawn anew each frame, with angle and alpha taken from the time, so they turn
    // equally fast at any frame rate: 420 * 0.36, about 151 degrees in all. They stop shortly
    // before BurstBeads shows them flying off at 0.38.
    if (fx.t < 0.36f) {
        fx.Bill(PM_BEADS, {.at = fx.aim.from + kUp,
                           .life = kThisFrame,
                           .size = 0.32f,
                           .color = {1, 0.85f, 0.5f, 0.85f * Clamp01(fx.t / 0.1f)},
                           .rot = 420 * fx.t});
    }
    if (fx.Once(kSlash)) {
        Slash(fx, hit);
    }
    if (fx.Once(kBeadsBurst)) {
        BurstBeads(fx, hit);
    }
    return fx.t < 1.6f;
}

}  // namespace Orvessa::Keepwright::Skills
