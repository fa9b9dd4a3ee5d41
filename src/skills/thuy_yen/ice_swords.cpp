// Three swords of ice fly at the target, and leave frost below them.
#include "core/easing.hpp"
#include "skills/thuy_yen/effects.hpp"
#include "skills/thuy_yen/kit.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr float kStrike = 0.42f;

/// The share of their way that the swords have flown.
float Flown(float time) {
    // Fast at first and slower towards the target: halfway through the time, at 0.21, three
    // quarters of the way are done. The last frame may pass a time beyond kStrike, so the easing
    // has to stay at 1 there.
    return Easing::OutQuad(time / kStrike);
}

void Fly(Seq& fx, float length) {
    const float along = Flown(fx.t) * length;
    const float rot = ScreenAng(fx.aim.dir);
    // The middle sword leads. The other two fly 0.25 behind it and 0.32 to either side, a little
    // higher, smaller and fainter.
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
        // Testing for the leader first means that the timer is asked once a frame, not once for
        // each sword.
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
    // Shares Flown with the swords, so the frost keeps up with them. If a frame takes the share
    // from 0.3 to 0.55, the counts go from 2 to 4, and seals 2 and 3 appear.
    for (const int seal : Passed(fx, kSeals, Flown)) {
        // The length comes first, so this is a division of floats; seal / kSeals alone would be 0
        // for every seal. With a length of 6 the seals lie at 0.2, 1.2 and so on up to 5.2.
        const float along = length * seal / kSeals + 0.2f;
        fx.Ground(YK_SEAL, {.at = fx.aim.from + fx.aim.dir * along,
                            .life = 1.6f,
                            .size = {0.12f, 0.22f},
                            .color = {0.8f, 0.93f, 1, 0.6f},
                            .alpha = true,
                            .fin = 0.06f,
                            .hold = 0.55f,
                            .rot = kAnyAngle});
    }
}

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
    // Looks at the time of the frame before, so the frame that steps over kStrike still draws the
    // swords and the last seals, and then Strike follows in that same frame.
    if (fx.t0 < kStrike) {
        Fly(fx, length);
        LeaveFrost(fx, length);
    }
    if (fx.Once(kStrike)) {
        Strike(fx, fx.aim.from + fx.aim.dir * length);
    }
    return fx.t < 1.6f;
}

}  // namespace Orvessa::Keepwright::Skills
