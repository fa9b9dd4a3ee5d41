// Where the dragon begins and ends: it gathers at the caster's hand, and bursts at the target.
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A fireball that gathers in the caster's hand.
class ZARN_VfxCastDragon : public ZARN_VfxCast {
    // Play adds this to the duration, and Tick fades over the same time, so the fireball reaches
    // zero just as the effect ends.
    static constexpr float kFadeOut = 0.12f;

    void Build() override {
        pool_ = L({.texture = "dot"});
        ball_ = VfxFlip(GetNode(), kFireballBook, VfxBlend::Premul, 1.35f);
        core_ = L({.texture = "core", .boost = 1.4f});
        // With an end alpha of 1 the sparks don't fade as they die; they shrink to 0.3 of their
        // size instead.
        spiral_ = PS({.texture = "dot",
                      .max = 80,
                      .boost = 1.5f,
                      .fade = {.peakAt = 0.25f, .endAlpha = 1},
                      .size = {.death = 0.3f}});
    }

    void Play(VfxProfile profile, const VfxCast& cast) override {
        // Never below 0.1 s, since Tick divides by it. A cast of 0.5 s gives an effect of 0.62 s
        // with the fade.
        castT_ = std::max(cast.time, 0.1f);
        Begin(std::move(profile), cast.scale, castT_ + kFadeOut);
        caster_ = cast.caster;
        // Fixed for the whole cast: the hand's position is looked up again on each tick, but
        // always for this side.
        face_ = VfxU::Face(caster_, cast.to);
        // The module may be played again, and a remainder from the last time would shift the first
        // sparks.
        sparks_.Reset();
    }

    void Tick(float dt) override {
        // Without a caster there is no hand to draw at. Everything that Tick would move is hidden,
        // and the return comes before the first use of the handle.
        if (!caster_) {
            HideLayers();
            ball_.Off();
            return;
        }
        const Vec3 hand = VfxU::Hand(caster_, face_);
        const int order = caster_->Order(8);
        const float fade = Falling({.after = castT_, .over = kFadeOut});
        // Grows fast at first: halfway through the cast it is already 0.875, and the ball has a
        // size of 0.69 out of 0.75.
        const float grown = OutCubic(t / castT_);
        // Lies on the ground, a little to the side that the caster faces, and is ordered behind
        // the caster while ball and core are in front.
        pool_.Set({.at = caster_->Feet() + Vec3(0.2f * S * face_, 0.02f, 0),
                   .size = Size(1.8f, 0.65f) * grown,
                   .color = A(pal.mid, 0.32f * fade),
                   .order = caster_->Order(-6)});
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
        // 70 sparks a second that live 0.26 s make about 18 at a time, well within the limit of
        // 80. Adding 0 after the cast stops new ones while the last still fly.
        sparks_.Add(t < castT_ ? 70 * dt : 0);
        while (const auto spark = sparks_.Take()) {
            // Seeded with the spark's own number, so each spark gets a different start.
            SwirlIn(hand, Dice(*spark, 201));
        }
    }

    void SwirlIn(Vec3 hand, Dice roll) {
        constexpr float kLife = 0.26f;
        const float around = roll.Radians();
        // A ring slightly flatter than a circle, from 0.5 to 0.8 out.
        const Vec3 away = Around(around, {1, 0.85f}) * roll(0.5f, 0.8f);
        // Dividing by the life makes the inward speed fit the distance, so near and far sparks
        // take equally long. The part at right angles to it makes them swirl instead of falling
        // straight in.
        spiral_.Emit({.at = hand + away,
                      .velocity = 3.2f * VfxU::Left(away) - away / kLife,
                      .size = roll(0.04f, 0.07f) * S,
                      .life = kLife,
                      .color = roll.Chance(0.4f) ? pal.hot : pal.core});
    }

    // The ball is made directly and not through L, so it is turned off here by hand.
    void OnRelease() override { ball_.Off(); }

    Handle<ZARN_VfxHost> caster_;
    float face_ = 1;
    float castT_ = 0;
    VfxLayer pool_, core_;
    VfxFlip ball_;
    VfxParticles spiral_;
    VfxRate sparks_;
};

/// Where the dragon strikes: an explosion, rings, a ring of flames and a scorch mark.
class ZARN_VfxImpDragon : public ZARN_VfxImpact {
    // Doesn't come from the palette, so the burnt ground has the same colour for each profile.
    static constexpr Color kSoot{0.12f, 0.07f, 0.04f, 1};

    // Set by the slowest part, the scorch mark, which holds until 0.6 s and then fades for 0.7 s.
    float Life() const override { return 1.3f; }

    void Build() override {
        scorch_ = L({.texture = "smoke", .blend = VfxBlend::Alpha});
        pool_ = L({.texture = "dot"});
        ring1_ = L({.texture = "shock", .boost = 1.1f});
        ring2_ = L({.texture = "ring", .boost = 1.2f});
        flames_ = PS(kFlameBook, {.blend = VfxBlend::Premul,
                                  .max = 30,
                                  .boost = 1.3f,
                                  .drag = 0.5f,
                                  .gravity = -0.02f,
                                  .fade = {.peakAt = 0.1f},
                                  .size = {.birth = 0.8f, .death = 1.1f}});
        boom2_ = VfxFlip(GetNode(), kBlastBook, VfxBlend::Premul, 1.25f);
        boom_ = VfxFlip(GetNode(), kBlastBook, VfxBlend::Premul, 1.3f);
        flash_ = L({.texture = "core", .boost = 1.6f});
        embers_ = PS({.texture = "dot",
                      .max = 60,
                      .boost = 1.7f,
                      .drag = 2.2f,
                      .gravity = -0.12f,
                      .size = {.death = 0.2f}});
    }

