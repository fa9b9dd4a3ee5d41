/*
 * Ties each of the sect's skill names to its atlas, its counter and the step that plays it, and
 * holds the steps for the staff and the bowl. Those steps are called again and again with the same
 * Seq: they read its clock, fire their single moments through First and Once, redraw what moves,
 * and return false when their time is up. The two dragon steps differ, for they send their dragons
 * and return false on the very first call.
 */
#include "skills/voz_eved/voz_eved.hpp"

#include "skills/sects.hpp"
#include "skills/voz_eved/dragons.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- A staff comes down on the target, and sparks rise from it for a while

constexpr float kStrike = 0.2f;
constexpr Color kLeafGreen{0.55f, 1, 0.45f};

// Draws the landing and deals the blow. CbcDaCau calls it under Once, because a second run would
// repeat the kick, the sound and the impact too.
void Strike(Seq& fx) {
    // A little before the target and at 0.75 in height, so the flash shows in front of the body;
    // only the crack lies on the ground.
    const Vec3 at = fx.aim.g - fx.aim.dir * 0.2f + kUp * 0.75f;
    fx.Bill(BC_ARC, {.at = at,
                     .life = 0.3f,
                     .size = {0.55f, 0.78f},
                     .color = kLeafGreen,
                     .fin = 0.04f,
                     .rot = ScreenAng(fx.aim.dir) + 180});
    fx.Bill(
        BC_STAR,
        {.at = at, .life = 0.12f, .size = {0.2f, 0.36f}, .color = {0.75f, 1, 0.55f}, .fin = 0.03f});
    fx.Bill(BC_EMBER, {.at = at - kUp * 0.2f,
                       .life = 0.4f,
                       .size = {0.3f, 0.6f},
                       .color = {1, 0.9f, 0.75f, 0.95f},
                       .fin = 0.04f});
    fx.Ground(BC_CRACK, {.at = fx.aim.g,
                         .life = 1.4f,
                         .size = {0.28f, 0.4f},
                         .color = kWhite.WithAlpha(0.9f),
                         .alpha = true,
                         .fin = 0.03f,
                         .hold = 0.5f,
                         .rot = kAnyAngle});
    // The quads share a starting point, and only their rolled values, such as the velocity from
    // InBall, part them.
    for (int leaf = 0; leaf < 4; ++leaf) {
        fx.Bill(BC_LEAVES, {.at = at,
                            .life = {0.6f, 0.9f},
                            .size = {0.1f, 0.16f},
                            .color = {0.85f, 1, 0.85f, 0.9f},
                            .alpha = true,
                            .fin = 0.1f,
                            .spin = {-220, 220},
                            .v = InBall() * 1.2f + kUp * 0.6f + fx.aim.dir * 0.5f});
    }
    fx.Kick(fx.aim.dir, 4, 0.15f);
    fx.Sound("cb_staff_hit", {.volume = 0.9f});
    fx.Impact(HOA, HEAVY, fx.aim.g, 0.6f, "CB140");
}

bool CbcDaCau(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.First()) {
        fx.Ground(BC_RING, {.at = fx.aim.from,
                            .life = 0.8f,
                            .size = {0.3f, 0.5f},
                            .color = {0.5f, 1, 0.4f, 0.7f},
                            .fin = 0.1f,
                            .hold = 0.4f,
                            .spin = 120});
    }
    if (fx.Once(kStrike)) {
        Strike(fx);
    }
    if (fx.Every(0.12f, {.from = 0.3f, .to = 1.4f})) {
        // One roll serves both level axes but is called anew for each, so x and z vary apart.
        constexpr Roll kAside{-0.3f, 0.3f};
        fx.Bill(BC_STAR, {.at = fx.aim.g + Vec3(kAside(), Roll(0.4f, 1.2f)(), kAside()),
                          .life = 0.3f,
                          .size = {0.04f, 0.07f},
                          .color = {1, 0.6f, 0.25f, 0.85f},
                          .fin = 0.1f,
                          .v = kUp * 0.5f});
    }
    return fx.t < 1.5f;
}

