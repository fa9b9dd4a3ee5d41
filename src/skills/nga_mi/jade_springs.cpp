// Two short blessings that follow the hero.
#include "skills/nga_mi/cells.hpp"
#include "skills/nga_mi/effects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Sounds from `fx.aim.from`, so both callers move the aim to the hero first.
void PlaySpring(Seq& fx, float volume) {
    fx.Sound("nm_jade_spring",
             {.priority = ZarnPrio::PlayerAction, .volume = volume, .at = fx.aim.from});
}

}  // namespace

bool NmChienKhi(Seq& fx) {
    // There is nobody to follow without the node, so the blessing ends at once, even if the node
    // goes missing midway.
    if (!fx.aim.heroNode) {
        return false;
    }
    // Has to come before `foot` is read: `foot` is a copy, and would otherwise miss this tick's
    // move.
    fx.aim.StayWithHero();
    const Vec3 foot = fx.aim.from;
    if (fx.First()) {
        PlaySpring(fx, 0.6f);
        fx.Ground(NK_LOTUS, {.at = foot,
                             .life = 1.4f,
                             .size = {0.4f, 0.75f},
                             .color = kWhite.WithAlpha(0.9f),
                             .alpha = true,
                             .fin = 0.15f,
                             .hold = 0.5f});
        fx.Ground(NK_HEAL, {.at = Gd(foot, 0.04f),
                            .life = 0.9f,
                            .size = {0.3f, 1.1f},
                            .color = {1, 0.9f, 0.6f, 0.5f},
                            .alpha = true,
                            .fin = 0.1f});
    }
    // New sparks stop at 1 s, ahead of the end at 1.4 s. Each starts at a random spot around the
    // hero's feet and legs, and climbs about 1.4 * 0.7 = 0.98 m in its life.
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
    if (!fx.aim.heroNode) {
        return false;
    }
    // Comes first, so that the bias, the sound and both sprites use the hero's present place.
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
    // Slightly longer than the water's life of 1.1 s, so the aim keeps following the hero until
    // both sprites are over.
    return fx.t < 1.2f;
}

}  // namespace Orvessa::Keepwright::Skills
