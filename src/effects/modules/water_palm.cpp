// The palm of water: its flight, and the crown of water where it lands.
#include "effects/hooks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/modules/nga_mi_vfx.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
using namespace ZARN_NgaMiVfx;
namespace {

/// A palm of water, pushing a bow wave and leaving mist and drops.
class ZARN_VfxProjWaterPalm : public ZARN_VfxProjectile {
    void Build() override {
        ghost2_ = L({.texture = "@NM_RIBBON", .boost = 0.9f});
        ghost1_ = L({.texture = "@NM_RIBBON"});
        head_ = L({.texture = "@NM_RIBBON", .blend = VfxBlend::Alpha});
        core_ = L({.texture = "core", .boost = 1.25f});
        tip_ = L({.texture = "@NM_SPARKLE", .boost = 1.3f});
        release_ = L({.texture = "@NM_SPLASH", .boost = 1.15f});
        bow_ = L({.texture = "@NM_SPLASH", .boost = 1.2f});
        streak_ = L({.texture = "@NM_RIBBON", .boost = 0.9f});
        wake_ = PS({.texture = "@NM_MIST",
                    .blend = VfxBlend::Alpha,
                    .max = 30,
                    .drag = 2.5f,
                    .fade = {.alpha = 0.55f, .peakAt = 0.15f},
                    .size = {.birth = 0.5f, .death = 1.1f}});
        drops_ = PS({.texture = "dot",
                     .max = 30,
                     .boost = 1.3f,
                     .drag = 1.2f,
                     .gravity = -1.2f,
                     .size = {.death = 0.4f}});
    }

    void OnLaunch() override {
        // Read once per launch, so the palm, its spray and the release splash keep one scale
        // through the whole flight.
        palmK_ = PalmK();
        EffectHooks::captureShots({.name = "NM_PALM", .at = Midway(), .count = 14, .maxPer = 4});
    }

    // The palm and its spray follow pos, while the release splash stays behind near a. Orders run
    // from ord for the streak and the mist up to ord + 6 for the drops and the splash, so a caller
    // needs that whole range free.
    void Draw(Vec3 pos, float dt, int ord) override {
        const Vec3 centre = pos + Up(0.05f);
        DrawPalm(centre, ord);
        // Within 0.12 s the splash grows from 0.25 by 0.22 to 0.6 by 0.5 and fades from 0.85 to
        // nothing, both by this one value.
        const float splash = Rising({.over = 0.12f});
        release_.Set({.at = a + Up(0.05f) + Ahead(0.06f),
                      .size = Size(0.25f + 0.35f * splash, 0.22f + 0.28f * splash) * palmK_,
                      .turn = angle - 90,
                      .color = A(ICE_CORE, 0.85f * (1 - splash)),
                      .order = ord + 6});
        wake_.Order(ord);
        drops_.Order(ord + 6);
        // Puffs are added by time and not by frame, 40 a second. After the flight nothing more is
        // added, but the loop still takes what is left. With 0.22 s of life about nine puffs of
        // mist are alive at once, well within the pool of 30.
        shed.Add(Flying() ? 40 * dt : 0);
        while (const auto puff = shed.Take()) {
            Spray(centre, Dice(*puff, 31));
        }
    }

