/*
 * Sets off the whole finish of the six swords in one call: a flash, turning seals, flying shards
 * and a pillar for each sword, then the impact, the kicks, the hit stop and the sounds. Nothing is
 * remembered between calls, so the caller has to make sure that it runs once per landing, or the
 * layers and the impact would be doubled. The colours come from the swords' own table, which ties
 * the loops here to the number of swords.
 */
#include "skills/doan_thi/meridian_burst.hpp"

#include "effects/weight/hit_stop.hpp"
#include "skills/doan_thi/cells.hpp"
#include "skills/doan_thi/meridian_sword.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

void Shards(Seq& fx) {
    for (int i = 0; i < 12; ++i) {
        const Vec3 outward = Compass(30.0f * i);
        // Twelve shards share six colours, so each colour flies out twice, on opposite sides:
        // shards 1 and 7 take the same one, at 30 and 210 degrees.
        const Color color = MeridianSword::LM_COL[i % MeridianSword::kCount];
        fx.Bill(K_SHARD, {.at = fx.aim.g + outward * 0.3f + kUp * 0.35f,
                          .life = 1.3f,
                          .size = {0.12f, 0.32f},
                          .color = Lerp(color, kWhite, 0.35f).WithAlpha(0.95f),
                          .fin = 0.03f,
                          .hold = 0.5f,
                          .rot = ScreenAng(outward) + 90,
                          .spin = 60,
                          .v = outward * 1.4f + kUp * 1.6f,
                          .grav = true});
    }
}

void Pillars(Seq& fx) {
    for (int i = 0; i < MeridianSword::kCount; ++i) {
        // The step of 60 degrees closes the circle for six swords; another kCount needs another
        // step.
        const Vec3 outward = Compass(60.0f * i);
        const Color color = MeridianSword::LM_COL[i];
        fx.Bill(K_PILLAR, {.at = fx.aim.g + outward * 0.7f + kUp * 0.7f,
                           .life = 0.9f,
                           .size = {0.18f, 0.32f},
                           .color = color.WithAlpha(0.85f),
                           .fin = 0.03f});
        fx.Bill(K_MOTES, {.at = fx.aim.g + outward * 0.3f + kUp * 0.4f,
                          .life = 1,
                          .size = {0.1f, 0.2f},
                          .color = color.WithAlpha(0.8f),
                          .fin = 0.05f,
                          .v = outward * 2.2f + kUp * 1.2f});
    }
}

void SealGround(Seq& fx) {
    fx.Ground(K_SEAL, {.at = fx.aim.g,
                       .life = 2.4f,
                       .size = {0.25f, 1.35f},
                       .color = {0.85f, 1, 0.95f, 0.95f},
                       .fin = 0.03f,
                       .hold = 0.55f,
                       .spin = 12});
    // Turned by 30 degrees and spinning against the larger seal, at -18 to its 12, so the two
    // patterns keep sliding over each other.
    fx.Ground(K_SEAL, {.at = Gd(fx.aim.g, 0.052f),
                       .life = 2.4f,
                       .size = {0.15f, 0.8f},
                       .color = {1, 0.85f, 0.95f, 0.6f},
                       .fin = 0.05f,
                       .hold = 0.55f,
                       .rot = 30,
                       .spin = -18});
    fx.Ground(K_CRESC, {.at = Gd(fx.aim.g, 0.06f),
                        .life = 0.7f,
                        .size = {0.2f, 1.2f},
                        .color = {0.8f, 1, 0.95f, 0.6f},
                        .fin = 0.02f,
                        .spin = 300});
}

}  // namespace

void MeridianBurst(Seq& fx) {
    fx.Bill(K_BURST, {.at = Gd(fx.aim.g, 0.7f),
                      .life = 0.4f,
                      .size = {0.4f, 1},
                      .color = {0.6f, 1, 0.85f, 0.45f},
                      .fin = 0.02f});
    SealGround(fx);
    Shards(fx);
    Pillars(fx);
    fx.Impact(THUY, SIGNATURE, fx.aim.g, 1.4f, "DT232");
    fx.Kick(-kUp, 8, 0.28f);
    fx.Kick(-kUp, 10, 0.35f);
    ZARN_HitStop::Do(0.09f);
    fx.Sound("dt_lm_boom");
    fx.Sound("dt_nd_hit");
}

}  // namespace Orvessa::Keepwright::Skills
