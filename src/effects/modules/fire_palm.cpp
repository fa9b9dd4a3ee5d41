// The palm of fire: its flight, and the burst where it strikes.
#include "effects/hooks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A palm of fire with a tail of burning smoke.
class ZARN_VfxProjPalm : public ZARN_VfxProjectile {
    void Build() override {
        // At 95 puffs a second, each living 0.34 at most, about 32 of the 90 are alive at once. A
        // higher rate or a longer life has to be weighed against this cap.
        fire_ = PS(kSmokeBook, {.blend = VfxBlend::Alpha,
                                .max = 90,
                                .drag = 3.2f,
                                .gravity = -0.03f,
                                .fade = {.alpha = 0.95f, .peakAt = 0.08f},
                                .size = {.birth = 0.55f, .death = 1.25f}});
        core_ = L({.texture = "core", .boost = 1.2f});
        palm_ = L({.texture = "palm"});
        front_ = L({.texture = "crescent", .boost = 1.1f});
        embers_ = PS({.texture = "dot",
                      .max = 60,
                      .boost = 1.6f,
                      .drag = 2.2f,
                      .gravity = -0.05f,
                      .size = {.death = 0.1f}});
    }

    void OnLaunch() override {
        // Called once for each launch, with the middle of the way as its place. Nothing in the
        // drawing below uses a result from it.
        EffectHooks::captureShots({.name = "OLD_PALM", .at = Midway(), .count = 14, .maxPer = 4});
    }

    void Draw(Vec3 pos, float dt, int ord) override {
        const float shown = Presence(0.05f);
        // A tremble of 7 percent at about six beats a second. It goes to the core alone; the palm
        // and the front keep their size.
        const float throb = 1 + 0.07f * std::sin(38 * t);
        core_.Set({.at = pos,
                   .size = Size(0.3f, 0.26f) * throb,
                   .turn = angle,
                   .color = A(pal.core, 0.9f * shown),
                   .order = ord + 2});
        palm_.Set({.at = pos + Ahead(0.03f),
                   .size = Size(0.52f),
                   .turn = angle,
                   .color = A(pal.mid, 0.42f * shown),
                   .order = ord + 3});
        front_.Set({.at = pos + Ahead(0.2f),
                    .size = Size(0.26f, 0.58f),
                    .turn = angle,
                    .color = A(pal.core, 0.5f * shown),
                    .order = ord + 4});
        // The smoke lies under the core, palm and front at +2 to +4, so it does not cover the
        // hand. The embers go over everything at +5.
        fire_.Order(ord + 1);
        embers_.Order(ord + 5);
        shed.Add(Flying() ? 95 * dt : 0);
        while (const auto puff = shed.Take()) {
            // Each puff gets dice of its own from its running number, so its look does not depend
            // on how many puffs fall into one frame.
            Burn(pos, Dice(*puff, 21));
        }
    }

    void Burn(Vec3 pos, Dice roll) {
        // The same roll sets the sideways offset and the sideways speed. A puff with 0.5 starts
        // 0.11 off the middle and drifts on outward at 0.4, so the tail opens like a cone and its
        // puffs do not cross.
        const float side = roll(-0.5f, 0.5f);
        fire_.Emit({.at = pos + Ahead(-0.05f, 0.22f * side),
                    .velocity = Ahead(-roll(0.9f, 1.5f), 0.8f * side) + Up(0.25f),
                    .size = roll(0.2f, 0.32f) * S,
                    .life = roll(0.22f, 0.34f),
                    .color = A(Lerp(pal.mid, pal.edge, roll()), 0.95f),
                    .turn = roll.Degrees()});
        // About one puff in three brings an ember. It reuses the side of that puff, so both leave
        // on the same side of the palm.
        if (roll.Chance(0.35f)) {
            embers_.Emit({.at = pos + Ahead(-0.2f, 0.3f * side),
                          .velocity = Ahead(-0.6f, side) + Up(0.5f),
                          .size = roll(0.04f, 0.07f) * S,
                          .life = 0.35f,
                          .color = pal.hot});
        }
    }

    VfxLayer core_, palm_, front_;
    VfxParticles fire_, embers_;
};

/// A palm print, with fire and embers thrown on past the one who is hit.
class ZARN_VfxImpFirePalm : public ZARN_VfxImpact {
    float Life() const override { return 0.6f; }