    void DrawPalm(Vec3 centre, int ord) {
        // Every alpha in this method is multiplied by shown, so the stacked sprites appear and
        // vanish as one body.
        const float shown = Presence(0.04f);
        // Swings between 0.94 and 1.06 about five times a second. The head's length and the bow
        // wave's height share it, so they pulse together.
        const float wobble = 1 + 0.06f * std::sin(30 * t);
        // The streak starts at no length and grows with the distance from a until it reaches the
        // cap. Without the minimum it would reach back behind a in the first moments of the
        // flight.
        const float length = std::min(Distance(a, centre), 0.95f * S * palmK_);
        // Offsets along the flight are scaled by palmK_ like the sprites themselves, so a larger
        // palm keeps its proportions and does not bunch up.
        const auto along = [&](float units) { return centre + Ahead(units * palmK_); };
        // A sprite is placed by its middle, so half the length back puts the front end at the
        // palm's centre. The length is already a distance in the scene, which is why only the
        // width is multiplied by S here.
        streak_.Set({.at = centre - dir * (length / 2),
                     .size = {length, 0.16f * S * palmK_},
                     .turn = angle,
                     .color = A(ICE_MID, 0.38f * shown),
                     .order = ord});
        // The two ghosts trail by 0.3 and 0.15 units, and the farther one is smaller, fainter and
        // lower in order, which makes the tail thin out.
        ghost2_.Set({.at = along(-0.3f),
                     .size = Size(0.42f, 0.22f) * palmK_,
                     .turn = angle,
                     .color = A(ICE_DEEP, 0.3f * shown),
                     .order = ord + 1});
        ghost1_.Set({.at = along(-0.15f),
                     .size = Size(0.48f, 0.26f) * palmK_,
                     .turn = angle,
                     .color = A(ICE_MID, 0.45f * shown),
                     .order = ord + 2});
        head_.Set({.at = centre,
                   .size = Size(0.55f * wobble, 0.32f) * palmK_,
                   .turn = angle,
                   .color = A(ICE_MID, 0.95f * shown),
                   .order = ord + 3});
        core_.Set({.at = along(0.1f),
                   .size = Size(0.3f, 0.22f) * palmK_,
                   .turn = angle,
                   .color = A(ICE_CORE, 0.95f * shown),
                   .order = ord + 4});
        bow_.Set({.at = along(0.2f),
                  .size = Size(0.22f, 0.46f * wobble) * palmK_,
                  .turn = angle,
                  .color = A(ICE_CORE, 0.7f * shown),
                  .order = ord + 4});
        tip_.Set({.at = along(0.24f),
                  .size = Size(0.24f) * palmK_,
                  .turn = 200 * t,
                  .color = A(kWhite, 0.8f * shown),
                  .order = ord + 5});
    }

    // The dice come by value, so each puff rolls its own. The rolls are taken in sequence, and a
    // new one put in between would change those after it.
    void Spray(Vec3 centre, Dice roll) {
        // One roll sets both the sideways place and the sideways speed, so a puff moves on outward
        // from the side where it was born. With side = 0.5 it starts 0.06 off the axis and drifts
        // at 0.15.
        const float side = roll(-0.5f, 0.5f);
        wake_.Emit({.at = centre + Ahead(-0.18f, 0.12f * side) * palmK_,
                    .velocity = Ahead(-0.35f, 0.3f * side),
                    .size = roll(0.2f, 0.3f) * S * palmK_,
                    .life = 0.22f,
                    .color = A(ICE_MID, 0.5f),
                    .turn = roll.Degrees()});
        // Fewer than half of the puffs bring a drop, about 18 a second at 40 puffs. It leaves on
        // the same side as its mist, but with twice the sideways factor.
        if (roll.Chance(0.45f)) {
            drops_.Emit({.at = centre + Ahead(-0.1f, 0.2f * side) * palmK_,
                         .velocity = Ahead(-0.3f, 0.6f * side) + Up(0.25f),
                         .size = roll(0.035f, 0.055f) * S * palmK_,
                         .life = 0.35f,
                         .color = A(ICE_CORE, 0.95f)});
        }
    }

    float palmK_ = 1;
    VfxLayer ghost2_, ghost1_, head_, core_, tip_, release_, bow_, streak_;
    VfxParticles wake_, drops_;
};

/// The crown of water where a water palm lands.
class ZARN_VfxImpWaterBloom : public ZARN_VfxImpact {
    // Outlasts everything shown here: the mist lives 0.5 s, the crown is gone at 0.18 + 0.3 = 0.48
    // s, and the drops live 0.45 s.
    float Life() const override { return 0.55f; }

