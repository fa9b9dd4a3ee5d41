/*
 * Lays a seal under the target, lets sparks gather in it and then brings down three strikes, 0.16
 * s apart. The three points are drawn on the first call and kept for the strikes, while the aim is
 * refreshed on each call. Only the first strike calls for an impact; the other two are smaller,
 * with a weaker kick and a quieter sound.
 */
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/con_lon/cells.hpp"
#include "skills/con_lon/effects.hpp"
#include "skills/con_lon/lightning.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the first strike comes.
constexpr NumberOption FirstStrike{"-zarncl190t0", 0.45f};

constexpr float kLeastCells = 1.2f;
constexpr Color VIOLET{0.75f, 0.6f, 1};

// The seal outlasts the strikes: with the first at 0.45 it lives 1.45 s, and the third strike
// comes at 0.77.
void Summon(Seq& fx, float radius, float strikeAt) {
    fx.Sound("cl_charge", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
    fx.Ground(LK_BAGUA, {.at = Gd(fx.aim.g, 0.04f),
                         .life = strikeAt + 1,
                         .size = Metres(0.4f * radius, 0.95f * radius),
                         .color = VIOLET.WithAlpha(0.55f),
                         .fin = 0.2f,
                         .hold = 0.6f,
                         .spin = 90});
}

void Charge(Seq& fx, float radius) {
    fx.Stretch(LK_ARC, {.at = fx.aim.g + InBall() * (0.5f * radius) + kUp * 0.1f,
                        .life = 0.12f,
                        .size = {0.04f, 0.06f},
                        .color = {0.8f, 0.85f, 1, 0.7f},
                        .d = Compass(kAnyAngle()),
                        .len = 0.5f});
}

void Strike(Seq& fx, Vec3 at, bool isFirst) {
    LkStrike(fx, Gd(at, 0), isFirst ? 1.5f : 1.15f, StrikeKind::Cracks);
    fx.Kick(fx.aim.dir, isFirst ? 8 : 5, 0.16f);
    fx.Sound(isFirst ? "cl_ninth_thunder" : "cl_thunder", {.volume = isFirst ? 1 : 0.7f});
}

}  // namespace

bool ClkThienTe::operator()(Seq& fx) {
    const float strikeAt = FirstStrike();
    const float radius = 0.8f * fx.aim.Metres(kLeastCells);
    fx.aim.Follow();
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        pts_[0] = fx.aim.g;
        pts_[1] = fx.aim.g + Compass(kAnyAngle()) * (0.6f * radius);
        pts_[2] = fx.aim.g + Compass(kAnyAngle()) * (0.6f * radius);
        Summon(fx, radius, strikeAt);
    }
    if (fx.Every(0.06f, {.to = strikeAt})) {
        Charge(fx, radius);
    }
    // `n` indexes `pts_`, so `count` must not exceed its size. The impact goes to the present aim
    // and not to `pts_[0]`; the two can differ if the aim has moved since the first call.
    for (const int n : fx.Due({.from = strikeAt, .every = 0.16f, .count = 3})) {
        Strike(fx, pts_[n], n == 0);
        if (n == 0) {
            Log::Info("[BENCH] CL190 SET t={}", Format::Number(fx.t, "0.00"));
            fx.Impact(LOI, HEAVY, fx.aim.g, radius, "CL190");
        }
    }
    return fx.t < strikeAt + 1.3f;
}

}  // namespace Orvessa::Keepwright::Skills
