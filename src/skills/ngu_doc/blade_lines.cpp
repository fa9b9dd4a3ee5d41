// Crescent blades that fly along a line, and leave a scar of poison on the ground.
#include <array>

#include "core/easing.hpp"
#include "skills/duong_mon/duong_mon.hpp"
#include "skills/ngu_doc/ngu_doc.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// What sets one blade skill apart from another. There are two places for pictures, and DrawBlade
// takes them by the blade's number with a checked at(), so more than two blades would throw.
struct BladeLine {
    float length = 0;  ///< cells
    float width = 0;
    int blades = 1;
    std::array<Picture, 2> pictures{};
    bool pierces = false;  ///< its pictures point the other way
    std::string_view source;
    // Played once for the whole line, not for each blade.
    const char* sound = "nd_saber_wave";
};

constexpr float kFlight = 0.32f;
// The second blade starts at 0.38 seconds, while the first is still flying until 0.44.
constexpr Series kLaunches{.from = 0.12f, .every = 0.26f};

// Draws the blade for this frame only, so NdBladeLine has to call it at every step of the flight.
// The share runs from 0 at the start of the line to 1 at its end, eased at both.
void DrawBlade(Seq& fx, const BladeLine& line, int blade, float share) {
    const float length = line.length * ZARN_World3D::Mpc();
    const Vec3 at = fx.aim.from + fx.aim.dir * (Easing::Smooth(share) * length) + kUp * 0.55f;
    // Full until three quarters of the way, then fading out: at a share of 0.9 the alpha is 0.95 *
    // 0.4 = 0.38.
    fx.Bill(line.pictures.at(blade), {.at = at,
                                      .life = kThisFrame,
                                      .size = 0.4f * line.width * ZARN_World3D::Mpc(),
                                      .color = kWhite.WithAlpha(0.95f * Clamp01((1 - share) * 4)),
                                      .alpha = true,
                                      .rot = ScreenAng(fx.aim.dir) + (line.pierces ? 0 : 180)});
    if (fx.Every(0.05f)) {
        fx.Bill(ND_SPARK2, {.at = at + InBall() * 0.15f,
                            .life = 0.2f,
                            .size = {0.05f, 0.12f},
                            .color = kWhite.WithAlpha(0.75f),
                            .alpha = true,
                            .fin = 0.03f,
                            .rot = kAnyAngle});
    }
}

// Strikes at 85% of the line, a little short of where the blade vanishes. Later blades hit harder:
// the kick grows from 2.5 to 3.5 and the size from 0.55 to 0.65, and only the last one is HEAVY.
void Burst(Seq& fx, const BladeLine& line, int blade) {
    const Vec3 at = fx.aim.from + fx.aim.dir * (0.85f * line.length * ZARN_World3D::Mpc());
    fx.Bill(blade % 2 == 0 ? ND_BLOOD : ND_SPARK2, {.at = at + kUp * 0.5f,
                                                    .life = 0.4f,
                                                    .size = {0.15f, 0.33f},
                                                    .color = kWhite.WithAlpha(0.85f),
                                                    .alpha = true,
                                                    .fin = 0.04f});
    fx.Kick(fx.aim.dir, 2.5f + blade, 0.1f);
    DmBurst(fx, at,
            {.size = 0.55f + 0.1f * blade,
             .force = blade == line.blades - 1 ? HEAVY : MEDIUM,
             .source = line.source});
}

void Scar(Seq& fx, const BladeLine& line) {
    const float length = line.length * ZARN_World3D::Mpc();
    const float width = line.width * ZARN_World3D::Mpc();
    fx.Ground(ND_SCAR, {.at = fx.aim.from + fx.aim.dir * (0.55f * length),
                        .life = 2.2f,
                        .size = 0.26f * length,
                        .color = kWhite.WithAlpha(0.5f),
                        .alpha = true,
                        .fin = 0.03f,
                        .hold = 0.45f,
                        .rot = ScreenAng(fx.aim.dir)});
    fx.Bill(ND_MIST2, {.at = Gd(fx.aim.from + fx.aim.dir * (0.6f * length), 0.35f),
                       .life = 1.6f,
                       .size = {0.3f * width, 0.6f * width},
                       .color = {0.8f, 1, 0.7f, 0.4f},
                       .alpha = true,
                       .fin = 0.15f,
                       .v = kUp * 0.2f});
}

// Runs the whole skill from the clock alone: each blade has its own launch, flight and burst, and
// the scar comes once however many blades there are. It returns false when all is over.
bool NdBladeLine(Seq& fx, const BladeLine& line) {
    fx.BiasAt(fx.aim.from + fx.aim.dir * (line.length * ZARN_World3D::Mpc() / 2));
    if (fx.First()) {
        fx.Sound(line.sound, {.volume = 0.9f, .at = fx.aim.from});
    }
    for (int blade = 0; blade < line.blades; ++blade) {
        const float launch = kLaunches.from + kLaunches.every * blade;
        // Below 0 the blade has not started. At 1 it is no longer drawn, and its burst takes over.
        if (const float share = (fx.t - launch) / kFlight; share >= 0 && share < 1) {
            DrawBlade(fx, line, blade, share);
        }
        // At 0.44 seconds for the first blade and 0.7 for the second.
        if (fx.Once(launch + kFlight)) {
            Burst(fx, line, blade);
        }
    }
    // While the first blade is still in the air, so the scar seems to be cut by its passing.
    if (fx.Once(0.3f)) {
        Scar(fx, line);
    }
    // Grows with the blades, to leave time after the last burst: 1.28 seconds for one blade, 1.54
    // for two.
    return fx.t < kLaunches.every * line.blades + 1.02f;
}

}  // namespace

bool NdHuyetDao(Seq& fx) {
    // With a single blade the second picture stays empty and is never asked for.
    return NdBladeLine(fx, {.length = 5, .width = 1.2f, .pictures = {ND_ARC_G}, .source = "ND76"});
}

// The wider pair. ND_ARC_R flies first and ND_ARC_G follows 0.26 seconds later.
bool NdBachDoc(Seq& fx) {
    return NdBladeLine(fx, {.length = 5.5f,
                            .width = 2.2f,
                            .blades = 2,
                            .pictures = {ND_ARC_R, ND_ARC_G},
                            .source = "ND80"});
}

// Adds a picture at the target on the first step, before any blade starts, and leaves the rest to
// the shared line. Both its pictures need pierces, or they would fly backwards.
bool NdHuyenAm(Seq& fx) {
    if (fx.First()) {
        fx.Bill(ND_SNAKE, {.at = Gd(fx.aim.g, 0.5f),
                           .life = 1.1f,
                           .size = {0.16f, 0.32f},
                           .color = kWhite.WithAlpha(0.85f),
                           .alpha = true,
                           .fin = 0.05f,
                           .hold = 0.45f});
    }
    return NdBladeLine(fx, {.length = 6.4f,
                            .width = 1.6f,
                            .blades = 2,
                            .pictures = {ND_GHOST, ND_PIERCE},
                            .pierces = true,
                            .source = "ND83",
                            .sound = "nd_ghost_wind"});
}

}  // namespace Orvessa::Keepwright::Skills
