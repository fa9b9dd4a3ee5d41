// Four skills of the staff, as pictures.
#include "skills/thieu_lam/thieu_lam.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- Two blows

constexpr Series kBlows{.from = 0.22f, .every = 0.18f, .count = 2};

// Blow 0 comes at 0.22 s and blow 1 at 0.40 s. The first arc is turned by 180 degrees and flipped,
// the second is neither, so the staff seems to swing one way and then back.
void Strike(Seq& fx, int blow) {
    const bool isLast = blow == kBlows.count - 1;
    // The blow lands 0.2 before the target's ground point along the aim, and 0.8 above it. The
    // crack, the debris and the impact use the ground point itself.
    const Vec3 at = fx.aim.g - fx.aim.dir * 0.2f + kUp * 0.8f;
    fx.Bill(SC_ARC, {.at = at + kUp * (0.1f * blow),
                     .life = 0.3f,
                     .size = {0.58f, 0.8f},
                     .color = {1, 0.92f, 0.65f},
                     .fin = 0.04f,
                     .rot = ScreenAng(fx.aim.dir) + (isLast ? 0 : 180),
                     .flipX = !isLast});
    fx.Bill(SC_STAR, {.at = at,
                      .life = 0.12f,
                      .size = {0.2f, 0.36f},
                      .color = {1, 0.97f, 0.85f},
                      .fin = 0.03f,
                      .rot = 10 + 30.0f * blow});
    fx.Bill(SC_DEBRIS, {.at = Gd(fx.aim.g, 0.4f),
                        .life = 0.4f,
                        .size = {0.3f, 0.6f},
                        .color = {1, 0.95f, 0.85f, 0.9f},
                        .alpha = true,
                        .fin = 0.04f});
    // Both blows hit the same spot, so only the last one leaves a crack; otherwise two would lie
    // on top of each other.
    if (isLast) {
        GroundCrack(fx, SC_CRACK, fx.aim.g, 1.4f, {0.3f, 0.42f});
    }
    fx.Kick(fx.aim.dir, isLast ? 5.0f : 3.0f, 0.15f);
    fx.Sound("sl_staff_hit", {.volume = 0.85f});
    fx.Impact(KIM, HEAVY, fx.aim.g, 0.6f, "TLC29");
}

// ---- One that falls

constexpr float kSmash = 0.3f;
// The fall lasts from here to kSmash. TlcPhuMa divides by the difference of the two, so they must
// never be equal, and this one must stay the smaller.
constexpr float kFalls = 0.15f;

// Takes over from the falling staff of TlcPhuMa. The planted staff starts at the same size, 0.42,
// but at height 0.55, while the fall ends at 0.75, so it seems to be driven in.
void Smash(Seq& fx) {
    fx.Bill(T2_STAFF, {.at = fx.aim.g + kUp * 0.55f,
                       .life = 0.45f,
                       .size = {0.42f, 0.45f},
                       .color = {1, 0.9f, 0.6f, 0.65f},
                       .fin = 0.02f,
                       .hold = 0.3f});
    GroundCrack(fx, T2_CRACK, fx.aim.g, 1.6f, {0.45f, 0.6f}, 0.95f);
    fx.Bill(SC_DEBRIS, {.at = Gd(fx.aim.g, 0.4f),
                        .life = 0.45f,
                        .size = {0.3f, 0.7f},
                        .color = {1, 0.95f, 0.85f, 0.9f},
                        .alpha = true,
                        .fin = 0.04f});
    fx.Ground(SC_WAVE, {.at = Gd(fx.aim.g, 0.06f),
                        .life = 0.45f,
                        .size = {0.2f, 1},
                        .color = {1, 0.9f, 0.6f, 0.75f},
                        .fin = 0.04f});
    fx.Kick(-kUp, 7, 0.3f);
    fx.Sound("sl_phuma_smash");
    fx.Impact(KIM, SIGNATURE, fx.aim.g, 0.7f, "TLC33");
}

// ---- A whirl that pulls

constexpr float kPull = 0.85f;
// Whirl fades over the last 0.3 s before this time, so its picture is gone when its window closes.
constexpr float kWhirlEnds = 1.3f;
// This is both the end of the wheel's fade and the length of the whole effect in TlcTuyBatTien.
constexpr float kWheelEnds = 2.8f;

void SpreadFans(Seq& fx) {
    fx.Sound("sl_tuybattien", {.priority = ZarnPrio::PlayerAction, .volume = 0.95f});
    for (int fan = 0; fan < 2; ++fan) {
        // The fans start 70 degrees apart, at 160 and 230 degrees from the aim, and spin in
        // opposite directions.
        fx.Bill(T2_FAN, {.at = fx.aim.from + kUp * 0.9f,
                         .life = 0.4f,
                         .size = {0.42f, 0.56f},
                         .color = {1, 0.85f, 0.5f, 0.75f},
                         .fin = 0.06f,
                         .rot = ScreenAng(fx.aim.dir) + 160 + 70.0f * fan,
                         .spin = fan == 0 ? 260.0f : -260.0f});
    }
}

