// Blades of ice: a dash that cuts, and three swords that fly.
#include "core/easing.hpp"
#include "skills/thuy_yen/thuy_yen.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- A streak of ice dashes along a line and leaves four crossed cuts, which burst together

namespace {

// Shared by the cuts and by Shatter, so that each cut has its burst. CutAt puts the last of four
// at 0.91 of the line; a fifth would lie at 1.13, beyond its end.
constexpr int kCuts = 4;
// Must stay later than the last cut, which falls at 0.6 s.
constexpr float kShatter = 0.95f;

// Both Cut and Shatter get their places here, so the bursts sit exactly on the cuts. On a line of
// 3 they are at 0.75, 1.41, 2.07 and 2.73.
Vec3 CutAt(const Seq& fx, int cut, float length) {
    return fx.aim.from + fx.aim.dir * ((0.25f + 0.22f * cut) * length) + kUp * 0.75f;
}

void Dash(Seq& fx, float length) {
    // The tip arrives after 0.22 s, but TyBangTung goes on drawing until 0.32 s, so the whole
    // streak rests for a moment and is still there when the first cut falls at 0.3 s.
    const float reached = Clamp01(fx.t / 0.22f) * length;
    // It grows from the hero, so its middle is only halfway.
    fx.Bill(YD_DASH, {.at = fx.aim.from + fx.aim.dir * (0.5f * reached) + kUp * 0.75f,
                      .life = kThisFrame,
                      .size = std::max(0.15f, 0.36f * reached / SZ()),
                      .color = {0.5f, 0.8f, 1, 0.6f},
                      .rot = ScreenAng(fx.aim.dir)});
    // Splinters break off at the tip, not at the middle of the streak, and fly back against the
    // dash.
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

// Two slashes at 45 degrees to either side of the aim make a cross. The second is raised a little,
// so they do not share one point.
void Cut(Seq& fx, Vec3 at) {
    const float rot = ScreenAng(fx.aim.dir);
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
    // One impact serves all four cuts. Its middle is at 0.55 of the line and its radius is half
    // the line, so it reaches from 0.05 to 1.05 and takes in the cuts from 0.25 to 0.91.
    fx.Impact(BANG, SIGNATURE, fx.aim.from + fx.aim.dir * (0.55f * length), 0.5f * length, "TY125");
    fx.Sound("ty_ice_shatter");
    fx.Kick(fx.aim.dir, 5, 0.22f);
}

}  // namespace

// The dash, the cuts from 0.3 to 0.6 s, the shattering at 0.95 s and then loose petals follow each
// other by time alone; nothing is kept between steps but what Seq holds.
bool TyBangTung(Seq& fx) {
    const float length = fx.aim.Metres(3);
    fx.BiasAt(fx.aim.from + fx.aim.dir * (0.5f * length));
    if (fx.First()) {
        fx.Sound("ty_snow_vanish", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
    }
    if (fx.t < 0.32f) {
        Dash(fx, length);
    }
    for (const int cut : fx.Due({.from = 0.3f, .every = 0.1f, .count = kCuts})) {
        Cut(fx, CutAt(fx, cut, length));
    }
    if (fx.Once(kShatter)) {
        Shatter(fx, length);
    }
    // Petals appear at random along the whole line once it has shattered, and stop shortly before
    // the effect ends.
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

// ---- Three swords of ice fly at the target, and leave frost below them

namespace {

constexpr float kStrike = 0.42f;

/// The share of their way that the swords have flown.
float Flown(float time) {
    // The swords start fast and slow down: at half the time, 0.21 s, they have gone three quarters
    // of the way.
    return Easing::OutQuad(time / kStrike);
}

void Fly(Seq& fx, float length) {
    const float along = Flown(fx.t) * length;
    const float rot = ScreenAng(fx.aim.dir);
    // The middle sword leads. The other two fly 0.25 behind it, 0.32 to either side and 0.1
    // higher, and are smaller and fainter.
    for (const int place : {-1, 0, 1}) {
        const bool leads = place == 0;
        const float behind = leads ? 0 : 0.25f;
        const Vec3 at = fx.aim.from + fx.aim.dir * (along - behind) +
                        fx.aim.side * (0.32f * place) + kUp * (leads ? 0.8f : 0.9f);
        fx.Bill(YK_SWORD, {.at = at,
                           .life = kThisFrame,
                           .size = leads ? 0.55f : 0.32f,
                           .color = {0.5f, 0.8f, 1, leads ? 0.8f : 0.55f},
                           .rot = rot});
        // Only the leader leaves an afterimage. It is tested first, so the timer is not asked for
        // the other two.
        if (leads && fx.Every(0.02f)) {
            fx.Bill(YK_SWORD, {.at = at,
                               .life = 0.14f,
                               .size = {0.45f, 0.38f},
                               .color = {0.3f, 0.6f, 1, 0.16f},
                               .fin = 0.01f,
                               .rot = rot});
        }
    }
    if (fx.Every(0.03f)) {
        fx.Bill(YK_SNOW, {.at = fx.aim.from + fx.aim.dir * along + kUp * 0.75f + InBall() * 0.15f,
                          .life = 0.6f,
                          .size = {0.08f, 0.2f},
                          .color = {0.9f, 0.97f, 1, 0.7f},
                          .alpha = true,
                          .fin = 0.15f,
                          .v = kUp * 0.2f - fx.aim.dir * 0.6f});
    }
}

void LeaveFrost(Seq& fx, float length) {
    constexpr int kSeals = 6;
    // Uses the same curve as Fly, so a seal appears when the swords pass it and not at even
    // intervals. With plain time the frost would lag behind them.
    for (const int seal : Passed(fx, kSeals, Flown)) {
        // Seal 3 of 6 on a line of 3 lies at 1.7: half the line, and 0.2 further on.
        const float along = length * seal / kSeals + 0.2f;
        fx.Ground(YK_SEAL, {.at = fx.aim.from + fx.aim.dir * along,
                            .life = 1.6f,
                            .size = {0.12f, 0.22f},
                            .color = {0.8f, 0.93f, 1, 0.45f},
                            .fin = 0.06f,
                            .hold = 0.55f,
                            .rot = kAnyAngle});
    }
}

// Takes the end of the line on the ground; the star, the burst and the mist are each raised above
// it, while the impact stays at the ground.
void Strike(Seq& fx, Vec3 end) {
    fx.Bill(YK_STAR, {.at = end + kUp * 0.8f,
                      .life = 0.2f,
                      .size = {0.18f, 0.42f},
                      .color = {0.95f, 0.98f, 1},
                      .fin = 0.03f});
    TyBurst(fx, end + kUp * 0.6f, 0.55f);
    fx.Bill(YK_MIST, {.at = end + kUp * 0.4f,
                      .life = 1.1f,
                      .size = {0.25f, 0.5f},
                      .color = {0.85f, 0.94f, 1, 0.45f},
                      .alpha = true,
                      .fin = 0.2f,
                      .v = kUp * 0.2f});
    fx.Impact(BANG, MEDIUM, end, 0.8f, "TY111");
    fx.Sound("ty_ice_shatter", {.volume = 0.8f});
}

}  // namespace

bool TyPhongQuyen(Seq& fx) {
    const float length = fx.aim.Metres(3);
    fx.BiasAt(fx.aim.from + fx.aim.dir * (0.5f * length));
    if (fx.First()) {
        fx.Sound("ty_sword_fly", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
    }
    // Tested on t0, where the other windows here use t, so that the step which reaches the strike
    // can still lay the last seals.
    if (fx.t0 < kStrike) {
        Fly(fx, length);
        LeaveFrost(fx, length);
    }
    if (fx.Once(kStrike)) {
        // The end of the line is where the leading sword arrives at kStrike, so the burst meets
        // its tip. If the curve in Flown did not end at 1, the two would come apart.
        Strike(fx, fx.aim.from + fx.aim.dir * length);
    }
    return fx.t < 1.6f;
}

}  // namespace Orvessa::Keepwright::Skills
