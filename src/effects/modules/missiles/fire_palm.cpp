// A palm of fire with a tail of burning smoke.
#include "effects/hooks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/playback/projectile.hpp"

namespace Orvessa::Keepwright {
namespace {

// Each frame Draw sets three sprites along the heading and then pays out the tail, one call of
// Burn for each puff that shed releases. The orders run from ord + 1 for the flames to ord + 5 for
// the embers, so the three sprites sort between the two particle systems.
class ZARN_VfxProjPalm : public ZARN_VfxProjectile {
    void Build() override {
        // At 95 puffs a second and at most 0.34 seconds of life, about 32 flames are alive at
        // once, well below the cap of 90.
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
        EffectHooks::captureShots({.name = "OLD_PALM", .at = Midway(), .count = 14, .maxPer = 4});
    }

    void Draw(Vec3 pos, float dt, int ord) override {
        const float shown = Presence(0.05f);
        // The sine swings the core's size between 0.93 and 1.07 of its base, about six times a
        // second. Only the core throbs; the palm and the crescent keep their sizes.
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
        fire_.Order(ord + 1);
        embers_.Order(ord + 5);
        // The tail is asked for as a rate, so its density does not hang on the frame rate: a frame
        // of 20 ms adds 1.9 puffs. Once the flight is over nothing is added.
        shed.Add(Flying() ? 95 * dt : 0);
        while (const auto puff = shed.Take()) {
            Burn(pos, Dice(*puff, 21));
        }
    }

    // One throw of side sets both where a flame starts across the path and which way it drifts.
    // With side at 0.5 it starts 0.11 off the axis and moves out at 0.4, so the tail widens as it
    // falls behind.
    void Burn(Vec3 pos, Dice roll) {
        const float side = roll(-0.5f, 0.5f);
        fire_.Emit({.at = pos + Ahead(-0.05f, 0.22f * side),
                    .velocity = Ahead(-roll(0.9f, 1.5f), 0.8f * side) + Up(0.25f),
                    .size = roll(0.2f, 0.32f) * S,
                    .life = roll(0.22f, 0.34f),
                    .color = A(Lerp(pal.mid, pal.edge, roll()), 0.95f),
                    .turn = roll.Degrees()});
        // About a third of the puffs also throw an ember, some 33 a second. It reuses side, so it
        // leaves on the same side as its flame.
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

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ProjPalm(Node& node) {
    return node.Add<ZARN_VfxProjPalm>();
}

}  // namespace Orvessa::Keepwright