// Redraws both pictures for one frame at a time, so size, colour and angle must all be worked out
// from fx.t.
void Whirl(Seq& fx) {
    // A cast with fewer cells still gets a whirl of this many, so it never shrinks to nothing.
    constexpr float kLeastCells = 1.2f;
    // Runs from 0 at 0.25 s to 1 at 0.85 s, which is kPull, so the tightening is complete just as
    // Pull acts. At 0.55 s it is 0.5: the whirl's factor is then 0.625 and the inner picture's
    // size 0.475. A change to kPull needs a matching change here.
    const float pulled = Clamp01((fx.t - 0.25f) / 0.6f);
    fx.Ground(T2_WHIRL,
              {.at = Gd(fx.aim.g, 0.06f),
               .life = kThisFrame,
               .size = 0.55f * std::max(fx.aim.cast.cells, kLeastCells) * (0.75f - 0.25f * pulled),
               .color = {1, 0.85f, 0.5f, 0.7f * Clamp01((kWhirlEnds - fx.t) / 0.3f)},
               .rot = -260 * fx.t});
    fx.Bill(T2_PULL, {.at = fx.aim.g + kUp * 0.7f,
                      .life = kThisFrame,
                      .size = 0.7f - 0.45f * pulled,
                      .color = {1, 0.9f, 0.6f, 0.75f * (1 - 0.6f * pulled)},
                      .rot = 320 * fx.t});
}

/// Back towards the hero.
void Pull(Seq& fx) {
    fx.Kick(-fx.aim.dir, 5, 0.2f);
    // The reaction is sent to the world directly, because here a direction is given, and it runs
    // against the aim.
    ZARN_WorldReact::Impact({.element = KIM,
                             .force = HEAVY,
                             .position = fx.aim.g,
                             .direction = -fx.aim.dir,
                             .radius = 0.6f,
                             .source = "TLC821"});
}

}  // namespace

bool TlcPhoDo(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.First()) {
        fx.Ground(SC_GLOW, {.at = fx.aim.from,
                            .life = 0.6f,
                            .size = {0.3f, 0.55f},
                            .color = {1, 0.8f, 0.4f, 0.4f},
                            .fin = 0.2f});
        fx.Sound("sl_temple",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.3f, .screen = false});
    }
    // The light and the sound belong to the start; the blows follow from the series, and Strike
    // tells the last one by its number.
    for (const int blow : fx.Due(kBlows)) {
        Strike(fx, blow);
    }
    return fx.t < 1.4f;
}

// Two phases that meet at kSmash: the staff is redrawn on its way down, then Smash runs once and
// leaves pictures that live on by themselves.
bool TlcPhuMa(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.In({.from = kFalls, .to = kSmash})) {
        // The share of the fall goes from 0 to 1 and is squared below, so the staff gathers speed.
        // Halfway, at 0.225 s, it has dropped only 0.46 of its 1.85 and is at about 2.14. It
        // reaches full strength of colour after 0.4 of the fall.
        const float fallen = (fx.t - kFalls) / (kSmash - kFalls);
        fx.Bill(T2_STAFF, {.at = fx.aim.g + kUp * (2.6f - 1.85f * fallen * fallen),
                           .life = kThisFrame,
                           .size = 0.42f,
                           .color = {1, 0.9f, 0.6f, 0.7f * Clamp01(2.5f * fallen)}});
    }
    if (fx.Once(kSmash)) {
        Smash(fx);
    }
    return fx.t < 1.6f;
}

bool TlcAlahanCast(Seq& fx) {
    fx.BiasAt(fx.aim.from);
    if (fx.First()) {
        fx.Bill(T2_WHEEL, {.at = fx.aim.from + kUp * 1.6f,
                           .life = 1.1f,
                           .size = {0.2f, 0.4f},
                           .color = {1, 0.85f, 0.45f, 0.5f},
                           .fin = 0.15f,
                           .hold = 0.4f,
                           .spin = 70});
        fx.Bill(KC_PILLAR, {.at = fx.aim.from + kUp,
                            .life = 0.6f,
                            .size = {0.4f, 0.6f},
                            .color = {1, 0.85f, 0.5f, 0.35f},
                            .fin = 0.15f});
    }
    return fx.t < 1.2f;
}

// The phases overlap: fans at the start, the whirl from 0.25 to 1.3 s, the pull at 0.85 s, and the
// wheel from that moment to 2.8 s. For 0.45 s the whirl and the wheel are both on the ground.
bool TlcTuyBatTien(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.6f));
    if (fx.First()) {
        SpreadFans(fx);
    }
    // The window opens at the same 0.25 s that Whirl subtracts from the time, so the whirl begins
    // at its widest.
    if (fx.In({.from = 0.25f, .to = kWhirlEnds})) {
        Whirl(fx);
    }
    if (fx.Once(kPull)) {
        Pull(fx);
    }
    if (fx.In({.from = kPull, .to = kWheelEnds})) {
        fx.Ground(T2_WHEEL,
                  {.at = fx.aim.g,
                   .life = kThisFrame,
                   .size = 0.35f,
                   .color = {1, 0.85f, 0.45f, 0.45f * Clamp01((kWheelEnds - fx.t) / 0.4f)},
                   .rot = 40 * fx.t});
    }
    return fx.t < kWheelEnds;
}

}  // namespace Orvessa::Keepwright::Skills
