// Energy streaming into the caster's hand; for a blade, only a glint at its tip.
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
namespace {

// Play fixes the timing and the facing; Tick then draws either the blade's glint or the full
// gathering at the hand's current position. Both depend on a live caster.
class ZARN_VfxCastGather : public ZARN_VfxCast {
    static constexpr float kFadeOut = 0.12f;
    static constexpr int kMotes = 24;

    void Build() override {
        glow_ = L({.texture = "core", .boost = 1.3f});
        swirl_ = L({.texture = "swirl"});
        tipGlint_ = L({.texture = "spark4", .boost = 1.4f});
        // An end alpha of 1 keeps the motes bright to the last, so they seem to be swallowed by
        // the hand instead of fading on the way.
        inflow_ = PS({.texture = "dot",
                      .max = 60,
                      .boost = 1.2f,
                      .fade = {.peakAt = 0.3f, .endAlpha = 1},
                      .size = {.death = 0.3f}});
        dust_ = PS(kSmokeBook, {.blend = VfxBlend::Alpha,
                                .max = 12,
                                .drag = 2.5f,
                                .fade = {.alpha = 0.5f, .peakAt = 0.15f},
                                .size = {.birth = 0.6f, .death = 1.3f}});
    }

    void Play(VfxProfile profile, const VfxCast& cast) override {
        // The lower limit keeps the charge ramp from having no length. The fade-out is added to
        // the duration, so the glow can die away after the cast itself is over.
        castT_ = std::max(cast.time, 0.05f);
        Begin(std::move(profile), cast.scale, castT_ + kFadeOut);
        caster_ = cast.caster;
        face_ = VfxU::Face(caster_, cast.to);
        // The count of motes already sent belongs to one play; left over, it would hold back the
        // motes of the next.
        emitted_ = 0;
        if (caster_) {
            RaiseDust();
        }
    }

    void RaiseDust() {
        dust_.Order(caster_->Order(-2));
        for (const float around : Circle<4>()) {
            dust_.Emit({.at = caster_->Feet() + Around(around, {0.18f, 0.06f}),
                        .velocity = Offset(0.5f * std::cos(around), 0.05f),
                        .size = 0.34f * S,
                        .life = 0.55f,
                        .color = A(pal.dark, 0.45f),
                        .turn = 50 * around});
        }
    }

    void Tick(float /*dt*/) override {
        // The handle is tested on every tick, before the hand and the draw order are read from it.
        if (!caster_) {
            HideLayers();
        } else if (Key() == "CAST_BLADE_CHARGE") {
            DrawGlint(VfxU::Hand(caster_, face_), caster_->Order(8));
        } else {
            DrawGather(VfxU::Hand(caster_, face_), caster_->Order(8));
        }
    }

    void DrawGlint(Vec3 hand, int order) {
        // With a cast of 1 s the glint starts at 0.55 s, peaks at 0.85 s and ends at 1.08 s,
        // inside the 0.12 s of fade-out.
        const float glint = Pulse(t, 0.55f * castT_, 0.85f * castT_, castT_ + 0.08f);
        tipGlint_.Set({.at = hand + Offset(0.45f * face_, 0.25f),
                       .size = Size(0.55f * glint),
                       .turn = 15,
                       .color = A(pal.hot, glint),
                       .order = order + 3});
    }

    void DrawGather(Vec3 hand, int order) {
        const float charge = Rising({.over = castT_});
        const float fade = Falling({.after = castT_, .over = kFadeOut});
        glow_.Set({.at = hand,
                   .size = Size(0.12f + 0.3f * OutCubic(charge)),
                   .color = A(pal.mid, 0.75f * fade),
                   .order = order});
        // Tightens from 0.55 to 0.3 as the charge grows, and spins one and a half turns a second.
        swirl_.Set({.at = hand,
                    .size = Size(0.5f * (1.1f - 0.5f * charge)),
                    .turn = -540 * t,
                    .color = A(pal.core, 0.45f * charge * fade),
                    .order = order + 1});
        inflow_.Order(order + 2);
        // Emits up to the number due at this charge, for example 12 of 24 at a charge of 0.5, so a
        // long frame catches up. No mote starts once the cast time is over.
        while (t < castT_ && emitted_ < ToInt(kMotes * charge)) {
            DrawInMote(hand, emitted_++);
        }
    }

    void DrawInMote(Vec3 hand, int mote) {
        constexpr float kLife = 0.22f;
        Dice roll(mote, 11);
        const float around = roll.Radians();
        const Vec3 away = Around(around, {1, 0.8f}) * roll(0.35f, 0.6f);
        // Distance divided by life brings the mote to the hand exactly as it dies: 0.44 away needs
        // a speed of 2. This holds because inflow_ sets no drag, and it aims at where the hand was
        // on emission.
        inflow_.Emit({.at = hand + away,
                      .velocity = -away / kLife,
                      .size = 0.045f * S,
                      .life = kLife,
                      .color = A(mote % 3 == 0 ? pal.hot : pal.core, 0.9f)});
    }

    Handle<ZARN_VfxHost> caster_;
    float face_ = 1;
    float castT_ = 0;
    int emitted_ = 0;
    VfxLayer glow_, swirl_, tipGlint_;
    VfxParticles inflow_, dust_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::CastGather(Node& node) {
    return node.Add<ZARN_VfxCastGather>();
}

}  // namespace Orvessa::Keepwright
