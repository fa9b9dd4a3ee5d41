/*
 * Wraps the hero in a turning seal, arcs and drifting stars for a set time. A flash and a strike
 * open it on the first call; after that each call finds the hero's feet again and redraws the seal
 * there, and at intervals an arc and a star are added. One fade value, worked out from the time
 * left, dims them together at the end.
 */
#include "launch/option.hpp"
#include "skills/con_lon/cells.hpp"
#include "skills/con_lon/effects.hpp"
#include "skills/con_lon/lightning.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How long it lasts.
constexpr NumberOption Seconds{"-zarncl191sec", 6};

constexpr Color VIOLET{0.75f, 0.6f, 1};

void Ignite(Seq& fx, Vec3 foot) {
    fx.Sound("cl_charge", {.priority = ZarnPrio::PlayerAction});
    fx.Bill(LK_STAR, {.at = foot + kUp * 0.9f,
                      .life = 0.3f,
                      .size = {0.2f, 0.5f},
                      .color = {0.9f, 0.9f, 1},
                      .fin = 0.03f});
    LkStrike(fx, foot, 0.8f, StrikeKind::Light);
}

// The arc stands 0.5 out from the hero and the star 0.65, on the same random bearing; `around`
// points along the circle at that spot.
void Crackle(Seq& fx, Vec3 foot, float fade) {
    const Vec3 outward = Compass(kAnyAngle()) * 0.5f;
    const Vec3 around = Cross(kUp, outward);
    fx.Stretch(LK_ARC, {.at = foot + outward + kUp * Roll(0.2f, 1.5f)(),
                        .life = 0.12f,
                        .size = {0.04f, 0.05f},
                        .color = {0.8f, 0.85f, 1, 0.8f * fade},
                        .d = Normalized(kUp + around),
                        .len = 0.35f});
    fx.Bill(CL_STAR, {.at = foot + outward * 1.3f + kUp * Roll(0.3f, 1.6f)(),
                      .life = 0.9f,
                      .size = {0.03f, 0.05f},
                      .color = {0.95f, 0.97f, 1, 0.8f * fade},
                      .fin = 0.2f,
                      .v = around * 0.6f - kUp * 0.2f});
}

}  // namespace

bool ClkDaoCot(Seq& fx) {
    constexpr float kFade = 0.4f;
    const float end = Seconds();
    const float fade = Clamp01((end - fx.t) / kFade);
    // This comes before `foot` is read, since the position is taken from the aim. A failure ends
    // the effect at once, without the fade.
    if (!fx.FollowHero()) {
        return false;
    }
    const Vec3 foot = fx.aim.from;
    if (fx.First()) {
        Ignite(fx, foot);
    }
    fx.Ground(LK_BAGUA, {.at = Gd(foot, 0.045f),
                         .life = kThisFrame,
                         .size = Metres(0.88f),
                         .color = VIOLET.WithAlpha(0.5f * fade),
                         .rot = 60 * fx.t});
    // The fade drops to 0.05 about 0.02 s before the end; from then on no crackle starts, as it
    // would hardly show.
    if (fade > 0.05f && fx.Every(0.09f)) {
        Crackle(fx, foot, fade);
    }
    return fx.t < end;
}

}  // namespace Orvessa::Keepwright::Skills
