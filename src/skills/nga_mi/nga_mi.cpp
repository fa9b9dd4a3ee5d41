/*
 * Plays the short effects of one sect and lists its skills. A step such as NmKiemAnh starts its
 * sound and lasting pictures on the first call, adds what is due by fx.t, and returns false once
 * its time is over. The flying swords are drawn anew at each step, while hits, lotuses and sparks
 * are spawned with a life of their own. NgaMiSkills ties each skill id to its atlas, its counter
 * and its step.
 */
#include "skills/nga_mi/nga_mi.hpp"

#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- Three swords of light fly from the hero into the target

constexpr float kFlight = 0.22f;
// The series counts arrivals, not departures: from includes the flight, so the swords leave at
// 0.2, 0.34 and 0.48 seconds and land at 0.42, 0.56 and 0.7.
constexpr Series kHits{.from = 0.2f + kFlight, .every = 0.14f, .count = 3};

void Fly(Seq& fx) {
    for (int sword = 0; sword < kHits.count; ++sword) {
        // Goes from 0 at the hero to 1 at the target, counted back from the landing; for the first
        // sword t = 0.31 gives 1 - 0.11 / 0.22 = 0.5. Outside that range the sword has not left
        // yet or has landed.
        const float flown = 1 + (fx.t - kHits.from - kHits.every * sword) / kFlight;
        if (flown > 0 && flown < 1) {
            fx.Bill(NK_SWORDS, {.at = Lerp(fx.aim.from + kUp * 1.1f, fx.aim.g + kUp * 0.7f, flown),
                                .life = kThisFrame,
                                .size = 0.32f,
                                .color = kWhite.WithAlpha(0.85f),
                                .rot = ScreenAng(fx.aim.dir) + 180});
        }
    }
}

void Hit(Seq& fx, bool isLast) {
    fx.Bill(NK_HIT, {.at = fx.aim.g + kUp * 0.6f,
                     .life = 0.3f,
                     .size = {0.2f, 0.4f},
                     .color = kWhite.WithAlpha(0.85f),
                     .fin = 0.03f});
    if (isLast) {
        fx.Bill(NK_LOTUS, {.at = Gd(fx.aim.g, 0.3f),
                           .life = 0.8f,
                           .size = {0.12f, 0.28f},
                           .color = kWhite.WithAlpha(0.6f),
                           .fin = 0.15f});
    }
    fx.Impact(THUY, MEDIUM, fx.aim.g, 0.4f, "NM837");
}

bool NmKiemAnh(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.First()) {
        fx.Sound("nm_sword_phantom",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .at = fx.aim.from});
    }
    Fly(fx);
    // The same kHits times the flight and the hits, so a change to it keeps each burst on its
    // sword's arrival.
    for (const int hit : fx.Due(kHits)) {
        Hit(fx, hit == kHits.count - 1);
    }
    return fx.t < 1.4f;
}

// ---- Two short blessings that follow the hero

void PlaySpring(Seq& fx, float volume) {
    fx.Sound("nm_jade_spring",
             {.priority = ZarnPrio::PlayerAction, .volume = volume, .at = fx.aim.from});
}

bool NmChienKhi(Seq& fx) {
    // Without a hero there is no one to follow, so the blessing ends before StayWithHero is
    // called.
    if (!fx.aim.HasHero()) {
        return false;
    }
    fx.aim.StayWithHero();
    // Taken after StayWithHero, so that new sparks rise where the hero stands now.
    const Vec3 foot = fx.aim.from;
    if (fx.First()) {
        PlaySpring(fx, 0.6f);
        fx.Ground(NK_LOTUS, {.at = foot,
                             .life = 1.4f,
                             .size = {0.4f, 0.75f},
                             .color = {0.8f, 0.95f, 1, 0.55f},
                             .fin = 0.15f,
                             .hold = 0.5f});
        fx.Ground(NK_HEAL, {.at = Gd(foot, 0.04f),
                            .life = 0.9f,
                            .size = {0.3f, 1.1f},
                            .color = {1, 0.9f, 0.6f, 0.35f},
                            .fin = 0.1f});
    }
    // Sparks are spawned in the first second only, about 14 at one every 0.07 seconds, each at a
    // newly rolled offset from the foot.
    if (fx.t < 1 && fx.Every(0.07f)) {
        const Vec3 aside(Roll(-0.45f, 0.45f)(), Roll(0.1f, 0.6f)(), Roll(-0.3f, 0.3f)());
        fx.Bill(NK_SPARK, {.at = foot + aside,
                           .life = 0.7f,
                           .size = {0.05f, 0.12f},
                           .color = {1, 0.88f, 0.55f, 0.8f},
                           .fin = 0.1f,
                           .v = kUp * 1.4f});
    }
    return fx.t < 1.4f;
}

bool NmNgocTuyen(Seq& fx) {
    if (!fx.aim.HasHero()) {
        return false;
    }
    fx.aim.StayWithHero();
    fx.BiasAt(fx.aim.from);
    if (fx.First()) {
        PlaySpring(fx, 0.9f);
        fx.Bill(NK_WATER, {.at = Gd(fx.aim.from, 0.7f),
                           .life = 1.1f,
                           .size = {0.3f, 0.5f},
                           .color = kWhite.WithAlpha(0.75f),
                           .fin = 0.15f,
                           .hold = 0.4f});
        fx.Bill(NK_SPARK, {.at = Gd(fx.aim.from, 0.8f),
                           .life = 1,
                           .size = {0.3f, 0.45f},
                           .color = kWhite.WithAlpha(0.6f),
                           .fin = 0.2f});
    }
    return fx.t < 1.2f;
}

}  // namespace

// WaterPalm() and NmTuTuong() are called because they return a step; the other steps are plain
// functions, passed by name. Entries without a third part keep its defaults.
SectSkills NgaMiSkills() {
    return {
        {"SKILL_NM_96",
         {&NM96_ATLAS, &SkillCounts::Casts, WaterPalm(), TickGroup::Palm},
         {.route = Route::Palm}},
        {"SKILL_NM_99", {&NMK_ATLAS, &SkillCounts::TvnmCasts, NmTuTuong()}, {.size = ByRadius(0)}},
        {"SKILL_NM_110",
         {&NMK_ATLAS, &SkillCounts::TvnmCasts, NmPhoChieu},
         {.seconds = 4.6f, .push = Push::Long, .size = {3}}},
        {"SKILL_NM_835", {&NMK_ATLAS, &SkillCounts::TvnmCasts, NmChienKhi}},
        {"SKILL_NM_837", {&NMK_ATLAS, &SkillCounts::TvnmCasts, NmKiemAnh}, {.push = Push::Long}},
        {"SKILL_NM_867", {&NMK_ATLAS, &SkillCounts::TvnmCasts, NmNgocTuyen}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
