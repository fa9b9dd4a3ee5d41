/*
 * Draws lightning strikes, falling swords and arcs on the ground, and lists which effect belongs
 * to which skill of the sect. `LkStrike` builds on `LkBolt` and, for cracks, on `LkSmokeScorch`.
 * `CallThunder` and `CrawlingArcs` add their pictures on each call, so a step that runs repeatedly
 * must choose its moment for them; `LkBolt` starts a sequence of its own, and `DrawFalling` checks
 * the time itself.
 */
#include "skills/con_lon/con_lon.hpp"

#include "launch/option.hpp"
#include "skills/scenery/cells.hpp"
#include "skills/sects.hpp"
#include "skills/skill_bench.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- What the sect's effects share

namespace {

constexpr Color kArcBlue{0.8f, 0.95f, 1, 0.9f};

}  // namespace

void LkBolt(const Seq& fx, Vec3 at, float size) {
    static constexpr Series kFrames{.from = 0, .every = 0.04f, .count = 9};
    constexpr float kHeight = 1.45f;
    const Atlas& film = Random::Shared().Chance(0.5f) ? CLK_BOLT_A : CLK_BOLT_B;
    // The bolt plays as a sequence of its own, so `at` and `size` are copied into it.
    ZARN_SkillBench::Play(fx.aim, [&film, size, at = Gd(at, kHeight * size)](Seq& bolt) {
        for (const int frame : bolt.Due(kFrames)) {
            // The film has three columns: frame 5 is column 2, row 1. A picture lives 0.042 s
            // against 0.04 s between frames, so that no gap shows.
            bolt.Bill(film.Cell(frame % 3, frame / 3),
                      {.at = at, .life = 0.042f, .size = 0.85f * size, .hold = 0.95f});
        }
        // Frame 8, the last, is due at 0.32 s.
        return bolt.t < kFrames.every * (kFrames.count - 1);
    });
}

void LkSmokeScorch(const Seq& fx, Vec3 at, float size) {
    constexpr Roll kAside{-0.15f, 0.15f};
    // Each call of a roll gives a new number, so the three puffs start and rise apart.
    for (int i = 0; i < 3; ++i) {
        fx.Bill(kSmokeFilm.Film(), {.at = at + Vec3(kAside(), 0.25f, kAside()) * size,
                                    .life = {1.6f, 2.4f},
                                    .size = {0.22f * size, 0.75f * size},
                                    .color = {0.32f, 0.33f, 0.37f, 0.55f},
                                    .fin = 0.12f,
                                    .v = kUp * Roll(0.3f, 0.55f)()});
    }
    // The burn stays for 7 s, long after the last smoke has gone at 2.4 s.
    fx.Ground(W_BURN, {.at = Gd(at, 0.04f),
                       .life = 7,
                       .size = {0.32f * size, 0.42f * size},
                       .color = kWhite.WithAlpha(0.85f),
                       .alpha = true,
                       .fin = 0.02f,
                       .hold = 0.55f,
                       .rot = kAnyAngle});
}

void LkStrike(const Seq& fx, Vec3 at, float size, StrikeKind kind) {
    LkBolt(fx, at, size);
    if (kind == StrikeKind::Cracks) {
        LkSmokeScorch(fx, at, size);
    }
    fx.Bill(LK_STAR, {.at = at + kUp * 0.15f,
                      .life = 0.1f,
                      .size = {0.12f * size, 0.22f * size},
                      .color = {0.95f, 1, 1, 0.9f},
                      .fin = 0.02f,
                      .rot = kAnyAngle});
    fx.Ground(LK_GLOW, {.at = Gd(at),
                        .life = 0.32f,
                        .size = {0.35f * size, 0.8f * size},
                        .color = {0.55f, 0.85f, 1, 0.6f},
                        .fin = 0.03f});
    // Only the length grows with the strike: at size 2 an arc is 1.2 to 2.2 long, yet still 0.05
    // to 0.07 wide.
    for (int i = 0; i < 2; ++i) {
        fx.Stretch(LK_ARC, {.at = at + kUp * 0.08f,
                            .life = {0.1f, 0.2f},
                            .size = {0.05f, 0.07f},
                            .color = kArcBlue,
                            .fin = 0.03f,
                            .d = Compass(kAnyAngle()),
                            .len = Roll(0.6f, 1.1f)() * size});
    }
    if (kind == StrikeKind::Cracks) {
        fx.Impact(LOI, MEDIUM, at, 0.5f * size, "CLK");
    }
}

