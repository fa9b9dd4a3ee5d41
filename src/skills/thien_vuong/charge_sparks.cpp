/*
 * Draws a charge's start and its landing, each from a single call. Both calls first check that the
 * 3D skills are on and the picture sheet is there, and otherwise return false before anything is
 * counted or drawn. Each then builds a Seq of its own from the moment's points. The pictures carry
 * their own lifetimes, so the caller has nothing to step afterwards.
 */
#include "skills/thien_vuong/charge_sparks.hpp"

#include "skills/quads/live_quads.hpp"
#include "skills/skill_bench.hpp"
#include "skills/thien_vuong/thien_vuong.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

bool IsReady() {
    return ZARN_SkillBench::On() && AtlasSheet::Of(TV_BONLOI_ATLAS) != nullptr;
}

/// Of the charge, turned aside by up to so many degrees.
Vec3 Outward(const Seq& fx, float spread) {
    // The turn is about the vertical, so `dir` keeps its slope and length. Each call rolls a new
    // angle.
    return AngleAxis(Roll(-spread, spread)(), kUp) * fx.aim.dir;
}

void Burst(const Seq& fx, const SpearCharge& charge) {
    fx.Bill(T_GLOW, {.at = charge.tip,
                     .life = 0.1f,
                     .size = {0.16f, 0.26f},
                     .color = {1, 0.95f, 0.9f, 0.85f},
                     .fin = 0.02f});
    fx.Bill(T_BURST, {.at = charge.tip,
                      .life = 0.24f,
                      .size = {0.42f, 0.62f},
                      .color = {1, 0.8f, 0.42f, 0.8f},
                      .fin = 0.03f,
                      .rot = ScreenAng(charge.dir) - 20});
    // Streaks take the two pictures in turn. Each leans up to 55 degrees to either side, and from
    // slightly down to well up. The sum is normalized because `len` alone should set how long a
    // streak is.
    for (int i = 0; i < 4; ++i) {
        fx.Stretch(i % 2 == 0 ? T_BOLT : T_ARC,
                   {.at = charge.tip,
                    .life = {0.12f, 0.22f},
                    .size = {0.06f, 0.08f},
                    .color = {1, 0.85f, 0.45f, 0.9f},
                    .fin = 0.02f,
                    .d = Normalized(Outward(fx, 55) + kUp * Roll(-0.1f, 0.45f)()),
                    .len = Roll(0.8f, 1.5f)()});
    }
}

// Works from the ground point, where Burst works from the spear's tip.
void BreakGround(const Seq& fx) {
    const Vec3 at = fx.aim.g;
    fx.Bill(T_DUST, {.at = at + kUp * 0.3f,
                     .life = 0.7f,
                     .size = {0.4f, 0.85f},
                     .color = {0.7f, 0.58f, 0.42f, 0.5f},
                     .alpha = true,
                     .v = kUp * 0.35f});
    // One chip for each picture in ROCK. Heading, outward speed and upward speed are rolled
    // separately, so the chips scatter within 60 degrees of the charge instead of flying as a
    // group.
    for (const Picture& chip : ROCK) {
        fx.Bill(chip, {.at = at + kUp * 0.3f,
                       .life = {0.45f, 0.7f},
                       .size = {{0.07f, 0.13f}, {0.07f, 0.13f}},
                       .alpha = true,
                       .fin = 0.01f,
                       .spin = {-500, 500},
                       .v = Outward(fx, 60) * Roll(1.5f, 3.2f)() + kUp * Roll(1.5f, 3)(),
                       .grav = true});
    }
    // Lasts 1.1 seconds against at most 0.7 for the other pictures here, so a mark remains once
    // dust and chips are gone.
    fx.Ground(T_SCORCH, {.at = Gd(at, 0.045f),
                         .life = 1.1f,
                         .size = {0.75f, 0.85f},
                         .color = kWhite.WithAlpha(0.9f),
                         .alpha = true,
                         .fin = 0.03f,
                         .rot = kAnyAngle});
    fx.Ground(T_GLOW, {.at = Gd(at),
                       .life = 0.35f,
                       .size = {0.8f, 1.2f},
                       .color = {1, 0.7f, 0.3f, 0.5f},
                       .fin = 0.03f});
}

}  // namespace

bool TvBonLoiStart(const SpearCharge& charge) {
    if (!IsReady()) {
        return false;
    }
    ++ZARN_SkillBench::counts.TvStarts;
    // No direction is given, since none of the start's pictures use one.
    const Seq fx({.from = charge.ground, .g = charge.ground});
    fx.BiasAt(charge.ground);
    fx.Bill(T_CHARGE, {.at = charge.tip,
                       .life = 0.18f,
                       .size = {0.35f, 0.6f},
                       .color = {1, 0.92f, 0.7f},
                       .spin = 400});
    fx.Bill(
        T_GLOW,
        {.at = charge.tip, .life = 0.16f, .size = {0.4f, 0.7f}, .color = {1, 0.75f, 0.35f, 0.7f}});
    fx.Ground(T_DUST, {.at = Gd(charge.ground),
                       .life = 0.45f,
                       .size = {0.5f, 1},
                       .color = {0.9f, 0.75f, 0.55f, 0.55f},
                       .alpha = true,
                       .fin = 0.1f});
    return true;
}

bool TvBonLoiContact(const SpearCharge& charge) {
    if (!IsReady()) {
        return false;
    }
    ++ZARN_SkillBench::counts.TvContacts;
    // Flattened, so that Outward fans streaks and chips out along the ground even when the spear
    // points down. Burst still takes the spear's true direction for the angle of its flash.
    const Seq fx({.from = charge.ground, .g = charge.ground, .dir = Flat(charge.dir)});
    Burst(fx, charge);
    BreakGround(fx);
    fx.Impact(LOI, HEAVY, charge.ground, 0.7f, "TV_BONLOI");
    return true;
}

}  // namespace Orvessa::Keepwright::Skills
