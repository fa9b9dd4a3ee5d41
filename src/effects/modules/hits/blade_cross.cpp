// Two slashes that cross at the hit, with sparks thrown along the cut.
#include "effects/modules/kinds.hpp"
#include "effects/playback/impact.hpp"

namespace Orvessa::Keepwright {
namespace {

// OnPlay throws the sparks once, and Tick then redraws the two slashes, the flash and the ground
// ring from the age alone, so nothing needs resetting between plays.
class ZARN_VfxImpBlade : public ZARN_VfxImpact {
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
            Dice roll(i, 81);
            // Sparks follow the direction of the hit, up to 1.1 radians (63 degrees) to either
            // side. Ang is in degrees and must be converted before the radians are added.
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
        // The second cut starts 0.04 s later and leans the other way, so the two cross at 76
        // degrees.
        Slash(slashes_[1], t - 0.04f, -38);
        const float flash = Falling({.over = 0.12f});
        const float spread = OutCubic(t / 0.28f);
        flash_.Set({.at = Centre(),
                    .size = Size(0.8f * (0.6f + 0.4f * flash)),
                    .turn = 20,
                    .color = A(pal.core, flash),
                    .order = OrdFront() + 3});
        // Widens from 0.4 to 1.4 and fades out by 0.28 s, as the second slash ends.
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

Handle<ZARN_VfxModule> VfxKinds::ImpBlade(Node& node) {
    return node.Add<ZARN_VfxImpBlade>();
}

}  // namespace Orvessa::Keepwright
