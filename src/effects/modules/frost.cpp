// What frost does to its target: pillars that shoot up around it, and a hand of water that freezes.
#include "effects/hooks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/modules/nga_mi_vfx.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
using namespace ZARN_NgaMiVfx;
namespace {

// Proportions of one pillar. The height is a factor on the common height in DrawPillar, and it
// also sets the width slightly.
struct PillarShape {
    float height;
    float tilt;  ///< degrees
    // The small crystal at its side.
    float sideTilt;
    // Has the same sign as sideTilt in every entry, so the side crystal leans the same way
    // relative to the side it stands on.
    float sideOffset;
};

// The length of this table sets the size of pillars_, but Tick places the feet with Circle<4>, so
// a change in the number of entries needs a change there as well.
constexpr std::array<PillarShape, 4> kShapes{{
    {.height = 1.12f, .tilt = -5, .sideTilt = 28, .sideOffset = 0.16f},
    {.height = 0.86f, .tilt = 7, .sideTilt = -24, .sideOffset = -0.15f},
    {.height = 1, .tilt = -3, .sideTilt = -30, .sideOffset = -0.17f},
    {.height = 0.94f, .tilt = 4, .sideTilt = 22, .sideOffset = 0.14f},
}};

/// Four pillars of ice that shoot up around the target, one after another, and break.
class ZARN_VfxImpIcePillars : public ZARN_VfxImpact {
    struct Pillar {
        VfxLayer body, glow, burst, side;
        // Set once this pillar has thrown its shards, so that it throws them only once in a play.
        bool broke = false;
    };

    float Life() const override { return 1.15f; }

    void Build() override {
        std::string_view tall = "@NM_ICE_PILLAR";
        std::string_view small = "@NM_ICE_PILLAR_B";
        for (Pillar& pillar : pillars_) {
            pillar = {.body = L({.texture = tall, .blend = VfxBlend::Alpha}),
                      .glow = L({.texture = tall, .boost = 1.1f}),
                      .burst = L({.texture = "@NM_SHARDS", .boost = 1.2f}),
                      .side = L({.texture = small, .blend = VfxBlend::Alpha})};
            // Swapping after each pillar alternates the pictures: the first and third have the
            // tall one as body and the small one at the side, the second and fourth the reverse.
            std::swap(tall, small);
        }
        ripple_ = L({.texture = "@NM_RIPPLE"});
        frost_ = L({.texture = "@NM_MIST", .blend = VfxBlend::Alpha});
        flash_ = L({.texture = "core", .boost = 1.2f});
        shards_ = PS({.texture = "@NM_SPEAR",
                      .max = 40,
                      .boost = 1.2f,
                      .stretch = true,
                      .drag = 2.5f,
                      .gravity = -2,
                      .size = {.death = 0.5f}});
    }

    void OnPlay() override {
        // Without this a replayed module would show the bursts but throw no shards.
        for (Pillar& pillar : pillars_) {
            pillar.broke = false;
        }
        shards_.Order(OrdFront() + 5);
        EffectHooks::captureShots(
            {.name = "NM_PILLARS", .at = at, .count = 24, .every = 2, .maxPer = 2});
    }

    void Tick(float /*dt*/) override {
        // Grows over 0.2 s, holds, and falls from 0.75 s to zero at 1.1 s, just before Life() ends
        // at 1.15 s.
        const float frozen = Rising({.over = 0.2f}) * Falling({.after = 0.75f, .over = 0.35f});
        // Grows from 0.34 to 1.7 in 0.6 s, then keeps that size while it goes on fading until 0.9
        // s.
        ripple_.SetGround({.at = at,
                           .size = Flat(0.85f * (0.4f + 1.6f * OutCubic(t / 0.6f))),
                           .turn = 25 * t,
                           .color = A(ICE_CORE, 0.6f * Falling({.over = 0.9f})),
                           .order = OrdGround()});
        frost_.SetGround({.at = at,
                          .size = Flat(1.87f),
                          .color = A(ICE_MID, 0.3f * frozen),
                          .order = OrdGround() + 1});
        flash_.Set({.at = at + Up(0.3f),
                    .size = Size(0.8f),
                    .color = A(ICE_CORE, 0.6f * Falling({.over = 0.1f})),
                    .order = OrdFront() + 2});
        for (int i = 0; i < Count(pillars_); ++i) {
            // The eighth of a turn puts the feet on the diagonals, and the halved vertical radius
            // flattens their circle into one lying on the ground.
            const Vec3 foot = at + Around(Circle<4>()[i] + kPi / 4, {0.85f, 0.425f});
            // Feet higher than the target count as behind it and take the ground order; the others
            // are drawn in front, so the target stands among the pillars.
            const int order = foot.y > at.y ? OrdGround() : OrdFront();
            DrawPillar(i, foot, order);
            DrawBreak(i, foot, order);
        }
    }

