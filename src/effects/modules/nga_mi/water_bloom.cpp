// The crown of water where a water palm lands.
#include "effects/modules/kinds.hpp"
#include "effects/modules/nga_mi/nga_mi_vfx.hpp"
#include "effects/playback/impact.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace ZARN_NgaMiVfx;

// OnPlay throws the drops and the mist once, and Tick then shapes the four sprites from t alone.
// Everything is scaled by palmK_, so the bloom matches the chosen size of the palm.
class ZARN_VfxImpWaterBloom : public ZARN_VfxImpact {
    // The crown is the last sprite to go, at 0.18 + 0.3 = 0.48, and the mist lives for 0.5
    // seconds, so all of it fits.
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
        // Read once per play, before the first drop is thrown, because the drops, the mist and the
        // later frames all need the same value.
        palmK_ = PalmK();
        drops_.Order(OrdFront() + 4);
        for (int i = 0; i < 9; ++i) {
            Dice roll(i, 41);
            // Steps of 17 degrees with up to 10 degrees of chance make a fan from 20 to 166
            // degrees, so each of the nine drops starts upwards.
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
        // The two puffs start 0.1 to either side and drift apart. The last term turns the left one
        // by 0 degrees and the right one by 90, so the same picture does not show twice.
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
        // The crown doubles in size within 0.18 seconds, from 0.45 by 0.4 to 0.9 by 0.8 before
        // palmK_, and begins to fade only when it has stopped growing.
        crown_.Set({.at = Centre() + Up(0.05f),
                    .size = Size(0.45f, 0.4f) * (1 + OutCubic(t / 0.18f)) * palmK_,
                    .color = A(ICE_MID, 0.95f * Falling({.after = 0.18f, .over = 0.3f})),
                    .order = OrdFront() + 3});
        // These flare faster than the crown: they grow from 0.3 to 0.7 in a tenth of a second and
        // are gone at 0.26.
        shards_.Set({.at = Centre(),
                     .size = Size(0.3f + 0.4f * OutCubic(t / 0.1f)) * palmK_,
                     .turn = 15,
                     .color = A(ICE_CORE, 0.9f * Falling({.after = 0.08f, .over = 0.18f})),
                     .order = OrdFront() + 4});
        // The ring lies on the ground at the target's own position, not at Centre. Its alpha falls
        // with the same value that widens it, so it is widest just as it vanishes.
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

Handle<ZARN_VfxModule> VfxKinds::ImpWaterBloom(Node& node) {
    return node.Add<ZARN_VfxImpWaterBloom>();
}

}  // namespace Orvessa::Keepwright
