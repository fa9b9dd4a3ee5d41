// The diamond body: how it awakes, and the shell that it keeps.
#include "effects/hooks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The diamond body awakes: a rune circle, a pillar of light, dust and flying chips.
class ZARN_VfxActKimCang : public ZARN_VfxImpact {
    // Outlasts the rune and the dust, which are both gone at 0.7 s.
    float Life() const override { return 0.75f; }

    void Build() override {
        rune_ = L({.texture = "rune", .boost = 1.1f});
        ring_ = L({.texture = "shock", .boost = 1.2f});
        pillar_ = L({.texture = "pillar", .boost = 1.3f});
        dust_ = PS(kSmokeBook, {.blend = VfxBlend::Alpha,
                                .max = 14,
                                .drag = 2.8f,
                                .gravity = -0.01f,
                                .fade = {.alpha = 0.6f, .peakAt = 0.1f},
                                .size = {.birth = 0.6f, .death = 1.4f}});
        chips_ = PS({.texture = "dot",
                     .blend = VfxBlend::Alpha,
                     .max = 30,
                     .drag = 1,
                     .gravity = 0.45f,
                     .size = {.death = 0.6f}});
    }

    // Dust and chips are thrown once, here; Tick only redraws the three layers. The dust is
    // ordered just behind the pillar and the chips just in front of it.
    void OnPlay() override {
        dust_.Order(OrdFront() - 1);
        // Eight puffs leave a flattened circle, wider than it is high, so that it seems to lie on
        // the ground. Each is turned by its own angle, so the shared picture doesn't repeat in the
        // same position.
        for (const float around : Circle<8>()) {
            dust_.Emit({.at = at + Around(around, {0.2f, 0.08f}),
                        .velocity = Around(around, {1.1f, 0.4f}) + Up(0.1f),
                        .size = 0.38f * S,
                        .life = 0.7f,
                        .color = A(pal.dark, 0.5f),
                        .turn = around * kRadToDeg});
        }
        chips_.Order(OrdFront() + 1);
        for (int i = 0; i < 14; ++i) {
            // Seeded with the chip's index, so that each chip gets rolls of its own.
            Dice roll(i, 191);
            chips_.Emit({.at = at + Up(0.05f),
                         .velocity = Offset(1.1f * std::cos(roll.Radians()), roll(1.2f, 2.2f)),
                         .size = 0.045f * S,
                         .life = 0.5f,
                         .color = pal.edge});
        }
    }

    void Tick(float /*dt*/) override {
        // Drives both size and fade, so the ring vanishes just as it reaches full width. Halfway,
        // at 0.175 s, it is 0.875: the size is already 2.06 of the final 2.3, and the alpha is
        // down to 0.1.
        const float shock = OutCubic(t / 0.35f);
        ring_.Set({.at = at + Up(0.03f),
                   .size = Flat(0.4f + 1.9f * shock),
                   .color = A(pal.mid, 0.8f * (1 - shock)),
                   .order = OrdGround() + 1});
        // Opens from 1.05 to 1.5 in 0.2 s, then keeps that size while it turns and fades.
        rune_.SetGround({.at = at + Up(0.02f),
                         .size = Flat(1.5f * (0.7f + 0.3f * OutCubic(t / 0.2f))),
                         .turn = -30 * t,
                         .color = A(pal.core, 0.55f * Falling({.after = 0.3f, .over = 0.4f})),
                         .order = OrdGround() + 2});
        pillar_.Set({.at = at + Up(0.75f),
                     .size = Size(0.9f, 1.8f),
                     .color = A(pal.core, 0.45f * Pulse(t, 0, 0.06f, 0.38f)),
                     .order = OrdFront()});
    }

    VfxLayer rune_, ring_, pillar_;
    VfxParticles dust_, chips_;
};

/// The diamond body: a shell around the figure, on a turning mandala.
class ZARN_VfxStKimCang : public ZARN_VfxStatus {
    void Build() override {
        ring_ = L({.texture = "shock"});
        mandala_ = L({.texture = "rune", .boost = 1.2f});
        shell_ = L({.texture = "shell"});
    }

    void OnStart() override {
        // The capture needs the host's position, so it is skipped when there is no host.
        if (host) {
            EffectHooks::captureShots(
                {.name = "OLD_SHIELD", .at = host->Feet(), .count = 48, .every = 3, .maxPer = 2});
        }
    }

    void Draw(float dt, float k) override {
        // Falls by 2 a second, so a boost of 1 is spent in half a second. The floor at 0 keeps the
        // layers from sinking below their resting alpha.
        boost = std::max(0.0f, boost - 2 * dt);
        // Between 0 and 1, once in about 2.6 s. It is added to each alpha but the ring's, so the
        // ring alone stays steady at rest.
        const float breath = 0.5f + 0.5f * std::sin(2.4f * t);
        const Vec3 centre = host->Feet() + Up(0.02f);
        // `k` multiplies the whole alpha here and in the layers below, so they all fade together.
        // At full `k` the mandala rests between 0.4 and 0.5, and a boost of 1 adds 0.4.
        mandala_.SetGround({.at = centre,
                            .size = Size(1.45f, 0.72f),
                            .turn = -12 * t,
                            .color = A(pal.mid, (0.4f + 0.1f * breath + 0.4f * boost) * k),
                            .order = host->Order(-4)});
        // One step behind the mandala. Both have negative offsets from the host's order and the
        // shell a positive one, which puts the figure between them.
        ring_.Set({.at = centre,
                   .size = Flat(1),
                   .color = A(pal.edge, (0.22f + 0.3f * boost) * k),
                   .order = host->Order(-5)});
        // At 0.11 to 0.15 the shell is faint enough for the figure to show through. It gains the
        // most from a boost, up to 0.65.
        shell_.Set({.at = host->Body() + Up(0.04f),
                    .size = Size(0.95f, 1.25f),
                    .color = A(pal.core, (0.11f + 0.04f * breath + 0.5f * boost) * k),
                    .order = host->Order(3)});
        Glow(A(pal.mid, (0.2f + 0.07f * breath + 0.3f * boost) * k));
    }

    VfxLayer ring_, mandala_, shell_;
};

}  // namespace

// The class is local to this file, so other code gets it only as a ZARN_VfxModule.
Handle<ZARN_VfxModule> VfxKinds::ActKimCang(Node& node) {
    return node.Add<ZARN_VfxActKimCang>();
}

Handle<ZARN_VfxModule> VfxKinds::StKimCang(Node& node) {
    return node.Add<ZARN_VfxStKimCang>();
}

}  // namespace Orvessa::Keepwright
