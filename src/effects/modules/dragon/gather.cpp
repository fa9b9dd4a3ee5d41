// A fireball that gathers in the caster's hand.
#include "effects/modules/kinds.hpp"
#include "effects/playback/cast.hpp"

namespace Orvessa::Keepwright {
namespace {

class ZARN_VfxCastDragon : public ZARN_VfxCast {
    // Used twice, as the time added to the duration and as the length of the fade. The two must
    // agree, or the fireball would be cut off or linger unseen.
    static constexpr float kFadeOut = 0.12f;

    void Build() override {
        pool_ = L({.texture = "dot"});
        ball_ = VfxFlip(GetNode(), kFireballBook, VfxBlend::Premul, 1.35f);
        core_ = L({.texture = "core", .boost = 1.4f});
        spiral_ = PS({.texture = "dot",
                      .max = 80,
                      .boost = 1.5f,
                      .fade = {.peakAt = 0.25f, .endAlpha = 1},
                      .size = {.death = 0.3f}});
    }

    void Play(VfxProfile profile, const VfxCast& cast) override {
        // The lower limit also keeps Tick from dividing by zero when a cast takes no time.
        castT_ = std::max(cast.time, 0.1f);
        Begin(std::move(profile), cast.scale, castT_ + kFadeOut);
        caster_ = cast.caster;
        face_ = VfxU::Face(caster_, cast.to);
        // Drops the fraction of a spark that an earlier play may have left over.
        sparks_.Reset();
    }

    void Tick(float dt) override {
        // The caster can go away during the cast, so this comes before any use of it. The ball
        // isn't one of the layers and needs its own call.
        if (!caster_) {
            HideLayers();
            ball_.Off();
            return;
        }
        const Vec3 hand = VfxU::Hand(caster_, face_);
        const int order = caster_->Order(8);
        const float fade = Falling({.after = castT_, .over = kFadeOut});
        const float grown = OutCubic(t / castT_);
        pool_.Set({.at = caster_->Feet() + Vec3(0.2f * S * face_, 0.02f, 0),
                   .size = Size(1.8f, 0.65f) * grown,
                   .color = A(pal.mid, 0.32f * fade),
                   .order = caster_->Order(-6)});
        // The book loops 1.6 times a second: at 1 s it is 0.6 of the way through its second round.
        ball_.Set(Repeat(1.6f * t, 1), {.at = hand,
                                        .size = Size(0.25f + 0.5f * grown),
                                        .turn = 90 * t,
                                        .color = A(kWhite, fade),
                                        .order = order});
        core_.Set({.at = hand,
                   .size = Size(0.12f + 0.2f * grown),
                   .color = A(pal.hot, 0.7f * fade),
                   .order = order + 1});

        spiral_.Order(order + 3);
        // At 60 frames a second this adds about 1.17 sparks a frame, and the counter carries the
        // fraction over. None are added once the cast time is up.
        sparks_.Add(t < castT_ ? 70 * dt : 0);
        while (const auto spark = sparks_.Take()) {
            SwirlIn(hand, Dice(*spark, 201));
        }
    }

    void SwirlIn(Vec3 hand, Dice roll) {
        constexpr float kLife = 0.26f;
        const float around = roll.Radians();
        const Vec3 away = Around(around, {1, 0.85f}) * roll(0.5f, 0.8f);
        // The inward part alone would cover the offset in exactly one life: 0.65 away needs 2.5 a
        // second for 0.26 s. The sideways part slants all the paths the same way, which gives the
        // swirl.
        spiral_.Emit({.at = hand + away,
                      .velocity = 3.2f * VfxU::Left(away) - away / kLife,
                      .size = roll(0.04f, 0.07f) * S,
                      .life = kLife,
                      .color = roll.Chance(0.4f) ? pal.hot : pal.core});
    }

    void OnRelease() override { ball_.Off(); }

    Handle<ZARN_VfxHost> caster_;
    float face_ = 1;
    float castT_ = 0;
    VfxLayer pool_, core_;
    VfxFlip ball_;
    VfxParticles spiral_;
    VfxRate sparks_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::CastDragon(Node& node) {
    return node.Add<ZARN_VfxCastDragon>();
}

}  // namespace Orvessa::Keepwright
