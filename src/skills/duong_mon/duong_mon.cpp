/*
 * Draws the sect's bursts and thrown weapons, and ties its skill ids to their steps. The two
 * thrown weapons take the same path: Projectile draws the flight frame by frame, then the landing
 * time sets off DrawSplash and DmBurst once. DmBurst joins vapour, chips and the mark on the
 * scenery, and the ground traps use it too. DmNdImpactKit plays such a burst alone for a skill
 * without a signature. The steps here keep no state of their own: everything follows from the
 * clock and the aim in the Seq.
 */
#include "skills/duong_mon/duong_mon.hpp"

#include "skills/sects.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- What the sect's effects share

namespace {

// Widths and sideways spread grow with size, but lives and speeds do not, so a larger burst covers
// more ground without lasting longer.
void DrawVapour(Seq& fx, Vec3 at, float size) {
    fx.Bill(DL_SMOKE, {.at = Gd(at, 0.35f * size),
                       .life = 2.2f,
                       .size = {0.3f * size, 0.8f * size},
                       .color = {0.8f, 1, 0.75f, 0.28f},
                       .alpha = true,
                       .hold = 0.4f,
                       .v = kUp * 0.3f});
    for (int i = 0; i < 3; ++i) {
        const Vec3 aside(Roll(-0.2f, 0.2f)(), 0.25f, Roll(-0.2f, 0.2f)());
        fx.Bill(kSmokeFilm.Film(), {.at = at + aside * size,
                                    .life = {1.4f, 2.2f},
                                    .size = {0.2f * size, 0.65f * size},
                                    .color = {0.36f, 0.42f, 0.3f, 0.5f},
                                    .fin = 0.12f,
                                    .v = kUp * Roll(0.3f, 0.5f)() + InBall() * 0.1f});
        fx.Bill(W_DUST, {.at = Gd(at + InBall() * (0.3f * size), 0.18f),
                         .life = 1,
                         .size = {0.12f * size, 0.4f * size},
                         .color = {0.85f, 0.78f, 0.65f, 0.6f},
                         .alpha = true,
                         .fin = 0.06f,
                         .rot = kAnyAngle,
                         .v = kUp * 0.35f + InBall() * 0.35f});
    }
}

void ThrowChips(Seq& fx, Vec3 at, float size) {
    fx.Ground(WR_SHOCK, {.at = Gd(at, 0.045f),
                         .life = 0.45f,
                         .size = {0.15f * size, 0.75f * size},
                         .color = {0.8f, 0.85f, 0.7f, 0.7f},
                         .alpha = true,
                         .fin = 0.04f});
    // The number of stones follows the size: 0.75 gives 3.75, rounded to 4, and 1.15 gives 5.75,
    // rounded to 6. A size near zero throws none.
    for (int i = RoundToInt(5 * size); i > 0; --i) {
        // Half of the aim is added to a random heading, so the stones lean forward: one that would
        // go straight sideways is turned about 27 degrees towards the aim. Normalizing leaves the
        // speed to the roll below.
        const Vec3 aside = Normalized(fx.aim.dir * 0.5f + Compass(kAnyAngle()));
        fx.Bill(WR_ROCKS, {.at = Gd(at, 0.2f),
                           .life = {0.6f, 0.9f},
                           .size = {0.05f * size, 0.07f * size},
                           .color = {0.8f, 0.78f, 0.72f},
                           .alpha = true,
                           .fin = 0.02f,
                           .spin = {-500, 500},
                           .v = aside * Roll(1.2f, 2.6f)() + kUp * Roll(1.6f, 2.8f)(),
                           .grav = true});
    }
}

}  // namespace

void DmBurst(Seq& fx, Vec3 at, const VenomBlow& blow) {
    DrawVapour(fx, at, blow.size);
    ThrowChips(fx, at, blow.size);
    fx.Impact(DOC, blow.force, at, 0.9f * blow.size, blow.source);
}

// Draws one frame of the flight, so it must be called in each step. A nail with a delay and a
// flight of 0.3 s is halfway at 0.45 s. Before the start and from the landing on, nothing is
// drawn. That also holds for a flight of 0 seconds, whose share is infinite or not a number and
// fails the test.
void Projectile(Seq& fx, const Missile& missile) {
    const float share = (fx.t - missile.delay) / missile.seconds;
    if (share > 0 && share < 1) {
        fx.Bill(missile.picture, {.at = Lerp(Gd(fx.aim.from, 1.05f), Gd(fx.aim.g, 0.75f), share),
                                  .life = kThisFrame,
                                  .size = missile.size,
                                  .color = {0.8f, 1, 0.75f},
                                  .alpha = true,
                                  .rot = ScreenAng(fx.aim.dir)});
    }
}

void DrawSplash(Seq& fx, const VenomSplash& splash) {
    fx.Bill(splash.picture, {.at = fx.aim.g + kUp * 0.5f,
                             .life = splash.life,
                             .size = splash.size,
                             .color = kWhite.WithAlpha(0.85f),
                             .alpha = splash.alpha,
                             .fin = 0.04f});
}

