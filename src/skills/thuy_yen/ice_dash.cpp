// A streak of ice dashes along a line and leaves four crossed cuts, which burst together.
#include "skills/thuy_yen/effects.hpp"
#include "skills/thuy_yen/kit.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr int kCuts = 4;
// The last cut falls at 0.6, so all four are there for 0.35 seconds before they burst.
constexpr float kShatter = 0.95f;

// Puts the cuts at 0.25, 0.47, 0.69 and 0.91 of the length. Cut and Shatter both take their places
// from here, so each burst sits on its own cut.
Vec3 CutAt(const Seq& fx, int cut, float length) {
    return fx.aim.from + fx.aim.dir * ((0.25f + 0.22f * cut) * length) + kUp * 0.75f;
}

void Dash(Seq& fx, float length) {
    // The tip reaches the end at 0.22 seconds, but the caller goes on until 0.32, so the full
    // streak stands for another 0.1. It is drawn anew in each frame, as each picture lasts for
    // just one.
    const float reached = Clamp01(fx.t / 0.22f) * length;
    // It grows from the hero, so its middle is only halfway.
    fx.Bill(YD_DASH, {.at = fx.aim.from + fx.aim.dir * (0.5f * reached) + kUp * 0.75f,
                      .life = kThisFrame,
                      .size = std::max(0.15f, 0.36f * reached / SZ()),
                      .color = {0.5f, 0.8f, 1, 0.6f},
                      .rot = ScreenAng(fx.aim.dir)});
    if (fx.Every(0.02f)) {
        fx.Bill(YD_SPLINT, {.at = fx.aim.from + fx.aim.dir * reached + kUp * 0.7f + InBall() * 0.2f,
                            .life = 0.5f,
                            .size = {0.04f, 0.08f},
                            .color = {0.8f, 0.95f, 1, 0.8f},
                            .fin = 0.05f,
                            .spin = 300,
                            .v = kUp * 0.5f - fx.aim.dir * 1.5f});
    }
}

void Cut(Seq& fx, Vec3 at) {
    const float rot = ScreenAng(fx.aim.dir);
    // Turned 45 degrees to either side of the line, the two slashes cross at a right angle,
    // whichever way the hero aims.
    TySlash(fx, at, {.size = 0.55f, .rot = rot + 45, .color = {0.75f, 0.92f, 1}, .life = 0.4f});
    TySlash(fx, at + kUp * 0.02f,
            {.size = 0.55f, .rot = rot - 45, .color = {1, 0.85f, 0.95f}, .life = 0.4f});
    fx.Sound("ty_saber_slash", {.volume = 0.75f});
}

void Shatter(Seq& fx, float length) {
    for (int cut = 0; cut < kCuts; ++cut) {
        const Vec3 at = CutAt(fx, cut, length);
        TyBurst(fx, at, 0.55f);
        fx.Bill(YD_PETAL, {.at = at + kUp * 0.1f,
                           .life = 0.8f,
                           .size = {0.15f, 0.4f},
                           .color = kPetal.WithAlpha(0.8f),
                           .alpha = true,
                           .fin = 0.05f});
        Freeze(fx, at, {.size = {0.2f, 0.32f}, .life = 2.2f});
    }
    fx.Impact(BANG, SIGNATURE, fx.aim.from + fx.aim.dir * (0.55f * length), 0.5f * length, "TY125");
    fx.Sound("ty_ice_shatter");
    fx.Kick(fx.aim.dir, 5, 0.22f);
}

}  // namespace

bool TyBangTung(Seq& fx) {
    const float length = fx.aim.Metres(3);
    fx.BiasAt(fx.aim.from + fx.aim.dir * (0.5f * length));
    if (fx.First()) {
        fx.Sound("ty_snow_vanish", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
    }
    if (fx.t < 0.32f) {
        Dash(fx, length);
    }
    // The first cut comes at 0.3, after the streak has reached its end at 0.22, so no cut appears
    // ahead of it.
    for (const int cut : fx.Due({.from = 0.3f, .every = 0.1f, .count = kCuts})) {
        Cut(fx, CutAt(fx, cut, length));
    }
    if (fx.Once(kShatter)) {
        Shatter(fx, length);
    }
    // Petals start once the cuts have burst and stop at 2.4, shortly before the effect ends at
    // 2.6.
    if (fx.Every(0.08f, {.from = 1, .to = 2.4f})) {
        fx.Bill(kOnePetal, {.at = fx.aim.from + fx.aim.dir * Roll(0.2f, length)() +
                                  InBall() * 0.4f + kUp * 0.6f,
                            .life = 1,
                            .size = {0.05f, 0.1f},
                            .color = kPetal.WithAlpha(0.5f),
                            .alpha = true,
                            .fin = 0.2f,
                            .v = kUp * 0.3f});
    }
    return fx.t < 2.6f;
}

}  // namespace Orvessa::Keepwright::Skills