// ---- A beggar's bowl flies at the target and bursts into a ring of leaves

constexpr float kFlight = 0.25f;

// Needs t between 0 and kFlight. Beyond that the sine turns negative and the bowl would dip. At
// the top, t = 0.125, it is 0.3 above the straight line from hand to target.
void DrawBowl(Seq& fx) {
    const float share = fx.t / kFlight;
    const Vec3 lob = kUp * (0.3f * std::sin(kPi * share));
    fx.Bill(C2_BOWL, {.at = Lerp(fx.aim.from + kUp, fx.aim.g + kUp * 0.8f, share) + lob,
                      .life = 0.04f,
                      .size = 0.2f,
                      .color = kWhite.WithAlpha(0.9f),
                      .hold = 0.95f,
                      .rot = 900 * fx.t});
}

void Burst(Seq& fx) {
    fx.Bill(C2_TAP, {.at = fx.aim.g + kUp * 0.7f,
                     .life = 0.3f,
                     .size = {0.25f, 0.45f},
                     .color = kWhite.WithAlpha(0.85f),
                     .fin = 0.03f});
    fx.Ground(C2_LEAFRING, {.at = fx.aim.g,
                            .life = 0.6f,
                            .size = {0.2f, 0.45f},
                            .color = kWhite.WithAlpha(0.7f),
                            .fin = 0.05f,
                            .spin = 200});
    // The longest of the burst's quads: begun at 0.25, it ends at 0.95, within the 1.2 seconds
    // that the step runs.
    fx.Bill(kFlameFilm.Film(), {.at = Gd(fx.aim.g, 0.02f),
                                .life = 0.7f,
                                .size = {0.1f, 0.26f},
                                .color = {1, 0.8f, 0.55f, 0.8f},
                                .fps = 26});
    fx.Kick(fx.aim.dir, 3, 0.12f);
    fx.Impact(HOA, MEDIUM, fx.aim.g, 0.5f, "CB137");
}

bool CbcDuyenMon(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.First()) {
        fx.Sound("cb_duyenmon", {.volume = 0.9f});
    }
    // The window closes at kFlight, where Burst takes over from the bowl.
    if (fx.Every(kRedrawn, {.to = kFlight})) {
        DrawBowl(fx);
    }
    if (fx.Once(kFlight)) {
        Burst(fx);
    }
    return fx.t < 1.2f;
}

}  // namespace

// The atlas in a row goes with the cells its step draws: C2_ cells with CBC2_ATLAS, BC_ cells with
// CBC_ATLAS. The dragon rows give no counter, since HangLong takes its number from the cast's
// extra hits and TiemLong asks for three; they also run in the dragons' own tick group.
// CbDragonLane checks for CB_HANGLONG_ATLAS again and sends nothing without it.
SectSkills VozEvedSkills() {
    return {
        {"SKILL_CB_131",
         {&CB_HANGLONG_ATLAS, nullptr, HangLong, TickGroup::Dragon},
         {.route = Route::Special}},
        {"SKILL_CB_134",
         {&CB_HANGLONG_ATLAS, nullptr, TiemLong, TickGroup::Dragon},
         {.route = Route::Special}},
        {"SKILL_CB_137", {&CBC2_ATLAS, &SkillCounts::R6Casts, CbcDuyenMon}},
        {"SKILL_CB_140", {&CBC_ATLAS, &SkillCounts::CbcCasts, CbcDaCau}},
        {"SKILL_CB_141", {&CBC_ATLAS, &SkillCounts::CbcCasts, CbcVoCau}, {.push = Push::Long}},
        {"SKILL_CB_491", {&CBC2_ATLAS, &SkillCounts::R6Casts, CbcAcCau}, {.size = ByRadius(1.6f)}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