void DmNdImpactKit(std::string_view skillId, const SkillCast& cast, float castTime) {
    constexpr std::string_view kPrefix = "SKILL_";
    // The aim is only worked out while the bench is on. Without one, or for a skill with its own
    // signature, nothing is played.
    const std::optional<Aim> aim = ZARN_SkillBench::On() ? Aim::Of(cast) : std::nullopt;
    if (!aim || HasSig(skillId)) {
        return;
    }
    const bool isWide = cast.cells > 0;
    // The burst comes at 90% of the cast, but not before 0.15 s: a cast of 1 s gives 0.9 s, and
    // one of 0.1 s gives 0.15 s.
    const float delay = std::max(0.9f * castTime, 0.15f);
    // The prefix is cut by length and not compared, so the id needs at least six characters, or
    // substr throws. SKILL_DM_59 becomes DM_59. The result is an owned string because the lambda
    // runs in later frames, when the view passed in may be gone.
    const std::string source(skillId.substr(kPrefix.size()));
    ZARN_SkillBench::Play(*aim, [=](Seq& fx) {
        if (fx.t < delay) {
            return true;
        }
        DmBurst(
            fx, fx.aim.g,
            {.size = isWide ? 1.15f : 0.75f, .force = isWide ? HEAVY : MEDIUM, .source = source});
        // Returning false right after the burst ends the sequence, so it goes off once.
        return false;
    });
}

// ---- The sect's small effects, and its table

namespace {

// ---- A sleeve arrow, and a nail that chains the soul

bool DmTruyTam(Seq& fx) {
    constexpr Missile kArrow{.picture = DT_ARROW, .delay = 0.1f, .seconds = 0.2f, .size = 0.3f};
    if (fx.First()) {
        fx.Sound("dm_sleeve_arrow",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .at = fx.aim.from});
    }
    Projectile(fx, kArrow);
    if (fx.Once(kArrow.Lands())) {
        DrawSplash(fx, {.picture = DT_SPLASH, .size = {0.2f, 0.4f}});
        DmBurst(fx, fx.aim.g, {.size = 0.7f, .source = "DM59"});
    }
    // The arrow lands at 0.3 s and the effect ends in that same step. The burst is started above,
    // before this test, so it is not lost.
    return fx.t < kArrow.Lands();
}

bool DmTangHon(Seq& fx) {
    constexpr Missile kNail{.picture = DT_NAIL, .delay = 0.3f, .seconds = 0.3f, .size = 0.42f};
    // Counted from the landing at 0.6 s, so the whole effect lasts 2.6 s.
    constexpr float kChained = 2;  // seconds
    if (fx.First()) {
        fx.Sound("dm_soul_nail", {.at = fx.aim.from});
    }
    Projectile(fx, kNail);
    if (fx.Once(kNail.Lands())) {
        DrawSplash(fx, {.picture = DT_SPLASH, .size = {0.25f, 0.5f}, .life = 0.45f});
        fx.Kick(fx.aim.dir, 5, 0.2f);
        DmBurst(fx, fx.aim.g, {.size = 1.1f, .force = SIGNATURE, .source = "DM830"});
    }
    const float since = fx.t - kNail.Lands();
    if (since > 0) {
        // The chain is drawn anew in each step so that it can turn and fade. It holds an alpha of
        // 0.75 for 1.6 s, then fades over 0.4 s: 1.8 s after the landing it is 0.375.
        fx.Ground(DT_CHAIN, {.at = Gd(fx.aim.g, 0.06f),
                             .life = kThisFrame,
                             .size = 0.4f,
                             .color = kWhite.WithAlpha(0.75f * Clamp01((kChained - since) / 0.4f)),
                             .rot = 30 * since});
    }
    // Before the landing this time is negative, which keeps the effect running during the flight.
    return since < kChained;
}

}  // namespace

// Each row gives an id, its atlas, count and step, and optional settings. DmThienLa is called here
// because it returns a step, while the others are steps themselves. The seconds of SKILL_DM_69 and
// SKILL_DM_73 equal kEnd in their steps, so change both together.
SectSkills DuongMonSkills() {
    return {
        {"SKILL_DM_59", {&DMT_ATLAS, &SkillCounts::DmNd2Casts, DmTruyTam}},
        {"SKILL_DM_62",
         {&DMT_ATLAS, &SkillCounts::DmNd2Casts, DmThienLa()},
         {.seconds = 4.6f, .size = ByRadius(1.6f)}},
        {"SKILL_DM_66", {&DMT_ATLAS, &SkillCounts::DmNd2Casts, DmBaoVu}, {.push = Push::Long}},
        {"SKILL_DM_69",
         {&DMB_ATLAS, &SkillCounts::DmNd1Casts, DmDocThich},
         {.seconds = 5.2f, .size = ByRadius(1.5f)}},
        {"SKILL_DM_73",
         {&DMB_ATLAS, &SkillCounts::DmNd1Casts, DmTrienThan},
         {.seconds = 3.4f, .size = ByRadius(1.5f)}},
        {"SKILL_DM_74",
         {&DM_ATLAS, &SkillCounts::DmTrapCasts, DmLoanHoan},
         {.seconds = 3.4f, .push = Push::Long, .size = ByRadius(2)}},
        {"SKILL_DM_830", {&DMT_ATLAS, &SkillCounts::DmNd2Casts, DmTangHon}, {.push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
