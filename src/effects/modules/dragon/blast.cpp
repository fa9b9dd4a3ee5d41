// Where the dragon strikes: an explosion, rings, a ring of flames and a scorch mark.
#include "effects/modules/kinds.hpp"
#include "effects/playback/impact.hpp"

namespace Orvessa::Keepwright {
namespace {

// Embers and flames are emitted once in OnPlay. The layers and the two flip books are worked out
// afresh from `t` on each tick, so drawing keeps no state of its own between ticks.
class ZARN_VfxImpDragon : public ZARN_VfxImpact {
    // A fixed colour, so the scorch stays dark whatever the profile's palette.
    static constexpr Color kSoot{0.12f, 0.07f, 0.04f, 1};

    // The scorch mark fades last and reaches zero at 0.6 + 0.7 = 1.3 s. The longest flame lives
    // 1.1 s.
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

    void OnPlay() override {
        // In front of everything else. Behind the embers come the flash at +5, the explosions at
        // +3 and +2, and the flames at +1.
        embers_.Order(OrdFront() + 6);
        for (int i = 0; i < 34; ++i) {
            Dice roll(i, 221);
            const float heading = roll.Radians();
            // The second component is 0.7 of the first, so a speed of 2 gives 2 and 1.4. The lift
            // of 0.5 is then the same for each ember.
            const float speed = roll(1.2f, 3.6f);
            embers_.Emit({.at = at + Up(0.45f),
                          .velocity = Fountain(heading, {speed, 0.7f * speed}) + Up(0.5f),
                          .size = roll(0.05f, 0.09f) * S,
                          .life = roll(0.4f, 0.9f),
                          .color = roll.Chance(0.4f) ? pal.hot : pal.core});
        }
        flames_.Order(OrdFront() + 1);
        // One set of dice for the whole ring, so the rolls run on from flame to flame. Made inside
        // the loop with this same seed, it would give seven equal flames.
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
        const float flash = Falling({.over = 0.1f});
        // Both explosions are transparent from 0.6 s on, when the first book has played only 0.6 /
        // 0.85, or about 71 percent, of its pictures.
        const float fire = Falling({.after = 0.38f, .over = 0.22f});
        flash_.Set({.at = centre,
                    .size = Size(1.3f * (0.6f + 0.4f * flash)),
                    .color = A(pal.hot, flash),
                    .order = OrdFront() + 5});
        boom_.Set(
            t / 0.85f,
            {.at = centre, .size = Size(1.9f), .color = A(kWhite, fire), .order = OrdFront() + 3});
        // The same book once more, 0.08 s later, smaller, turned, and shifted along the direction
        // of the hit, so the two don't look like one picture drawn twice.
        boom2_.Set((t - 0.08f) / 0.8f, {.at = centre + Offset(0.3f * dir.x, 0.1f),
                                        .size = Size(1.3f),
                                        .turn = 40,
                                        .color = A(kWhite, 0.9f * fire),
                                        .order = OrdFront() + 2});
    }

    void DrawGround() {
        // The first ring grows from 0.4 to 2.8 in 0.4 s. The second starts 0.08 s later and grows
        // from 0.3 to 3.3, until 0.63 s. Each fades by the same curve that widens it.
        const float first = OutCubic(t / 0.4f);
        const float second = OutCubic((t - 0.08f) / 0.55f);
        ring1_.Set({.at = at + Up(0.04f),
                    .size = Size(1, 0.48f) * (0.4f + 2.4f * first),
                    .color = A(pal.mid, 0.85f * (1 - first)),
                    .order = OrdGround() + 2});
        // Before 0.08 s the second ring hasn't begun to grow, and `1 - second` would show it small
        // and at full strength. The test keeps it hidden until then.
        ring2_.Set({.at = at + Up(0.04f),
                    .size = Size(1, 0.48f) * (0.3f + 3 * second),
                    .color = A(pal.core, t > 0.08f ? 0.8f * (1 - second) : 0),
                    .order = OrdGround() + 3});
        pool_.Set({.at = at,
                   .size = Size(3.2f, 1.2f),
                   .color = A(pal.mid, 0.5f * Falling({.over = 0.6f})),
                   .order = OrdGround() + 1});
        // The product gives a quick rise in 0.1 s, a hold until 0.6 s, and a slow fall to the end
        // of the life.
        const float burnt = Rising({.over = 0.1f}) * Falling({.after = 0.6f, .over = 0.7f});
        scorch_.Set({.at = at,
                     .size = Size(1.9f, 0.7f),
                     .color = A(kSoot, 0.5f * burnt),
                     .order = OrdGround()});
    }

    // The flip books are made directly and not through L or PS, so they are switched off here by
    // hand.
    void OnRelease() override {
        boom_.Off();
        boom2_.Off();
    }

    VfxLayer scorch_, pool_, ring1_, ring2_, flash_;
    VfxFlip boom_, boom2_;
    VfxParticles flames_, embers_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ImpDragon(Node& node) {
    return node.Add<ZARN_VfxImpDragon>();
}

}  // namespace Orvessa::Keepwright