    // From 0.62 s for the first pillar to 0.71 s for the last, so they break in the order in which
    // they rose.
    static float BreaksAt(int pillar) { return 0.62f + 0.03f * static_cast<float>(pillar); }

    void DrawPillar(int i, Vec3 foot, int order) {
        const PillarShape& shape = kShapes[i];
        // Pillars start 0.04 s apart and take 0.18 s to rise, so the last one stands at 0.3 s,
        // long before the first breaks.
        const float age = t - 0.04f * static_cast<float>(i);
        const float risen = E01(age / 0.18f);
        // Zero at both ends of the rise, so the pillar still settles at its exact height. In
        // between it carries the pillar past that height: at risen 0.8 the sum is about 0.992 +
        // 0.035, or 1.027.
        const float overshoot = 0.06f * std::sin(kPi * risen);
        const float height = 0.95f * shape.height * (OutCubic(risen) + overshoot);
        // The width follows the shape's final height and not the current one, so a pillar keeps
        // its width while it shoots up. Heights of 1.12 and 0.86 give widths of about 0.284 and
        // 0.26.
        const Vec2 size = Size(0.3f * (0.85f + 0.3f * (shape.height - 0.8f)), height);
        const float shown = E01(age / 0.03f) * Falling({.after = BreaksAt(i), .over = 0.06f});

        Pillar& pillar = pillars_[i];
        // The centre moves up by half the current height, which keeps the foot in place as the
        // pillar grows.
        pillar.body.Set({.at = foot + Up(height / 2),
                         .size = size,
                         .turn = shape.tilt,
                         .color = A(ICE_MID, 0.92f * shown),
                         .order = order + 3});
        pillar.glow.Set({.at = foot + Up(height / 2),
                         .size = size * Vec2(1.05f, 1.02f),
                         .turn = shape.tilt,
                         .color = A(ICE_CORE, 0.38f * shown),
                         .order = order + 4});
        // This crystal is 0.46 of the pillar's height, and its centre lies at 0.42 of its own
        // height instead of half, so its base sinks a little into the ground. It fades in 0.05 s
        // after the pillar starts.
        pillar.side.Set({.at = foot + Offset(shape.sideOffset, 0.42f * 0.46f * height),
                         .size = size * Vec2(0.62f, 0.46f),
                         .turn = shape.sideTilt,
                         .color = A(ICE_MID, 0.85f * shown * E01((age - 0.05f) / 0.05f)),
                         .order = order + 2});
    }

    void DrawBreak(int i, Vec3 foot, int order) {
        if (t < BreaksAt(i)) {
            return;
        }
        const auto place = static_cast<float>(i);
        const float spread = Rising({.after = BreaksAt(i), .over = 0.18f});
        pillars_[i].burst.Set({.at = foot + Up(0.5f * kShapes[i].height),
                               .size = Size(0.3f + 0.6f * spread),
                               .turn = 40 * place,
                               .color = A(ICE_MID, 0.9f * (1 - spread)),
                               .order = order + 4});
        // The burst above is redrawn on every tick after the break, whereas the shards below must
        // be emitted only on the first.
        if (std::exchange(pillars_[i].broke, true)) {
            return;
        }
        // Six shards for each of four pillars make 24, within the 40 that shards_ may hold. Adding
        // the pillar's index turns each set by one more radian, so the breaks do not look alike.
        for (const float around : Circle<6>()) {
            shards_.Emit({.at = foot + Up(0.5f),
                          .velocity = Around(around + place, {1.2f, 0.6f}) + Up(0.8f),
                          .size = 0.18f * S,
                          .life = 0.4f,
                          .color = ICE_CORE});
        }
    }

    std::array<Pillar, kShapes.size()> pillars_;
    VfxLayer ripple_, frost_, flash_;
    VfxParticles shards_;
};

/// A hand of water that forms, swings in, and bursts into a frozen splash.
class ZARN_VfxImpFrostShatter : public ZARN_VfxImpact {
    static constexpr float FORM = 0.14f;  ///< the age at which the hand has formed
    static constexpr float HIT = 0.42f;   ///< and at which it strikes
    static constexpr Color kShadow{0.03f, 0.07f, 0.12f, 1};

    struct HandSet {
        VfxLayer hand, glow, ghost1, ghost2;
    };

    float Life() const override { return 1.1f; }

