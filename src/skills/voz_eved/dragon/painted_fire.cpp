/*
 * Draws fire from one picture: a single spinning quad for a blow, with a size that follows its
 * strength, or a short stack of rising ones for a pillar.
 */
#include "skills/voz_eved/dragon/painted_fire.hpp"

#include "skills/voz_eved/dragon/cells.hpp"

namespace Orvessa::Keepwright::Skills {

void PaintedFireball(const Seq& fx, Vec3 at, float q) {
    fx.Bill(C_FIRE, {.at = at,
                     .life = 0.45f,
                     .size = {0.24f * q, 0.5f * q},
                     .color = {1, 0.62f, 0.32f, 0.85f},
                     .fin = 0.06f,
                     .rot = kAnyAngle,
                     .spin = 40});
}

void PaintedPillar(const Seq& fx, Vec3 foot) {
    // The quads start 0.4, 1.3, 2.2 and 3.1 m above the foot, and the higher ones are redder and
    // fade in more slowly.
    for (int i = 0; i < 4; ++i) {
        fx.Bill(C_FIRE, {.at = foot + kUp * (0.4f + 0.9f * i),
                         .life = 0.5f + 0.1f * i,
                         .size = {0.18f, 0.32f + 0.05f * i},
                         .color = {1, 0.5f - 0.05f * i, 0.22f, 0.6f},
                         .fin = 0.08f + 0.05f * i,
                         .rot = kAnyAngle,
                         .spin = 60,
                         .v = kUp * 2.2f});
    }
}

}  // namespace Orvessa::Keepwright::Skills