void CallThunder(Seq& fx, const ThunderSeal& seal) {
    fx.Ground(LK_BAGUA, {.at = fx.aim.g,
                         .life = seal.life,
                         .size = seal.size,
                         .color = {0.75f, 0.9f, 1, 0.75f},
                         .fin = seal.fin,
                         .hold = seal.hold,
                         .spin = seal.spin});
    fx.Bill(LK_GLOW, {.at = fx.aim.from + kUp * 1.1f,
                      .life = seal.glowLife,
                      .size = seal.glow,
                      .color = {0.55f, 0.85f, 1, 0.6f},
                      .fin = 0.2f});
    fx.Sound("cl_charge",
             {.priority = ZarnPrio::PlayerAction, .volume = seal.volume, .screen = false});
}

// Can be called in each step: it draws nothing outside `sword.fall` or between two redraws.
void DrawFalling(Seq& fx, const ThunderSword& sword) {
    if (!fx.Every(kRedrawn, sword.fall)) {
        return;
    }
    const float share = InverseLerp(sword.fall.from, sword.fall.to, fx.t);
    Color color = sword.color;
    // The sword fades in over the first third of its fall: a share of 0.2 gives 0.6 of its alpha.
    color.a *= Clamp01(3 * share);
    // The square makes the sword gather speed: from a height of 8 with a drop of 8, it is still at
    // 6 when half the time has passed, and at 0 when all has.
    fx.Bill(LK_SWORD, {.at = fx.aim.g + kUp * (sword.from - sword.drop * share * share),
                       .life = 0.04f,
                       .size = sword.width,
                       .color = color,
                       .hold = 0.9f});
}

void CrawlingArcs(const Seq& fx, const GroundArcs& arcs) {
    for (int i = 0; i < arcs.count; ++i) {
        const float stray = Roll(-arcs.stray, arcs.stray)();
        // Four arcs point to 0, 90, 180 and 270 degrees, each off by its own stray, and `length`
        // is asked anew for each. A count of 0 never gets as far as the division.
        fx.Stretch(LK_ARC, {.at = Gd(arcs.at, 0.08f),
                            .life = arcs.life,
                            .size = arcs.width,
                            .color = kArcBlue,
                            .fin = 0.04f,
                            .d = Compass(360.0f * i / arcs.count + stray),
                            .len = arcs.length()});
    }
}

// ---- The sect's table

namespace {

/// Above one half, the ultimate of the wind raises twisters; otherwise it calls lightning.
constexpr NumberOption WindForm{"-zarnclwind", 1};

struct NgaoTuyet {
    bool operator()(Seq& fx) {
        if (fx.First()) {
            // The form is chosen in the first step and kept, so the option cannot switch a cast
            // halfway, and later steps rely on this one having run. Both sides are made an
            // `EffectStep` because a conditional needs one common type.
            form = WindForm() > 0.5f ? EffectStep(ClwNgaoTuyet()) : EffectStep(ClNgaoTuyet);
        }
        return form(fx);
    }

    EffectStep form;
};

}  // namespace

// Each row gives the atlas, the counter and the effect of a skill, then its timing, push and size
// where they depart from the defaults. Both forms of SKILL_CL_181 count as `ClStormCasts`, since
// the choice is made only when the effect runs.
SectSkills ConLonSkills() {
    return {
        {"SKILL_CL_175", {&CL_ATLAS, &SkillCounts::ClwCasts, ClwHoPhong()}, {.seconds = 1}},
        {"SKILL_CL_177", {&CL_ATLAS, &SkillCounts::ClwCasts, ClwThanhPhong()}, {.seconds = 0.8f}},
        {"SKILL_CL_178", {&CL_ATLAS, &SkillCounts::ClwCasts, ClwCuongPhong()}, {.seconds = 1.6f}},
        {"SKILL_CL_181",
         {&CL_ATLAS, &SkillCounts::ClStormCasts, NgaoTuyet()},
         {.push = Push::Long, .size = {6.4f}}},
        {"SKILL_CL_188",
         {&CLK_ATLAS, &SkillCounts::ClkCasts, ClkCuongLoi},
         {.size = ByRadius(1.5f)}},
        {"SKILL_CL_190",
         {&CLK_ATLAS, &SkillCounts::Cl2Casts, ClkThienTe()},
         {.seconds = 1.4f, .size = ByRadius(1.6f)}},
        {"SKILL_CL_191", {&CLK_ATLAS, &SkillCounts::Cl2Casts, ClkDaoCot}, {.seconds = 0.9f}},
        {"SKILL_CL_192",
         {&CLK_ATLAS, &SkillCounts::ClkCasts, ClkCuuThien},
         {.seconds = 3, .push = Push::Long, .size = ByRadius(2.2f)}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
