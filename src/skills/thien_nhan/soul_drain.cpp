// Claws of fire reach out of a seal on the ground, and souls fly from them to the hero.
#include <array>

#include "skills/thien_nhan/thien_nhan.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// The blow lands at this second, and the souls begin to fly from then on.
constexpr float kStrike = 0.6f;

struct SoulDrain {
    std::array<Vec3, 4> claws{};  ///< where each rises

    bool operator()(Seq& fx) {
        // Worked out anew at each step, whereas the claws keep the places that Begin chose from
        // the radius of the first step.
        const float radius = 0.85f * fx.aim.Metres(/*leastCells=*/1.4f);
        fx.aim.Follow();
        fx.BiasAt(fx.aim.g);
        // This has to run before Rise and FreeSoul, which read the places that Begin writes into
        // claws.
        if (fx.First()) {
            Begin(fx, radius);
        }
        // With these numbers the claws come up at 0.3, 0.4, 0.5 and 0.6 s, so the last one rises
        // as the blow lands. The count is taken from claws, which keeps the index inside the
        // array.
        for (const int claw : fx.Due({.from = 0.3f, .every = 0.1f, .count = Count(claws)})) {
            Rise(fx, claws.at(claw));
        }
        if (fx.Every(0.07f, {.from = kStrike, .to = 1.6f})) {
            FreeSoul(fx);
        }
        if (fx.Once(kStrike)) {
            fx.Kick(fx.aim.dir, 4, 0.15f);
            fx.Impact(HOA, MEDIUM, fx.aim.g, radius, "TN154");
        }
        return fx.t < 2.1f;
    }

private:
    void Begin(Seq& fx, float radius) {
        for (int i = 0; i < Count(claws); ++i) {
            // The first claw stands almost in the middle, at a tenth of the radius, and the other
            // three stand between 0.45 and 0.85 of it.
            const float out = i == 0 ? 0.1f : Roll(0.45f, 0.85f)();
            // Claws 1 to 3 point near 90, 180 and 270 degrees. A shift of at most 20 degrees
            // either way leaves at least 50 between neighbours, so they look scattered but do not
            // bunch up.
            claws.at(i) = fx.aim.g + Compass(90.0f * i + Roll(-20, 20)()) * (out * radius);
        }
        fx.Sound("tn_bell_wave", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
        fx.Ground(Q_SEAL, {.at = Gd(fx.aim.g, 0.04f),
                           .life = 2,
                           .size = Metres(0.4f * radius, radius),
                           .color = {1, 0.45f, 0.45f, 0.75f},
                           .fin = 0.12f,
                           .hold = 0.6f,
                           .spin = 50});
    }

    static void Rise(Seq& fx, Vec3 at) {
        fx.Bill(Q_CLAW, {.at = at + kUp * 0.55f,
                         .life = 1,
                         .size = Metres(0.12f, 0.42f),
                         .color = {1, 0.55f, 0.55f, 0.9f},
                         .fin = 0.15f,
                         .hold = 0.45f,
                         .v = kUp * 0.15f});
        fx.Bill(kSmokeFilm.Film(), {.at = at + kUp * 0.1f,
                                    .life = 0.9f,
                                    .size = {0.12f, 0.3f},
                                    .color = {0.2f, 0.1f, 0.1f, 0.5f}});
        fx.Sound("tn_lava_crack", {.volume = 0.5f});
    }

    void FreeSoul(Seq& fx) const {
        constexpr float kLife = 0.9f;
        const Vec3 at = claws.at(Random::Shared().Range(0, Count(claws))) + kUp * 0.6f;
        // The speed is the way to go divided by the lifetime, so a soul reaches a point 1.2 m
        // above the hero's position just as it expires. From 2.7 m away that is 2.7 / 0.9 = 3 m/s.
        // Change the life through kLife, or the two no longer agree.
        fx.Bill(Q_SOUL, {.at = at,
                         .life = kLife,
                         .size = Metres(0.1f, 0.22f),
                         .color = {1, 0.7f, 0.7f, 0.75f},
                         .fin = 0.15f,
                         .v = (fx.aim.from + kUp * 1.2f - at) / kLife});
    }
};

}  // namespace

EffectStep TnLeMa() {
    return SoulDrain{};
}

}  // namespace Orvessa::Keepwright::Skills
