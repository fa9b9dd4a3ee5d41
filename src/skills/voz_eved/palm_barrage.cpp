// Ten shadows of a palm gather before the target and blow up together.
#include <array>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/scenery/cells.hpp"
#include "skills/voz_eved/voz_eved.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// The palm's sheet is read as three by three cells, so this number, the alphas and the divisions
// by 3 in DrawPalms must change together.
constexpr int kFrames = 9;  ///< of the palm
// Frame n comes at 0.15 + 0.09 n seconds. Frame 6 therefore falls at 0.69, the same moment as
// kBlast, and frames 7 and 8 still follow at 0.78 and 0.87, while the blasts burn.
constexpr Series kPalms{.from = 0.15f, .every = 0.09f, .count = kFrames};
constexpr std::array<float, kFrames> kPalmAlphas{0.4f,  0.62f, 0.62f, 0.62f, 0.62f,
                                                 0.62f, 0.62f, 0.6f,  0.4f};
constexpr float kBlast = 0.69f;

// The middle of the nine, 1.35 metres short of the target on the side the blow comes from. Places
// builds the rows around it, and Blast puts its one impact here.
Vec3 GridCentre(const Aim& aim) {
    return aim.g - aim.dir * 1.35f;
}

/// Three rows of three, and the last by itself at the target.
std::array<Vec3, 10> Places(const Aim& aim) {
    constexpr float kGap = 0.8f;
    std::array<Vec3, 10> places{};
    for (int i = 0; i < 9; ++i) {
        // Row 0 is the nearest to the target: 1.35 - 0.8 leaves it 0.55 short, and row 2 is 2.15
        // short. Columns run from -0.8 to 0.8 to the side. So i = 5 gives row 1, column 2: level
        // with the centre and 0.8 aside.
        const int row = i / 3;
        const int column = i % 3;
        places[i] =
            GridCentre(aim) + aim.dir * (kGap * (1 - row)) + aim.side * (kGap * (column - 1));
    }
    // It has to stay the last element, for DrawPalms finds the larger palm by that.
    places[9] = aim.g - aim.dir * 0.3f;
    return places;
}

// The glows stand at the places the palms will take. They live 0.3 seconds and the first palms
// come at 0.15, so the two overlap.
void Gather(Seq& fx) {
    fx.Sound("cb_staff_barrage",
             {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .at = fx.aim.from});
    fx.Ground(BC_RING, {.at = fx.aim.from,
                        .life = 1,
                        .size = {0.4f, 0.65f},
                        .color = {0.5f, 1, 0.4f, 0.7f},
                        .fin = 0.12f,
                        .hold = 0.5f,
                        .spin = 160});
    for (const Vec3& place : Places(fx.aim)) {
        fx.Bill(BC_GLOW, {.at = Gd(place, 0.45f),
                          .life = 0.3f,
                          .size = {0.05f, 0.22f},
                          .color = {0.5f, 1, 0.55f, 0.8f},
                          .fin = 0.2f});
    }
}

// Lays one frame of the film at all ten places as fresh quads; nothing is kept from the frame
// before. Frame 5, for instance, takes Cell(2, 1).
void DrawPalms(Seq& fx, int frame) {
    // Left and right are judged on the screen, not in the world. A blow straight up or down the
    // screen, with x at zero, takes the right-hand sheet.
    const bool toTheRight = ZARN_World3D::ScreenDir(fx.aim.dir).x >= 0;
    const Atlas& sheet = toTheRight ? CBP_R_ATLAS : CBP_L_ATLAS;
    // Kept in a local, because the size below is chosen by comparing addresses with places.back(),
    // which works only within one and the same array.
    const std::array places = Places(fx.aim);
    for (const Vec3& place : places) {
        // A life of 0.092 just outlasts the 0.09 between frames, so the palm does not blink from
        // one to the next. The last frame has no successor and lingers for 0.45.
        fx.Bill(sheet.Cell(frame % 3, frame / 3), {.at = Gd(place, 0.5f),
                                                   .life = frame == kFrames - 1 ? 0.45f : 0.092f,
                                                   .size = &place == &places.back() ? 0.48f : 0.42f,
                                                   .color = kWhite.WithAlpha(kPalmAlphas[frame]),
                                                   .alpha = true,
                                                   .fin = 0.01f,
                                                   .hold = 0.95f});
    }
}