    // The glow and both ghosts reuse the hand's own texture, so their outlines match it.
    HandSet BuildHand(std::string_view texture) {
        return {.hand = L({.texture = texture, .blend = VfxBlend::Alpha}),
                .glow = L({.texture = texture, .boost = 1.15f}),
                .ghost1 = L({.texture = texture}),
                .ghost2 = L({.texture = texture})};
    }

    void Build() override {
        setR_ = BuildHand("@NM_WATER_HAND");
        setL_ = BuildHand("@NM_WATER_HAND_L");
        shadow_ = L({.texture = "@NM_MIST", .blend = VfxBlend::Alpha});
        crown_ = L({.texture = "@NM_SPLASH", .boost = 1.15f});
        ring_ = L({.texture = "@NM_RIPPLE"});
        flash_ = L({.texture = "core", .boost = 1.4f});
        patch_ = L({.texture = "@NM_MIST", .blend = VfxBlend::Alpha});
        drops_ = PS({.texture = "dot",
                     .max = 40,
                     .boost = 1.3f,
                     .drag = 1.1f,
                     .gravity = -2,
                     .size = {.death = 0.4f}});
        glints_ = PS({.texture = "@NM_SPARKLE",
                      .max = 16,
                      .boost = 1.3f,
                      .drag = 0.6f,
                      .gravity = -0.1f,
                      .size = {.death = 0.2f}});
    }

    void OnPlay() override {
        // Both the strike flag and the drip counter must be cleared here, or a replay would skip
        // the strike and carry over part of a drop.
        hit_ = false;
        dripping_.Reset();
        drops_.Order(OrdFront() + 5);
        glints_.Order(OrdFront() + 6);
        EffectHooks::captureShots(
            {.name = "NM_SHATTER", .at = at, .count = 22, .every = 2, .maxPer = 2});
    }

    // Depends on the time alone, so DrawHand can ask for earlier positions to place the ghosts.
    // The hand moves from 1.6 before the target to 0.15 before it, fastest at first: at 0.28 s,
    // half the swing, it has covered 0.875 of the way and is about 0.33 off.
    Vec3 HandPos(float time) const {
        const Vec3 windUp = at - dir * (1.6f * S) + Up(0.75f);
        const Vec3 strike = at - dir * (0.15f * S) + Up(0.55f);
        return Lerp(windUp, strike, OutCubic(InverseLerp(FORM, HIT, time)));
    }

    void Tick(float dt) override {
        // Runs before the early return below, because the hand is also needed after the strike,
        // when it squashes and fades. Thrusts to the left use the other texture set.
        DrawHand(dir.x < 0 ? setL_ : setR_);
        // Drips only during the swing: 0.28 s at 45 a second gives about 13 drops. With the 16 of
        // Strike that stays under the limit of 40 in drops_.
        dripping_.Add(t > FORM && t < HIT ? 45 * dt : 0);
        while (const auto drop = dripping_.Take()) {
            Dice roll(*drop, 81);
            drops_.Emit({.at = HandPos(t) - dir * (0.4f * S) + Up(roll(-0.3f, 0.3f)),
                         .velocity = Offset(roll(-0.4f, 0.4f), roll(0.4f, 1)) - dir * (0.6f * S),
                         .size = roll(0.04f, 0.07f) * S,
                         .life = 0.4f,
                         .color = A(ICE_CORE, 0.95f)});
        }
        if (t < HIT) {
            return;
        }
        // The first tick at or after HIT throws the particles, however late it comes; later ticks
        // find the flag set.
        if (!std::exchange(hit_, true)) {
            Strike();
        }
        DrawSplash(t - HIT);
    }

