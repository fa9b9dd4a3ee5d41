// A sword stuck in the target, which throws sparks back and dissolves into motes.
#include "effects/modules/kinds.hpp"
#include "effects/playback/impact.hpp"

namespace Orvessa::Keepwright {
namespace {

// Sets up four sprite layers and two particle systems in Build, throws the sparks back in OnPlay,
// and in Tick poses the layers from the time t. Blade, pierce line, flash and both kinds of
// particle are placed through Along, so they share one line raised above the hit point, while the
// crack lies close to the ground. The opacity of the blade also drives the motes, which are
// emitted only while it is partly faded.
class ZARN_VfxImpSword : public ZARN_VfxImpact {
    static constexpr float kLength = 1.15f;
    // The blade starts to fade at 0.14 s and is gone at 0.26 s, well inside the 0.42 s of Life().
    static constexpr Ramp kDissolving{.after = 0.14f, .over = 0.12f};
    static constexpr Color kBrightSteel{0.94f, 0.96f, 1, 1};

    float Life() const override { return 0.42f; }

    void Build() override {
        crack_ = L({.texture = "ring"});
        body_ = L({.texture = "sword", .blend = VfxBlend::Alpha});
        pierce_ = L({.texture = "slash", .boost = 1.6f});
        flash_ = L({.texture = "spark4", .boost = 1.5f});
        sparks_ = PS({.texture = "streak",
                      .max = 30,
                      .boost = 1.6f,
                      .stretch = true,
                      .drag = 5,
                      .gravity = 0.15f,
                      .size = {.death = 0.3f}});
        dust_ = PS({.texture = "dot",
                    .max = 40,
                    .boost = 1.3f,
                    .drag = 2,
                    .gravity = -0.03f,
                    .fade = {.alpha = 0.9f},
                    .size = {.death = 0.2f}});
    }

    /// On the line of the thrust, that many size units past the wound.
    Vec3 Along(float units) const { return at + Up(0.42f) + dir * (units * S); }

    void OnPlay() override {
        sparks_.Order(OrdFront() + 3);
        dust_.Order(OrdFront() + 1);
        for (int i = 0; i < 12; ++i) {
            Dice roll(i, 91);
            // Ang gives degrees and Around takes radians, hence the factor. The sparks leave
            // against the thrust, up to 1.2 radians (about 69 degrees) to either side.
            const float heading = VfxU::Ang(-dir) * kDegToRad + roll(-1.2f, 1.2f);
            sparks_.Emit({.at = Along(0),
                          .velocity = Around(heading, Vec2(roll(2, 4))),
                          .size = 0.045f * S,
                          .life = roll(0.12f, 0.22f),
                          .color = pal.hot});
        }
    }

    void Tick(float /*dt*/) override {
        // The middle of the blade lies behind the wound. With a length of 1.15 it reaches from
        // -0.935 to 0.215, so only the tip is past the wound.
        constexpr float kMiddle = -0.36f;
        const float turn = VfxU::Ang(dir);
        const float solid = Falling(kDissolving);
        const float spread = OutCubic(t / 0.3f);
        body_.Set({.at = Along(kMiddle),
                   .size = Size(kLength, kLength / 4),
                   .turn = turn,
                   .color = A(kBrightSteel, solid),
                   .order = OrdFront()});
        pierce_.Set({.at = Along(0.1f),
                     .size = Size(1.3f, 0.07f),
                     .turn = turn,
                     .color = A(pal.hot, Falling({.over = 0.14f})),
                     .order = OrdFront() + 2});
        flash_.Set({.at = Along(0),
                    .size = Size(0.6f),
                    .color = A(pal.hot, Falling({.over = 0.1f})),
                    .order = OrdFront() + 3});
        crack_.Set({.at = at + Up(0.04f),
                    .size = Flat(0.3f + 0.7f * spread),
                    .color = A(pal.core, 0.6f * (1 - spread)),
                    .order = OrdGround()});
        // The strict bounds leave out the blade while it is whole and after it has gone. Each tick
        // adds one mote at most, and the count stops short of the system's 40.
        if (solid > 0 && solid < 1 && dust_.Count() < 30) {
            // 500 * t moves on with each frame (75 at 0.15 s, 83 at 0.167 s), so each mote gets
            // its own place along the blade.
            dust_.Emit({.at = Along(kMiddle + kLength * (Rnd(ToInt(500 * t), 95) - 0.5f)),
                        .velocity = Up(0.3f),
                        .size = 0.04f * S,
                        .life = 0.35f,
                        .color = A(pal.core, 0.9f)});
        }
    }

    VfxLayer crack_, body_, pierce_, flash_;
    VfxParticles sparks_, dust_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ImpSword(Node& node) {
    return node.Add<ZARN_VfxImpSword>();
}

}  // namespace Orvessa::Keepwright
