// The blade of energy: its flight, and the cross that it cuts.
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A crescent of energy with two after-images, fast out of the hand and slowing.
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

    float Ease(float u) const override {
        // Eases from 1.25 of the mean speed down to 0.75. Half of the time covers 0.5625 of the
        // way, and the ends stay at exactly 0 and 1.
        const float left = 1 - u;
        return 1 - 0.75f * left - 0.25f * left * left;
    }

    void Draw(Vec3 pos, float dt, int ord) override {
        DrawCrescents(pos, ord);
        sparks_.Order(ord + 5);
        // Goes by time, so the number of sparks does not depend on the frame rate. At 55 a second
        // and a life of 0.2, about 11 of the 80 are alive at once.
        shed.Add(Flying() ? 55 * dt : 0);
        while (const auto spark = shed.Take()) {
            Dice roll(*spark, 31);
            // One roll sets both the place along the edge, up to 0.33 from the middle, and the
            // side to which the spark flies. Sparks therefore always spread outward and do not
            // cross the blade.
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
        // Only the crescents grow, from 0.75 to full size. The ground glow and the streak have
        // their full size from the start and just fade in.
        const float grown = 0.75f + 0.25f * Rising({.over = 0.12f});
        pool_.Set(GroundGlow(pos, Size(1.5f, 0.5f), A(pal.mid, 0.28f * shown)));
        streak_.Set({.at = pos - Ahead(0.6f),
                     .size = Size(1.5f, 0.36f),
                     .turn = angle,
                     .color = A(pal.mid, 0.35f * shown),
                     .order = ord});
        // The after-images are placed at fixed distances and not at remembered positions, so the
        // gaps of 0.24 and 0.46 stay the same while the blade slows down. The farther one is
        // smaller and about half as strong.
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
        // A smaller, brighter crescent set slightly ahead and drawn over the body, so that the
        // leading edge looks hottest.
        hot_.Set({.at = pos + Ahead(0.06f),
                  .size = Size(0.58f, 1) * grown,
                  .turn = angle,
                  .color = A(pal.hot, 0.9f * shown),
                  .order = ord + 4});
    }

    VfxLayer pool_, streak_, ghost2_, ghost1_, body_, hot_;
    VfxParticles sparks_;
};

/// Two slashes that cross at the hit, with sparks thrown along the cut.
class ZARN_VfxImpBlade : public ZARN_VfxImpact {
    // Long enough for everything below: the ring and the second slash are gone at 0.28, and the
    // longest spark lives 0.26.
    float Life() const override { return 0.34f; }

    void Build() override {
        ring_ = L({.texture = "ring", .boost = 1.1f});
        slashes_ = Layers<2>({.texture = "slash", .boost = 1.5f});
        flash_ = L({.texture = "spark4", .boost = 1.5f});
        sparks_ = PS({.texture = "streak",
                      .max = 40,
                      .boost = 1.6f,
                      .stretch = true,
                      .drag = 5,
                      .gravity = 0.12f,
                      .size = {.death = 0.3f}});
    }

    Vec3 Centre() const { return at + Up(0.45f); }

    void OnPlay() override {
        sparks_.Order(OrdFront() + 3);
        for (int i = 0; i < 16; ++i) {
            // The dice depend on the index alone, so each hit throws the same pattern, turned to
            // the direction of the blow.
            Dice roll(i, 81);
            // Ang() gives degrees while the spread is in radians, hence the conversion. The sparks
            // fan out by about 63 degrees to either side of the cut.
            const float heading = VfxU::Ang(dir) * kDegToRad + roll(-1.1f, 1.1f);
            sparks_.Emit({.at = Centre(),
                          .velocity = Around(heading, Vec2(roll(2.5f, 5))),
                          .size = 0.05f * S,
                          .life = roll(0.14f, 0.26f),
                          .color = i % 3 == 0 ? pal.hot : pal.core});
        }
    }

    void Tick(float /*dt*/) override {
        Slash(slashes_[0], t, 38);
        // The second cut follows 0.04 later and leans the other way, so the strokes cross at 76
        // degrees. Until then its age is negative and Slash() hides it.
        Slash(slashes_[1], t - 0.04f, -38);
        const float flash = Falling({.over = 0.12f});
        // Fast at first, then slow: at 0.14, half of the time, the spread is already 0.875. The
        // ring then measures 1.275 and its alpha has dropped to about 0.09.
        const float spread = OutCubic(t / 0.28f);
        flash_.Set({.at = Centre(),
                    .size = Size(0.8f * (0.6f + 0.4f * flash)),
                    .turn = 20,
                    .color = A(pal.core, flash),
                    .order = OrdFront() + 3});
        ring_.Set({.at = at + Up(0.05f),
                   .size = Flat(0.4f + spread),
                   .color = A(pal.mid, 0.7f * (1 - spread)),
                   .order = OrdGround()});
    }

    void Slash(VfxLayer& slash, float age, float slant) {
        slash.Set({.at = Centre(),
                   .size = Size(0.8f + 0.5f * E01(age / 0.05f), 0.1f),
                   .turn = VfxU::Ang(dir) + slant,
                   .color = A(pal.hot, age < 0 ? 0 : 1 - (age - 0.04f) / 0.2f),
                   .order = OrdFront() + 2});
    }

    VfxLayer ring_, flash_;
    std::array<VfxLayer, 2> slashes_;
    VfxParticles sparks_;
};

}  // namespace

// The class is local to this file, so other code can create the blade only through this function.
Handle<ZARN_VfxModule> VfxKinds::ProjBlade(Node& node) {
    return node.Add<ZARN_VfxProjBlade>();
}

Handle<ZARN_VfxModule> VfxKinds::ImpBlade(Node& node) {
    return node.Add<ZARN_VfxImpBlade>();
}

}  // namespace Orvessa::Keepwright
