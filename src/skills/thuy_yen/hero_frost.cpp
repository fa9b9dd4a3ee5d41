// Two blessings that stay with the hero: a seal of frost below him, and a veil of snow around him.
// Their size in cells is their length in seconds.
#include "skills/thuy_yen/thuy_yen.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// The least of one second leaves room for the fades: DrawVeil needs 0.3 s of waiting, 0.3 s to
// appear and 0.4 s to vanish.
float SecondsOf(const Seq& fx) {
    return std::max(fx.aim.cast.cells, 1.0f);
}

// Draws the seal for a single frame, so it has to be called in each step. The flakes live on by
// themselves.
void DrawSeal(Seq& fx, float end) {
    const Vec3 foot = fx.aim.from;
    // Appears over 0.35 s and fades over the last 0.4 s. If the end is at 5 s, then 4.8 s gives
    // half strength.
    const float shown = Clamp01(fx.t / 0.35f) * Clamp01((end - fx.t) / 0.4f);
    fx.Ground(
        YK_SEAL,
        {.at = foot, .life = kThisFrame, .size = 0.42f, .color = {0.7f, 0.9f, 1, 0.22f * shown}});
    if (fx.Every(0.25f)) {
        // A flake starts about 1.2 above the foot and sinks 0.4 a second for its one second, so it
        // fades before it reaches the ground.
        fx.Bill(YK_SNOW, {.at = foot + InBall() * 0.6f + kUp * 1.2f,
                          .life = 1,
                          .size = {0.06f, 0.12f},
                          .color = {0.92f, 0.97f, 1, 0.6f},
                          .alpha = true,
                          .fin = 0.2f,
                          .v = kUp * -0.4f});
    }
}

void DrawVeil(Seq& fx, float end) {
    const Vec3 foot = fx.aim.from;
    // Waits 0.3 s before it appears, because TyNguTuyet opens with a stronger vortex that lives
    // 0.7 s; the veil rises while that one goes.
    const float shown = Clamp01((fx.t - 0.3f) / 0.3f) * Clamp01((end - fx.t) / 0.4f);
    fx.Bill(YD_VORTEX, {.at = foot + kUp * 0.8f,
                        .life = kThisFrame,
                        .size = 0.42f,
                        .color = {0.92f, 0.96f, 1, 0.16f * shown},
                        .alpha = true});
    if (fx.Every(0.12f)) {
        constexpr Roll kAside{-0.3f, 0.3f};
        // The lower limit of 0.3 keeps petals visible, at an opacity of 0.18, while the veil
        // itself is still hidden or nearly gone.
        fx.Bill(kOnePetal, {.at = foot + InBall() * 0.45f + kUp * Roll(0.2f, 1.4f)(),
                            .life = 0.9f,
                            .size = {0.05f, 0.1f},
                            .color = kPetal.WithAlpha(0.6f * std::max(shown, 0.3f)),
                            .alpha = true,
                            .fin = 0.2f,
                            .v = {kAside(), 0.25f, kAside()}});
    }
}

}  // namespace

bool TyThapDien(Seq& fx) {
    // Without a hero at the start there is nothing to stay with, so the effect ends before any
    // sound or picture.
    if (fx.First() && !fx.aim.heroNode) {
        return false;
    }
    const float end = SecondsOf(fx);
    // Comes before the sound and the drawing, since all of them are placed by aim.from.
    fx.aim.StayWithHero();
    fx.BiasAt(fx.aim.from);
    if (fx.First()) {
        fx.Sound("ty_blade_ring",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .at = fx.aim.from});
    }
    if (fx.t < end) {
        DrawSeal(fx, end);
    }
    if (fx.Once(end)) {
        fx.Ground(YK_GUST, {.at = Gd(fx.aim.from, 0.06f),
                            .life = 0.5f,
                            .size = {0.2f, 0.7f},
                            .color = {0.85f, 0.95f, 1, 0.6f},
                            .fin = 0.05f});
        fx.Sound(
            "ty_ice_shatter",
            {.priority = ZarnPrio::Nearby, .volume = 0.6f, .at = fx.aim.from, .screen = false});
    }
    // The extra half second is the life of the closing gust.
    return fx.t < end + 0.5f;
}

// Built like TyThapDien, but with a vortex at the start, the veil in between and a burst of petals
// at the end.
bool TyNguTuyet(Seq& fx) {
    if (fx.First() && !fx.aim.heroNode) {
        return false;
    }
    const float end = SecondsOf(fx);
    fx.aim.StayWithHero();
    if (fx.First()) {
        fx.Sound("ty_snow_vanish",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .at = fx.aim.from});
        fx.Bill(YD_VORTEX, {.at = fx.aim.from + kUp * 0.9f,
                            .life = 0.7f,
                            .size = {0.3f, 0.55f},
                            .color = {0.95f, 0.97f, 1, 0.85f},
                            .alpha = true,
                            .fin = 0.1f,
                            .hold = 0.3f});
    }
    if (fx.t < end) {
        DrawVeil(fx, end);
    }
    if (fx.Once(end)) {
        fx.Bill(YD_PETAL, {.at = fx.aim.from + kUp * 0.8f,
                           .life = 0.6f,
                           .size = {0.2f, 0.45f},
                           .color = kPetal.WithAlpha(0.8f),
                           .alpha = true,
                           .fin = 0.05f});
    }
    // The petals that open at the end live 0.6 s, and the effect stays open just as long.
    return fx.t < end + 0.6f;
}

}  // namespace Orvessa::Keepwright::Skills