    void DrawHand(HandSet& set) {
        // Taking the absolute x keeps the angle within 90 degrees either way, so after the factor
        // the hand tilts by 31.5 degrees at most and never turns upside down.
        const float tilt = 0.35f * VfxU::Ang({std::abs(dir.x), dir.y, 0});
        const float formed = OutCubic(t / FORM);
        const float shown = formed * Falling({.after = HIT, .over = 0.12f});
        // The argument is negative until the strike, so this relies on OutCubic staying at 0 below
        // zero. From HIT on, the hand flattens within 0.08 s from 1.3 by 1 to about 1.53 by 0.78.
        const float squash = OutCubic((t - HIT) / 0.08f);
        const Vec2 size =
            Size(1.3f * (1 + 0.18f * squash), 1 - 0.22f * squash) * (0.55f + 0.45f * formed);
        // The ghosts stay 0.04 s beyond the strike, since they show where the hand was 0.05 and
        // 0.1 s earlier and are still catching up.
        const float ghosts = t > FORM && t < 0.46f ? 1 : 0;
        const Vec3 pos = HandPos(t);
        set.hand.Set({.at = pos,
                      .size = size,
                      .turn = tilt,
                      .color = A(ICE_MID, 0.88f * shown),
                      .order = OrdFront() + 3});
        set.glow.Set({.at = pos,
                      .size = size * 1.04f,
                      .turn = tilt,
                      .color = A(ICE_CORE, shown * (0.3f + 0.05f * std::sin(40 * t))),
                      .order = OrdFront() + 4});
        set.ghost1.Set({.at = HandPos(t - 0.05f),
                        .size = size * 0.97f,
                        .turn = tilt,
                        .color = A(ICE_MID, 0.3f * ghosts),
                        .order = OrdFront() + 2});
        set.ghost2.Set({.at = HandPos(t - 0.1f),
                        .size = size * 0.93f,
                        .turn = tilt,
                        .color = A(ICE_DEEP, 0.18f * ghosts),
                        .order = OrdFront() + 1});
        // Follows the hand sideways but takes only a quarter of its height above the strike height
        // of 0.55, so the shadow stays near the ground and meets the target's level as the hand
        // lands.
        shadow_.SetGround({.at = {pos.x, at.y + (pos.y - at.y - 0.55f * S) / 4, at.z},
                           .size = Size(0.9f, 0.36f),
                           .color = A(kShadow, 0.3f * shown),
                           .order = OrdGround()});
    }

    void Strike() {
        for (int i = 0; i < 16; ++i) {
            Dice roll(i, 85);
            // Steps of 10 degrees with a random 10 to 18 added spread the drops from 10 to at most
            // 168 degrees, a fan that opens upwards without large gaps.
            const float degrees = static_cast<float>(10 * i) + roll(10, 18);
            drops_.Emit({.at = at + Up(0.45f),
                         .velocity = Around(degrees * kDegToRad, {roll(1.2f, 2), roll(1.4f, 2.2f)}),
                         .size = roll(0.05f, 0.09f) * S,
                         .life = 0.55f,
                         .color = ICE_CORE});
        }
        for (int i = 0; i < 8; ++i) {
            Dice roll(i, 91);
            // The halved vertical radius lays the glints out on the ground around the target.
            const Vec3 out = Around(roll.Radians(), {1, 0.5f});
            glints_.Emit({.at = at + out * roll(0.3f, 1.2f),
                          .velocity = Up(0.35f),
                          .size = 0.12f * S,
                          .life = 0.7f});
        }
    }

    // Two clocks meet here: age counts from the strike, but Falling works on the module's own
    // time. That is why the flash and crown ramps add HIT, while the patch's 0.75 is already
    // module time and ends at 1.1 s, together with Life().
    void DrawSplash(float age) {
        const float risen = OutCubic(age / 0.22f);
        const float spread = OutCubic(2 * age);
        const float frozen = E01(age / 0.15f) * Falling({.after = 0.75f, .over = 0.35f});
        flash_.Set({.at = at + Up(0.45f),
                    .size = Size(0.7f),
                    .color = A(ICE_CORE, 0.6f * Falling({.after = HIT, .over = 0.08f})),
                    .order = OrdFront() + 6});
        // Opens in 0.22 s, holds its strength until 0.6 s and has gone at 0.9 s.
        crown_.Set({.at = at + Up(0.5f),
                    .size = Size(0.6f + 0.9f * risen, 0.5f + 0.7f * risen),
                    .color = A(ICE_MID, 0.9f * Falling({.after = HIT + 0.18f, .over = 0.3f})),
                    .order = OrdFront() + 5});
        ring_.SetGround({.at = at,
                         .size = Flat(0.4f + 1.8f * spread),
                         .turn = 20 * age,
                         .color = A(ICE_CORE, 0.6f * (1 - spread)),
                         .order = OrdGround() + 1});
        patch_.SetGround({.at = at,
                          .size = Flat(2.2f),
                          .color = A(ICE_MID, 0.3f * frozen),
                          .order = OrdGround()});
    }

    HandSet setR_, setL_;
    VfxLayer shadow_, crown_, ring_, flash_, patch_;
    VfxParticles drops_, glints_;
    VfxRate dripping_;
    // Cleared in OnPlay and set on the first tick at or after HIT.
    bool hit_ = false;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ImpIcePillars(Node& node) {
    return node.Add<ZARN_VfxImpIcePillars>();
}

Handle<ZARN_VfxModule> VfxKinds::ImpFrostShatter(Node& node) {
    return node.Add<ZARN_VfxImpFrostShatter>();
}

}  // namespace Orvessa::Keepwright
