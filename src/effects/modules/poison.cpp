// Poison: the cloud where it strikes, and the status that it leaves.
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A cloud of poison that bursts in a ring, and leaves a bubbling stain.
class ZARN_VfxImpPoison : public ZARN_VfxImpact {
    // The stain sets this length: it starts to fade at 0.9 and takes 0.7 seconds.
    float Life() const override { return 1.6f; }

    void Build() override {
        stain_ = L({.texture = "smoke", .blend = VfxBlend::Alpha});
        stainHi_ = L({.texture = "ring"});
        flash_ = L({.texture = "core", .boost = 1.3f});
        cloud_ = PS(kSmokeBook, {.blend = VfxBlend::Alpha,
                                 .max = 24,
                                 .drag = 2.2f,
                                 .gravity = -0.02f,
                                 .fade = {.alpha = 0.85f, .peakAt = 0.08f},
                                 .size = {.birth = 0.5f, .death = 1.4f}});
        sand_ = PS({.texture = "dot",
                    .max = 60,
                    .boost = 1.4f,
                    .drag = 1.2f,
                    .gravity = 0.35f,
                    .size = {.death = 0.5f}});
        bubbles_ = PS({.texture = "ring",
                       .max = 20,
                       .boost = 1.2f,
                       .drag = 0.5f,
                       .gravity = -0.02f,
                       .fade = {.alpha = 0.9f, .peakAt = 0.2f},
                       .size = {.birth = 0.4f, .death = 1.2f}});
    }

    Vec3 Centre() const { return at + Up(0.35f); }

    // The whole cloud and all the sand are thrown here at once, while the bubbles come later from
    // Tick. The orders leave a gap on each level: the flash goes between cloud and sand, and the
    // brighter stain between the dark one and the bubbles.
    void OnPlay() override {
        cloud_.Order(OrdFront());
        sand_.Order(OrdFront() + 2);
        bubbles_.Order(OrdGround() + 2);
        // The loop runs over angles, so the puffs need a count of their own to give each its own
        // dice.
        int puff = 0;
        for (const float around : Circle<12>()) {
            Dice roll(puff++, 111);
            // Twelve puffs stand about half a radian apart, and the throw can shift one by more
            // than that, so the ring comes out ragged.
            const float heading = around + roll();
            // The start and the velocity share one heading, so each puff flies straight out from
            // the centre. Both ellipses are flatter than they are wide, which makes the ring seem
            // to lie on the ground.
            cloud_.Emit({.at = Centre() + Around(heading, {0.12f, 0.054f}),
                         .velocity = Around(heading, {1.1f, 0.4f}) + Up(0.25f),
                         .size = roll(0.6f, 0.8f) * S,
                         .life = 0.95f,
                         .color = A(Lerp(pal.edge, pal.mid, roll(0, 0.8f)) * 1.25f, 0.9f),
                         .turn = heading * kRadToDeg});
        }
        for (int i = 0; i < 30; ++i) {
            Dice roll(i, 115);
            const float heading = roll.Radians();
            // The throw scales the whole fountain velocity, so the grains differ in speed but keep
            // the shape of the spray. About six in ten take the core colour, the others the hot
            // one.
            sand_.Emit({.at = Centre(),
                        .velocity = Fountain(heading, {1, 0.7f}) * roll(0.9f, 2.4f) + Up(0.6f),
                        .size = roll(0.04f, 0.07f) * S,
                        .life = roll(0.5f, 0.8f),
                        .color = roll.Chance(0.6f) ? pal.core : pal.hot});
        }
    }

    void Tick(float /*dt*/) override {
        // Both stain layers share this value: it is full from 0.15 to 0.9 and reaches zero as the
        // module ends.
        const float soaked = Rising({.over = 0.15f}) * Falling({.after = 0.9f, .over = 0.7f});
        flash_.Set({.at = Centre(),
                    .size = Size(0.8f),
                    .color = A(pal.core, 0.8f * Falling({.over = 0.12f})),
                    .order = OrdFront() + 1});
        stain_.Set({.at = at,
                    .size = Size(1.8f, 0.68f),
                    .color = A(pal.dark, 0.6f * soaked),
                    .order = OrdGround()});
        // Slightly smaller than the dark stain, 1.6 by 0.6 against 1.8 by 0.68, so a dark rim
        // stays around the ring.
        stainHi_.Set({.at = at,
                      .size = Size(1.6f, 0.6f),
                      .color = A(pal.core, 0.35f * soaked),
                      .order = OrdGround() + 1});
        // The dice are numbered by sixtieths of a second, so t = 0.5 gives 30. Frames within the
        // same sixtieth get the same number.
        Dice roll(ToInt(60 * t), 121);
        // At 60 frames a second a chance of 0.2 gives about 12 bubbles a second. With 0.45 seconds
        // of life some five are alive at once, and the limit of eight holds back lucky runs.
        if (t > 0.2f && t < 1.3f && bubbles_.Count() < 8 && roll.Chance(0.2f)) {
            bubbles_.Emit({.at = at + Offset(roll(-0.6f, 0.6f), roll(-0.2f, 0.2f)),
                           .velocity = Up(0.05f),
                           .size = 0.12f * S,
                           .life = 0.45f,
                           .color = A(pal.core, 0.9f)});
        }
    }