    void Build() override {
        flash_ = L({.texture = "core", .boost = 1.4f});
        crown_ = L({.texture = "@NM_SPLASH", .boost = 1.1f});
        shards_ = L({.texture = "@NM_SHARDS", .boost = 1.2f});
        ring_ = L({.texture = "@NM_RIPPLE"});
        drops_ = PS({.texture = "dot",
                     .max = 24,
                     .boost = 1.3f,
                     .drag = 1,
                     .gravity = -2.2f,
                     .size = {.death = 0.5f}});
        mist_ = PS({.texture = "@NM_MIST",
                    .blend = VfxBlend::Alpha,
                    .max = 6,
                    .drag = 2,
                    .fade = {.alpha = 0.45f, .peakAt = 0.15f},
                    .size = {.birth = 0.6f, .death = 1.4f}});
    }

    Vec3 Centre() const { return at + Up(0.4f); }

    void OnPlay() override {
        // Has to come before the emitting below, which bakes the scale into each particle's size
        // and speed. Tick then uses the same value for the layers.
        palmK_ = PalmK();
        drops_.Order(OrdFront() + 4);
        for (int i = 0; i < 9; ++i) {
            Dice roll(i, 41);
            // Spreads the nine drops into an upward fan: the first leaves at 20 to 30 degrees, the
            // last at 136 more, 156 to 166. The random part is smaller than the step of 17, so
            // neighbours never swap places.
            const float degrees = static_cast<float>(17 * i) + roll(20, 30);
            drops_.Emit(
                {.at = Centre(),
                 .velocity =
                     Around(degrees * kDegToRad, {roll(0.9f, 1.5f), roll(1.1f, 1.7f)}) * palmK_,
                 .size = roll(0.04f, 0.07f) * S * palmK_,
                 .life = 0.45f,
                 .color = ICE_CORE});
        }
        mist_.Order(OrdFront() + 1);
        // The two puffs mirror each other: they start 0.1 to either side and drift apart, turned
        // by 0 and 90 degrees so that the same texture does not look doubled.
        for (const float side : {-1.0f, 1.0f}) {
            mist_.Emit({.at = Centre() + Offset(0.1f * side, 0),
                        .velocity = Offset(0.15f * side, 0.12f),
                        .size = 0.45f * S * palmK_,
                        .life = 0.5f,
                        .color = A(ICE_MID, 0.5f),
                        .turn = 45 + 45 * side});
        }
    }

    void Tick(float /*dt*/) override {
        const float spread = OutCubic(t / 0.4f);
        flash_.Set({.at = Centre(),
                    .size = Size(0.55f) * palmK_,
                    .color = A(ICE_CORE, Falling({.over = 0.08f})),
                    .order = OrdFront() + 5});
        // The crown doubles to 0.9 by 0.8 in 0.18 s and starts to fade only then, so it is seen at
        // full size before it goes.
        crown_.Set({.at = Centre() + Up(0.05f),
                    .size = Size(0.45f, 0.4f) * (1 + OutCubic(t / 0.18f)) * palmK_,
                    .color = A(ICE_MID, 0.95f * Falling({.after = 0.18f, .over = 0.3f})),
                    .order = OrdFront() + 3});
        // Faster than the crown: the shards grow from 0.3 to 0.7 in 0.1 s and are gone at 0.08 +
        // 0.18 = 0.26 s.
        shards_.Set({.at = Centre(),
                     .size = Size(0.3f + 0.4f * OutCubic(t / 0.1f)) * palmK_,
                     .turn = 15,
                     .color = A(ICE_CORE, 0.9f * Falling({.after = 0.08f, .over = 0.18f})),
                     .order = OrdFront() + 4});
        // One curve drives size and alpha, so the ripple reaches its full size of 1 just as it
        // becomes invisible at 0.4 s.
        ring_.SetGround({.at = at,
                         .size = Flat(0.3f + 0.7f * spread) * palmK_,
                         .color = A(ICE_MID, 0.55f * (1 - spread)),
                         .order = OrdGround()});
    }

    float palmK_ = 1;
    VfxLayer flash_, crown_, shards_, ring_;
    VfxParticles drops_, mist_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ProjWaterPalm(Node& node) {
    return node.Add<ZARN_VfxProjWaterPalm>();
}

Handle<ZARN_VfxModule> VfxKinds::ImpWaterBloom(Node& node) {
    return node.Add<ZARN_VfxImpWaterBloom>();
}

}  // namespace Orvessa::Keepwright
