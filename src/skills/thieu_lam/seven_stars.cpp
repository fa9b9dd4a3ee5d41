// Seven stars fall on the target, as a film of pictures.
#include "skills/thieu_lam/cells.hpp"
#include "skills/thieu_lam/effects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Nine frames, from 0.2 to 0.2 + 8 * 0.055 = 0.64 seconds.
constexpr Series kFrames{.from = 0.2f, .every = 0.055f, .count = 9};

// Shown once, at the first step, so the sign is up 0.2 seconds before the film starts: the stars
// above the target, the fan before the hero.
void ShowSign(Seq& fx) {
    fx.Bill(T2_STARS, {.at = fx.aim.g + kUp * 2.3f,
                       .life = 1.1f,
                       .size = {0.45f, 0.6f},
                       .color = {1, 0.92f, 0.65f, 0.95f},
                       .fin = 0.15f,
                       .hold = 0.6f});
    fx.Bill(T2_FAN, {.at = fx.aim.from + kUp * 0.9f + fx.aim.dir * 0.3f,
                     .life = 0.35f,
                     .size = {0.4f, 0.55f},
                     .color = {1, 0.9f, 0.6f, 0.8f},
                     .fin = 0.05f,
                     .rot = ScreenAng(fx.aim.dir) + 180});
    fx.Sound("sl_thattinh");
}

// Each blow is moved aside at random, up to 0.6 along x and 0.4 along z, so repeated quakes don't
// all strike one point.
void Quake(Seq& fx) {
    const Vec3 aside(Roll(-0.6f, 0.6f)(), 0, Roll(-0.4f, 0.4f)());
    fx.Kick(-kUp, 2.5f, 0.1f);
    fx.Impact(KIM, MEDIUM, fx.aim.g + aside, 0.4f, "TLC36");
}

}  // namespace

bool TlcThatTinh(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.6f));
    if (fx.First()) {
        ShowSign(fx);
    }
    for (const int frame : fx.Due(kFrames)) {
        // The film is read row by row from three columns: frame 5 is column 2, row 1. Each picture
        // lives 0.058 seconds, a little longer than the 0.055 between frames, so no gap shows.
        fx.Bill(TT3D_ATLAS.Cell(frame % 3, frame / 3), {.at = fx.aim.g + kUp * 0.6f,
                                                        .life = 0.058f,
                                                        .size = 0.62f,
                                                        .color = kWhite.WithAlpha(0.75f),
                                                        .fin = 0.01f,
                                                        .hold = 0.95f});
        // Frames 2, 4, 6 and 8 shake the ground; frame 0 is even too and has to be ruled out.
        if (frame > 0 && frame % 2 == 0) {
            Quake(fx);
        }
    }
    return fx.t < 1.4f;
}

}  // namespace Orvessa::Keepwright::Skills