    VfxLayer stain_, stainHi_, flash_;
    VfxParticles cloud_, sand_, bubbles_;
};

/// A drop over the head that swells with each tick of damage, and rising vapour.
class ZARN_VfxStPoison : public ZARN_VfxStatus {
    void Build() override {
        ripple_ = L({.texture = "ring"});
        dropBack_ = L({.texture = "drop", .blend = VfxBlend::Alpha});
        drop_ = L({.texture = "drop", .blend = VfxBlend::Alpha});
        dropHi_ = L({.texture = "dot", .boost = 1.2f});
        vapor_ = PS(kSmokeBook, {.blend = VfxBlend::Alpha,
                                 .max = 16,
                                 .drag = 1.5f,
                                 .gravity = -0.02f,
                                 .fade = {.alpha = 0.45f, .peakAt = 0.2f},
                                 .size = {.birth = 0.5f, .death = 1.2f}});
    }

    // The factor k scales the drop, the ripple, the glow and the rate of the vapour, so the status
    // comes and goes as a whole. Puffs already in the air keep their own colour and live out their
    // 0.8 seconds.
    void Draw(float dt, float k) override {
        DrawDrop(k);
        // With TickK() at 1 the ripple is 0.36 wide and at its brightest. At 0 it has reached 0.6
        // and is invisible, so it spreads and fades as the value falls.
        ripple_.Set({.at = host->Feet() + Up(0.02f),
                     .size = Flat(0.6f * (1 - 0.4f * TickK())),
                     .color = A(pal.mid, 0.55f * TickK() * k),
                     .order = host->Order(-3)});
        Glow(A(pal.mid, 0.1f * k));
        vapor_.Order(host->Order(5));
        // About 2.6 puffs a second at full strength, so only two or so hang around the body at a
        // time.
        shed.Add(2.6f * dt * k);
        while (const auto puff = shed.Take()) {
            Dice roll(*puff, 131);
            vapor_.Emit({.at = host->Body() + Offset(roll(-0.15f, 0.15f), roll(-0.09f, 0.21f)),
                         .velocity = Up(0.35f),
                         .size = 0.32f * S,
                         .life = 0.8f,
                         .color = A(Lerp(pal.mid, pal.edge, 0.4f) * 1.3f, 0.65f),
                         .turn = roll.Degrees()});
        }
    }

    void DrawDrop(float k) {
        // The drop bobs between 0.09 and 0.15 above the head, once in about two seconds.
        const Vec3 over = host->Head() + Up(0.12f + 0.03f * std::sin(3.2f * t));
        // A tick swells the drop from 0.2 to 0.27. The back and the highlight are sized from the
        // same height, so the three swell together.
        const float height = 0.2f * (1 + 0.35f * TickK());
        // The same picture, 1.28 times as wide and 1.22 times as high, one order behind the drop,
        // so that it shows as a dark outline.
        dropBack_.Set({.at = over,
                       .size = Size(0.8f * 1.28f, 1.22f) * height,
                       .color = A(pal.dark, 0.95f * k),
                       .order = host->Order(39)});
        drop_.Set({.at = over,
                   .size = Size(0.8f, 1) * height,
                   .color = A(pal.core, 0.95f * k),
                   .order = host->Order(40)});
        // The highlight also brightens with the tick, from 0.35 to 0.85 before k is applied.
        dropHi_.Set({.at = over + Offset(-0.02f, 0.01f),
                     .size = Size(0.5f * height),
                     .color = A(pal.core, (0.35f + 0.5f * TickK()) * k),
                     .order = host->Order(41)});
    }

    VfxLayer ripple_, dropBack_, drop_, dropHi_;
    VfxParticles vapor_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ImpPoison(Node& node) {
    return node.Add<ZARN_VfxImpPoison>();
}

Handle<ZARN_VfxModule> VfxKinds::StPoison(Node& node) {
    return node.Add<ZARN_VfxStPoison>();
}

}  // namespace Orvessa::Keepwright