    // Throws all particles at once; later ticks add none. The limits of 60 embers and 30 flames
    // leave room for the 34 and 7 emitted here.
    void OnPlay() override {
        embers_.Order(OrdFront() + 6);
        // New dice for each ember, seeded with its index, give each a heading, speed, size and
        // life of its own.
        for (int i = 0; i < 34; ++i) {
            Dice roll(i, 221);
            const float heading = roll.Radians();
            const float speed = roll(1.2f, 3.6f);
            embers_.Emit({.at = at + Up(0.45f),
                          .velocity = Fountain(heading, {speed, 0.7f * speed}) + Up(0.5f),
                          .size = roll(0.05f, 0.09f) * S,
                          .life = roll(0.4f, 0.9f),
                          .color = roll.Chance(0.4f) ? pal.hot : pal.core});
        }
        flames_.Order(OrdFront() + 1);
        // Shared by the seven flames on purpose: the seed is constant, so dice made inside the
        // loop would roll the same flame each time.
        Dice roll(0, 226);
        for (const float around : Circle<7>()) {
            flames_.Emit({.at = at + Up(0.15f) + Around(around, {0.45f, 0.18f}),
                          .velocity = Up(0.25f),
                          .size = roll(0.45f, 0.6f) * S,
                          .height = roll(0.9f, 1.2f) * S,
                          .life = roll(0.7f, 1.1f),
                          .color = A(kWhite, 0.95f)});
        }
    }

    void Tick(float /*dt*/) override {
        DrawExplosion();
        DrawGround();
    }

    void DrawExplosion() {
        const Vec3 centre = at + Up(0.55f);
        // The flash is over in 0.1 s, and shrinks from 1.3 to 0.78 as it fades.
        const float flash = Falling({.over = 0.1f});
        // Shared by both explosions, so they go out together at 0.6 s although the second starts
        // later.
        const float fire = Falling({.after = 0.38f, .over = 0.22f});
        flash_.Set({.at = centre,
                    .size = Size(1.3f * (0.6f + 0.4f * flash)),
                    .color = A(pal.hot, flash),
                    .order = OrdFront() + 5});
        // Plays the book over 0.85 s. The fade ends before that, so its last pictures are never
        // seen.
        boom_.Set(
            t / 0.85f,
            {.at = centre, .size = Size(1.9f), .color = A(kWhite, fire), .order = OrdFront() + 3});
        // Leans to the side that the hit was heading for, and is ordered behind the first
        // explosion, so it shows around its edge.
        boom2_.Set((t - 0.08f) / 0.8f, {.at = centre + Offset(0.3f * dir.x, 0.1f),
                                        .size = Size(1.3f),
                                        .turn = 40,
                                        .color = A(kWhite, 0.9f * fire),
                                        .order = OrdFront() + 2});
    }

    void DrawGround() {
        // Halfway through its 0.4 s this is 0.875, so the first ring is 2.5 wide of a final 2.8,
        // with an alpha near 0.11.
        const float first = OutCubic(t / 0.4f);
        const float second = OutCubic((t - 0.08f) / 0.55f);
        ring1_.Set({.at = at + Up(0.04f),
                    .size = Size(1, 0.48f) * (0.4f + 2.4f * first),
                    .color = A(pal.mid, 0.85f * (1 - first)),
                    .order = OrdGround() + 2});
        // The test on `t` matters only in the first 0.08 s. There the fade has not begun, and the
        // ring would show as a bright spot before its start.
        ring2_.Set({.at = at + Up(0.04f),
                    .size = Size(1, 0.48f) * (0.3f + 3 * second),
                    .color = A(pal.core, t > 0.08f ? 0.8f * (1 - second) : 0),
                    .order = OrdGround() + 3});
        // The light on the ground fades within 0.6 s, the same moment at which the explosions are
        // gone, and leaves the scorch mark alone.
        pool_.Set({.at = at,
                   .size = Size(3.2f, 1.2f),
                   .color = A(pal.mid, 0.5f * Falling({.over = 0.6f})),
                   .order = OrdGround() + 1});
        // Two ramps multiplied: full from 0.1 s to 0.6 s, half at 0.95 s if the fall is even, and
        // zero at 1.3 s.
        const float burnt = Rising({.over = 0.1f}) * Falling({.after = 0.6f, .over = 0.7f});
        scorch_.Set({.at = at,
                     .size = Size(1.9f, 0.7f),
                     .color = A(kSoot, 0.5f * burnt),
                     .order = OrdGround()});
    }

    // Covers the two flip books, which are held apart from the layers and particles.
    void OnRelease() override {
        boom_.Off();
        boom2_.Off();
    }

    VfxLayer scorch_, pool_, ring1_, ring2_, flash_;
    VfxFlip boom_, boom2_;
    VfxParticles flames_, embers_;
};

}  // namespace

// Both classes are local to this file. These two functions are the way for other code to add them
// to a node, and they hand back the base type.
Handle<ZARN_VfxModule> VfxKinds::CastDragon(Node& node) {
    return node.Add<ZARN_VfxCastDragon>();
}

Handle<ZARN_VfxModule> VfxKinds::ImpDragon(Node& node) {
    return node.Add<ZARN_VfxImpDragon>();
}

}  // namespace Orvessa::Keepwright