    void Build() override {
        ring_ = L({.texture = "shock"});
        fire_ = PS(kSmokeBook, {.blend = VfxBlend::Alpha,
                                .max = 30,
                                .drag = 2.6f,
                                .gravity = -0.05f,
                                .fade = {.alpha = 0.95f, .peakAt = 0.06f},
                                .size = {.birth = 0.5f, .death = 1.4f}});
        palm_ = L({.texture = "palm", .boost = 1.1f});
        flash_ = L({.texture = "core", .boost = 1.4f});
        embers_ = PS({.texture = "dot",
                      .max = 40,
                      .boost = 1.6f,
                      .drag = 2.5f,
                      .gravity = -0.12f,
                      .size = {.death = 0.2f}});
    }

    Vec3 Centre() const { return at + Up(0.45f); }

    void OnPlay() override {
        // Only left or right is kept from the direction, and a strictly vertical blow counts as
        // right. The burst therefore leans sideways however steeply the palm came in.
        const float onward = dir.x >= 0 ? 0 : kPi;
        fire_.Order(OrdFront());
        for (int i = 0; i < 14; ++i) {
            Dice roll(i, 61);
            // Up to 97 degrees to either side, so a little of the fire also curls back. The embers
            // below keep within 74 degrees and all fly onward.
            const float heading = onward + roll(-1.7f, 1.7f);
            fire_.Emit({.at = Centre() + Around(heading, {0.08f, 0.048f}),
                        .velocity = Around(heading, {1, 0.5f}) * roll(0.6f, 1.6f) + Up(0.35f),
                        .size = roll(0.3f, 0.46f) * S,
                        .life = roll(0.4f, 0.65f),
                        .color = A(i < 5 ? pal.core : Lerp(pal.mid, pal.edge, roll()), 0.95f),
                        .turn = roll.Degrees()});
        }
        embers_.Order(OrdFront() + 4);
        for (int i = 0; i < 18; ++i) {
            // A different second seed from that of the fire, so that embers and puffs with the
            // same index do not fly in matching directions.
            Dice roll(i, 71);
            const float heading = onward + roll(-1.3f, 1.3f);
            embers_.Emit({.at = Centre(),
                          .velocity = Fountain(heading, {1, 0.6f}) * roll(1.2f, 2.8f) + Up(0.4f),
                          .size = roll(0.05f, 0.08f) * S,
                          .life = roll(0.35f, 0.7f),
                          .color = roll.Chance(0.35f) ? pal.hot : pal.core});
        }
    }

    void Tick(float /*dt*/) override {
        // The print is fully there at 0.04, holds until 0.06 and is gone at 0.32. The product lets
        // the two ramps work without a separate state.
        const float print = Rising({.over = 0.04f}) * Falling({.after = 0.06f, .over = 0.26f});
        // The ring spreads quickly and then settles: at 0.19 the spread is 0.875, which gives a
        // size of 1.525 and an alpha of 0.1. It fades by its spread, so it vanishes just as it
        // reaches full size at 0.38.
        const float spread = OutCubic(t / 0.38f);
        // The flash swells from 0.35 to 0.8 by 0.06 and has faded at 0.12, before the print starts
        // to look weak.
        flash_.Set({.at = Centre(),
                    .size = Size(0.35f + 0.45f * OutCubic(t / 0.06f)),
                    .color = A(pal.hot, Falling({.over = 0.12f})),
                    .order = OrdFront() + 2});
        // Set slightly onward from the centre, as if pressed into the one who is hit. It keeps
        // growing slowly, from 0.78 to 0.86 by the time it has faded.
        palm_.Set({.at = Centre() + dir * (0.05f * S),
                   .size = Size(0.78f + 0.25f * t),
                   .turn = VfxU::Ang(dir),
                   .color = A(pal.mid, 0.7f * print),
                   .order = OrdFront() + 3});
        ring_.Set({.at = at + Up(0.05f),
                   .size = Flat(0.3f + 1.4f * spread),
                   .color = A(pal.mid, 0.8f * (1 - spread)),
                   .order = OrdGround()});
    }

    VfxLayer ring_, palm_, flash_;
    VfxParticles fire_, embers_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ProjPalm(Node& node) {
    return node.Add<ZARN_VfxProjPalm>();
}

Handle<ZARN_VfxModule> VfxKinds::ImpFirePalm(Node& node) {
    return node.Add<ZARN_VfxImpFirePalm>();
}

}  // namespace Orvessa::Keepwright
