// Four beams that meet at the centre of an area, and burst there into rings, drops and mist.
#include "effects/hooks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
namespace {

// Tick runs two phases on one clock. Until kBeamsMeet only the beams move; from then on Splash
// throws the particles a single time, and DrawBurst draws the rings, pillar and flash by an age
// counted from the meeting. The flag burst_ separates the single emission from the drawing that
// repeats each frame.
class ZARN_VfxImpTuTuong : public ZARN_VfxImpact {
    static constexpr float R = 1.15f;  ///< the area's radius, in size units
    static constexpr float kBeamsMeet = 0.16f;

    // The beams use 0.16 s of this, which leaves 0.64 s for the burst. The first ripple needs 0.12
    // + 0.5 = 0.62 s and just fits.
    float Life() const override { return 0.8f; }

    void Build() override {
        pool_ = L({.texture = "dot"});
        rip1_ = L({.texture = "ring", .boost = 1.1f});
        rip2_ = L({.texture = "ring", .boost = 1.1f});
        ring_ = L({.texture = "shock", .boost = 1.2f});
        pillar_ = L({.texture = "pillar", .boost = 1.2f});
        flash_ = L({.texture = "core", .boost = 1.4f});
        beams_ = Layers<4>({.texture = "streak", .boost = 1.4f});
        drops_ = PS({.texture = "dot",
                     .max = 50,
                     .boost = 1.3f,
                     .drag = 0.8f,
                     .gravity = 0.3f,
                     .size = {.death = 0.4f}});
        mist_ = PS(kSmokeBook, {.blend = VfxBlend::Alpha,
                                .max = 14,
                                .drag = 2.5f,
                                .fade = {.alpha = 0.5f, .peakAt = 0.1f},
                                .size = {.birth = 0.6f, .death = 1.5f}});
    }

    void OnPlay() override {
        // Splash runs only while this is false, so a module that is played again would show no
        // drops or mist without the reset.
        burst_ = false;
        EffectHooks::captureShots(
            {.name = "OLD_TUTUONG", .at = at, .count = 24, .every = 2, .maxPer = 2});
    }

    Vec3 Centre() const { return at + Up(0.3f); }

    void Tick(float /*dt*/) override {
        // Called in both phases, because it is also what sets the beams' alpha to 0 once they have
        // met. Behind the early return they would stay on screen.
        DrawBeams();
        if (t < kBeamsMeet) {
            return;
        }
        // The exchange returns the old value and stores true, so the first frame at or after 0.16
        // s emits, even if a long frame jumped past that moment.
        if (!std::exchange(burst_, true)) {
            Splash();
        }
        DrawBurst(t - kBeamsMeet);
    }

    void DrawBeams() {
        for (int i = 0; i < Count(beams_); ++i) {
            // The extra eighth of a circle moves the beams from the axes to the diagonals. The
            // corners lie on an ellipse twice as wide as it is high.
            const Vec3 corner = Around(Circle<4>()[i] + kPi / 4, Vec2(0.9f, 0.45f) * R);
            // The offset from the centre shrinks to nothing as the beams meet, and the angle of
            // -corner keeps each streak pointing inward.
            beams_[i].Set({.at = Centre() + corner * Falling({.over = kBeamsMeet}),
                           .size = Size(0.7f, 0.16f),
                           .turn = VfxU::Ang(-corner),
                           .color = A(pal.hot, t < kBeamsMeet ? 0.9f : 0),
                           .order = OrdFront() + 1});
        }
    }

    void Splash() {
        drops_.Order(OrdFront() + 2);
        // 24 drops fit twice into the pool of 50, as the seven puffs below fit twice into 14.
        for (int i = 0; i < 24; ++i) {
            Dice roll(i, 181);
            const float heading = roll.Radians();
            drops_.Emit({.at = Centre(),
                         .velocity = Fountain(heading, {1, 0.5f}) * roll(0.9f, 2.3f) + Up(1),
                         .size = 0.05f * S,
                         .life = roll(0.5f, 0.7f),
                         .color = pal.core});
        }
        mist_.Order(OrdFront());
        for (const float around : Circle<7>()) {
            mist_.Emit({.at = at + Up(0.1f),
                        .velocity = Around(around, {1.3f, 0.5f}),
                        .size = 0.4f * S,
                        .life = 0.7f,
                        .color = A(Lighten(pal.core, 0.4f), 0.5f),
                        .turn = around * kRadToDeg});
        }
    }

    void DrawBurst(float age) {
        const float shock = OutCubic(age / 0.4f);
        const float light = Pulse(age, 0, 0.05f, 0.3f);
        // The factor 2 makes each ripple last 0.5 s: the first runs from age 0.12 to 0.62, the
        // second starts at 0.24.
        const float first = OutCubic(2 * (age - 0.12f));
        const float second = OutCubic(2 * (age - 0.24f));
        // The ring grows from 0.2 to 1.05 times the area's diameter of 2.3, so it ends slightly
        // outside the area, and fades by the same curve.
        ring_.Set({.at = at,
                   .size = Flat(2 * R * (0.2f + 0.85f * shock)),
                   .color = A(pal.mid, 0.85f * (1 - shock)),
                   .order = OrdGround() + 3});
        pillar_.Set({.at = at + Up(0.6f),
                     .size = Size(0.55f, 1.3f * (0.6f + 0.4f * light)),
                     .color = A(pal.core, 0.7f * light),
                     .order = OrdFront()});
        flash_.Set({.at = Centre(),
                    .size = Size(0.9f),
                    .color = A(pal.hot, 1 - age / 0.12f),
                    .order = OrdFront() + 2});
        // Without the test a ripple that has not started would show at its full alpha of 0.6,
        // since 1 - first is then 1. The second ripple has the same test.
        rip1_.Set({.at = at,
                   .size = Flat(2 * R * (0.3f + 0.8f * first)),
                   .color = A(pal.core, first > 0 ? 0.6f * (1 - first) : 0),
                   .order = OrdGround() + 2});
        rip2_.Set({.at = at,
                   .size = Flat(2 * R * (0.2f + 0.7f * second)),
                   .color = A(pal.hot, second > 0 ? 0.45f * (1 - second) : 0),
                   .order = OrdGround() + 2});
        pool_.Set({.at = at,
                   .size = Size(2.6f, 1.2f) * R,
                   .color = A(pal.mid, 0.35f * (1 - age / 0.6f)),
                   .order = OrdGround()});
    }

    VfxLayer pool_, rip1_, rip2_, ring_, pillar_, flash_;
    std::array<VfxLayer, 4> beams_;
    VfxParticles drops_, mist_;
    bool burst_ = false;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ImpTuTuong(Node& node) {
    return node.Add<ZARN_VfxImpTuTuong>();
}

}  // namespace Orvessa::Keepwright
