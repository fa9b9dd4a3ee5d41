// A crescent of energy with two after-images, fast out of the hand and slowing.
#include "effects/modules/kinds.hpp"
#include "effects/playback/projectile.hpp"

namespace Orvessa::Keepwright {
namespace {

// Draws a missile as stacked crescents over a streak and a glow on the ground, and sheds sparks
// while it flies. Draw gets the position, poses the layers through DrawCrescents and then emits
// the sparks that are due. Ease shapes the progress of the flight. The after-images are not past
// positions but extra layers at fixed distances behind the body.
class ZARN_VfxProjBlade : public ZARN_VfxProjectile {
    void Build() override {
        pool_ = L({.texture = "dot"});
        streak_ = L({.texture = "streak", .boost = 1.1f});
        ghost2_ = L({.texture = "crescent"});
        ghost1_ = L({.texture = "crescent", .boost = 1.1f});
        body_ = L({.texture = "crescent", .boost = 1.25f});
        hot_ = L({.texture = "crescent", .boost = 1.6f});
        sparks_ = PS({.texture = "streak",
                      .max = 80,
                      .boost = 1.6f,
                      .stretch = true,
                      .drag = 4,
                      .size = {.death = 0.3f}});
    }

    // Maps 0 to 0 and 1 to 1, with a slope that falls evenly from 1.25 to 0.75. Halfway through
    // the time the blade has covered 0.5625 of its path.
    float Ease(float u) const override {
        const float left = 1 - u;
        return 1 - 0.75f * left - 0.25f * left * left;
    }

    void Draw(Vec3 pos, float dt, int ord) override {
        DrawCrescents(pos, ord);
        sparks_.Order(ord + 5);
        // At 55 a second and 0.2 s of life about eleven sparks are alive at once. After the flight
        // none are added.
        shed.Add(Flying() ? 55 * dt : 0);
        while (const auto spark = shed.Take()) {
            Dice roll(*spark, 31);
            // Used for both the place and the sideways speed, so a spark leaves the blade on the
            // side where it was born.
            const float side = roll(-0.55f, 0.55f);
            sparks_.Emit({.at = pos + Ahead(0, 0.6f * side),
                          .velocity = Ahead(-1.4f, 0.5f * Sign(side)),
                          .size = 0.06f * S,
                          .life = 0.2f,
                          .color = roll.Chance(0.5f) ? pal.hot : pal.core});
        }
    }

    void DrawCrescents(Vec3 pos, int ord) {
        const float shown = Presence(0.04f);
        // The crescents start at three quarters of their size and are full-grown after 0.12 s; the
        // glow and the streak do not grow.
        const float grown = 0.75f + 0.25f * Rising({.over = 0.12f});
        pool_.Set(GroundGlow(pos, Size(1.5f, 0.5f), A(pal.mid, 0.28f * shown)));
        streak_.Set({.at = pos - Ahead(0.6f),
                     .size = Size(1.5f, 0.36f),
                     .turn = angle,
                     .color = A(pal.mid, 0.35f * shown),
                     .order = ord});
        // The after-image farther back is the smaller and fainter one, and lies below the nearer
        // one.
        ghost2_.Set({.at = pos - Ahead(0.46f),
                     .size = Size(0.8f, 1.2f) * grown,
                     .turn = angle,
                     .color = A(pal.mid, 0.22f * shown),
                     .order = ord + 1});
        ghost1_.Set({.at = pos - Ahead(0.24f),
                     .size = Size(0.85f, 1.28f) * grown,
                     .turn = angle,
                     .color = A(pal.core, 0.4f * shown),
                     .order = ord + 2});
        body_.Set({.at = pos,
                   .size = Size(0.9f, 1.35f) * grown,
                   .turn = angle,
                   .color = A(pal.core, 0.95f * shown),
                   .order = ord + 3});
        // A smaller, brighter crescent slightly ahead of the body, which makes the front edge look
        // hottest.
        hot_.Set({.at = pos + Ahead(0.06f),
                  .size = Size(0.58f, 1) * grown,
                  .turn = angle,
                  .color = A(pal.hot, 0.9f * shown),
                  .order = ord + 4});
    }

    VfxLayer pool_, streak_, ghost2_, ghost1_, body_, hot_;
    VfxParticles sparks_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ProjBlade(Node& node) {
    return node.Add<ZARN_VfxProjBlade>();
}

}  // namespace Orvessa::Keepwright
