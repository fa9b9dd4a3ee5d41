// Golden beams from a finger: one that strikes straight, and five that come down from the sky.
#include "skills/doan_thi/cells.hpp"
#include "skills/doan_thi/effects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr Color kBeam{1, 0.85f, 0.5f};
constexpr Color kFlash{1, 0.8f, 0.45f};

// Starts the beam 3.5 above the point and runs it straight down for the same 3.5, so kHeight has
// to feed both values, or the beam would stop short of the spot or pass through it. The middle
// beam differs only in its flash, with a size value of 0.4 against 0.26.
void SkyBeam(Seq& fx, Vec3 ground, bool isMiddle) {
    constexpr float kHeight = 3.5f;
    fx.Stretch(D_BEAM, {.at = ground + kUp * kHeight,
                        .life = 0.3f,
                        .size = {0.2f, 0.12f},
                        .color = kBeam.WithAlpha(0.95f),
                        .fin = 0.02f,
                        .d = -kUp,
                        .len = kHeight});
    fx.Bill(D_SUN, {.at = ground + kUp * 0.2f,
                    .life = 0.4f,
                    .size = {0.1f, isMiddle ? 0.4f : 0.26f},
                    .color = kFlash.WithAlpha(0.85f),
                    .fin = 0.03f});
    fx.Sound("dt_nd_hit", {.volume = 0.6f});
}

}  // namespace

// Keeps nothing between calls: the beam is worked out afresh from fx.t, and the result stays true
// until 0.9.
bool DtThanChi(Seq& fx) {
    constexpr float kHit = 0.14f;
    const Vec3 from = fx.aim.Chest();
    const Vec3 to = Gd(fx.aim.g, 0.75f);
    fx.BiasAt((from + to) / 2.0f);
    if (fx.First()) {
        fx.Sound("dt_finger", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
    }
    // While it grows from the chest, the beam is redrawn with a life of one frame, so that its
    // shorter pieces don't pile up. At fx.t 0.07 it covers 0.07 / 0.14, half of the way.
    if (fx.t < kHit) {
        fx.Stretch(D_BEAM, {.at = from,
                            .life = kThisFrame,
                            .size = 0.06f,
                            .color = kBeam.WithAlpha(0.9f),
                            .d = Normalized(to - from),
                            .len = fx.t / kHit * Distance(from, to)});
    }
    if (fx.Once(kHit)) {
        fx.Bill(D_SUN, {.at = to,
                        .life = 0.35f,
                        .size = {0.08f, 0.24f},
                        .color = kFlash.WithAlpha(0.9f),
                        .fin = 0.03f});
        fx.Ground(D_RIPPLE, {.at = fx.aim.g,
                             .life = 0.9f,
                             .size = {0.1f, 0.3f},
                             .color = {0.6f, 0.9f, 1, 0.5f},
                             .fin = 0.05f});
        fx.Impact(THUY, LIGHT, fx.aim.g, 0.4f, "DT213");
    }
    return fx.t < 0.9f;
}

bool DtCanDuong(Seq& fx) {
    // Seal, ring of beams, last ripple and impact are all scaled from this radius, so they keep
    // their proportions when it changes.
    const float radius = 0.7f * fx.aim.Metres(1);
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        fx.Sound("dt_finger", {.priority = ZarnPrio::PlayerAction});
        fx.Ground(D_SEAL, {.at = Gd(fx.aim.g, 0.04f),
                           .life = 2.2f,
                           .size = Metres(0.5f * radius, 0.75f * radius),
                           .color = kBeam.WithAlpha(0.6f),
                           .fin = 0.12f,
                           .hold = 0.6f,
                           .spin = 25});
    }
    // The beams are due at 0.3, 0.4, 0.5, 0.6 and 0.7, which puts the impact at 0.8 one beat after
    // the last.
    for (const int beam : fx.Due({.from = 0.3f, .every = 0.1f, .count = 5})) {
        const bool isMiddle = beam == 0;
        // Beam 0 falls in the centre. Beams 1 to 4 get 135, 225, 315 and 405 degrees, the four
        // diagonals.
        const Vec3 aside = isMiddle ? Vec3(0) : Compass(90.0f * beam + 45) * (0.55f * radius);
        SkyBeam(fx, fx.aim.g + aside, isMiddle);
    }
    if (fx.Once(0.8f)) {
        fx.Ground(D_RIPPLE, {.at = fx.aim.g,
                             .life = 0.9f,
                             .size = {0.2f, 0.9f * radius / SZ()},
                             .color = {1, 0.9f, 0.6f, 0.6f},
                             .fin = 0.03f});
        fx.Impact(THUY, SIGNATURE, fx.aim.g, radius, "DT223");
        fx.Kick(-kUp, 5, 0.18f);
    }
    // Outlasts the seal of the first frame, whose life is 2.2.
    return fx.t < 2.3f;
}

}  // namespace Orvessa::Keepwright::Skills