void BurnGround(Seq& fx, Vec3 at) {
    // Nine seconds reach far beyond the 2.4 at which CbcVoCau returns false. The crack below lives
    // only 1.4 and goes long before the crater and the burn.
    const QuadLook mark{.at = at,
                        .life = 9,
                        .size = {0.16f, 0.2f},
                        .color = kWhite.WithAlpha(0.9f),
                        .alpha = true,
                        .fin = 0.02f,
                        .hold = 0.6f,
                        .rot = kAnyAngle};
    fx.Ground(W_CRATER, mark);
    // The burn starts as a copy of the crater's look, then moves a little aside, grows and fades
    // to 0.75, so its rim shows around the crater instead of lying hidden.
    QuadLook burn = mark;
    burn.at += fx.aim.side * 0.05f;
    burn.size = {0.2f, 0.26f};
    burn.color.a = 0.75f;
    fx.Ground(W_BURN, burn);
    fx.Ground(BC_CRACK, {.at = at,
                         .life = 1.4f,
                         .size = {0.16f, 0.24f},
                         .color = kWhite.WithAlpha(0.85f),
                         .alpha = true,
                         .fin = 0.03f,
                         .hold = 0.5f,
                         .rot = kAnyAngle});
}

// Runs ten times in one blast, so whatever is added here is multiplied by ten. Kick, sound and
// impact are therefore left to Blast, which does them once.
void BlowUp(Seq& fx, Vec3 at) {
    BurnGround(fx, at);
    fx.Bill(BC_EMBER, {.at = at + kUp * 0.2f,
                       .life = 0.4f,
                       .size = {0.12f, 0.26f},
                       .color = {1, 0.85f, 0.6f, 0.45f},
                       .fin = 0.04f});
    fx.Bill(BC_LEAVES, {.at = at + kUp * 0.3f,
                        .life = 0.8f,
                        .size = {0.06f, 0.1f},
                        .color = {0.55f, 1, 0.45f, 0.85f},
                        .alpha = true,
                        .fin = 0.1f,
                        .spin = {-220, 220},
                        .v = InBall() + kUp * 0.9f});
    fx.Bill(kFlameFilm.Film(), {.at = at,
                                .life = {0.6f, 0.9f},
                                .size = {0.12f, {0.28f, 0.38f}},
                                .color = {1, 0.8f, 0.6f, 0.9f},
                                .fps = 26});
    // The smoke lives 1.6 to 2.2 seconds against the flame's 0.6 to 0.9, so it still drifts up and
    // onward when the fire is out.
    fx.Bill(kSmokeFilm.Film(), {.at = at + kUp * 0.15f,
                                .life = {1.6f, 2.2f},
                                .size = {0.18f, {0.45f, 0.6f}},
                                .color = {0.38f, 0.36f, 0.33f, 0.6f},
                                .fin = 0.12f,
                                .v = kUp * 0.35f + fx.aim.dir * 0.1f});
    fx.Bill(W_DUST, {.at = at + kUp * 0.25f,
                     .life = 0.9f,
                     .size = {0.15f, 0.42f},
                     .color = {0.85f, 0.78f, 0.65f, 0.6f},
                     .alpha = true,
                     .fin = 0.06f,
                     .v = kUp * 0.25f});
}

void Blast(Seq& fx) {
    for (const Vec3& place : Places(fx.aim)) {
        // The blasts go off 0.32 further on than the palms stood. The tenth, 0.3 short of the
        // target, thus bursts 0.02 past it, and the front row 0.23 short.
        BlowUp(fx, place + fx.aim.dir * 0.32f);
    }
    const Vec3 centre = GridCentre(fx.aim);
    fx.Bill(BC_EMBER, {.at = Gd(centre, 0.45f),
                       .life = 0.55f,
                       .size = {0.3f, 0.7f},
                       .color = {1, 0.8f, 0.55f, 0.4f},
                       .fin = 0.04f});
    fx.Ground(BC_GLOW, {.at = Gd(centre, 0.06f),
                        .life = 0.5f,
                        .size = {0.4f, 1.1f},
                        .color = {0.5f, 1, 0.45f, 0.4f},
                        .fin = 0.04f});
    fx.Kick(-kUp, 9, 0.4f);
    fx.Sound("cb_staff_hit");
    fx.Sound("elem_hoa", {.volume = 0.8f});
    // One blow stands for all ten blasts, and it lies at the middle of the grid, not at the
    // target.
    fx.Impact(HOA, SIGNATURE, centre, 1, "CB141");
    Log::Info("[BENCH] CB141 10 HU ANH NO t={} frame={}", Format::Number(fx.t, "0.00"),
              Time::FrameCount());
}

}  // namespace

// Palms gather at the start, play through their frames and blow up at kBlast, all told by the
// clock in fx. On a call where both fall due, the palms are drawn before the blast.
bool CbcVoCau(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.6f));
    if (fx.First()) {
        Gather(fx);
    }
    // Due gives a range, so a single call may draw no frame or several.
    for (const int frame : fx.Due(kPalms)) {
        DrawPalms(fx, frame);
    }
    if (fx.Once(kBlast)) {
        Blast(fx);
    }
    return fx.t < 2.4f;
}

}  // namespace Orvessa::Keepwright::Skills
