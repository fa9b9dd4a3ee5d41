// An ice shard with two splinters beside it, leaving mist and snow.
#include "effects/hooks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/playback/projectile.hpp"

namespace Orvessa::Keepwright {
namespace {

// DrawShards places the six sprites and Chill sheds the mist and snow, both from the position that
// Draw is given. The mist sorts at ord - 1, under the glow, and the snow at ord + 4, over the
// highlight, so new layers have to fit between these two.
class ZARN_VfxProjIce : public ZARN_VfxProjectile {
    void Build() override {
        pool_ = L({.texture = "dot"});
        glow_ = L({.texture = "core", .boost = 1.1f});
        // The splinters and the shard use the same picture, and their sizes alone make them look
        // like different pieces.
        for (VfxLayer* ice : {&leftSplinter_, &rightSplinter_, &shard_}) {
            *ice = L({.texture = "shard", .blend = VfxBlend::Alpha});
        }
        // The shard's picture once more, boosted and squeezed to a height of 0.15, which gives a
        // bright streak along the middle of the shard.
        shardHi_ = L({.texture = "shard", .boost = 1.4f});
        // At 34 puffs a second and half a second of life about 17 are alive at once, so the cap of
        // 50 leaves ample room.
        mist_ = PS(kSmokeBook, {.blend = VfxBlend::Alpha,
                                .max = 50,
                                .drag = 2,
                                .fade = {.alpha = 0.6f, .peakAt = 0.1f},
                                .size = {.birth = 0.5f, .death = 1.5f}});
        snow_ = PS({.texture = "snow",
                    .max = 60,
                    .boost = 1.4f,
                    .drag = 1.5f,
                    .gravity = 0.03f,
                    .size = {.death = 0.4f}});
    }

    void OnLaunch() override {
        EffectHooks::captureShots({.name = "OLD_NM96", .at = Midway(), .count = 20, .maxPer = 3});
    }

    void Draw(Vec3 pos, float dt, int ord) override {
        DrawShards(pos, ord);
        mist_.Order(ord - 1);
        snow_.Order(ord + 4);
        // A frame of 20 ms adds 0.68 of a puff, so at such a rate some frames shed nothing. The
        // loop takes however many are due, which also covers a long frame that owes several.
        shed.Add(Flying() ? 34 * dt : 0);
        while (const auto puff = shed.Take()) {
            Chill(pos, Dice(*puff, 51));
        }
    }

    void DrawShards(Vec3 pos, int ord) {
        // One value scales the alpha of all six sprites, so the glow on the ground comes and goes
        // together with the ice.
        const float shown = Presence(0.04f);
        // The ice is a lightened form of the palette's core colour, so it still follows the
        // profile that is in use.
        const Color ice = Lighten(pal.core, 0.35f);
        pool_.Set(GroundGlow(pos, Size(1.4f, 0.5f), A(pal.mid, 0.3f * shown)));
        glow_.Set({.at = pos - Ahead(0.1f),
                   .size = Size(1.3f, 0.65f),
                   .turn = angle,
                   .color = A(pal.mid, 0.65f * shown),
                   .order = ord});
        // The splinters sit 0.1 to either side of the path and are turned by 14 degrees in
        // opposite directions. Their sizes, alphas and distances behind the centre differ
        // slightly, so that the pair does not look mirrored.
        leftSplinter_.Set({.at = pos + Ahead(-0.26f, 0.1f),
                           .size = Size(0.62f, 0.18f),
                           .turn = angle + 14,
                           .color = A(ice, 0.85f * shown),
                           .order = ord + 1});
        rightSplinter_.Set({.at = pos + Ahead(-0.3f, -0.1f),
                            .size = Size(0.55f, 0.16f),
                            .turn = angle - 14,
                            .color = A(ice, 0.8f * shown),
                            .order = ord + 1});
        shard_.Set({.at = pos,
                    .size = Size(1.45f, 0.42f),
                    .turn = angle,
                    .color = A(ice, 0.95f * shown),
                    .order = ord + 2});
        shardHi_.Set({.at = pos + Ahead(0.1f),
                      .size = Size(1, 0.15f),
                      .turn = angle,
                      .color = A(pal.hot, 0.85f * shown),
                      .order = ord + 3});
    }

    // Both kinds of particle start behind the centre, so that they do not cover the shard. The
    // mist also drifts backwards, while the snow sinks straight down.
    void Chill(Vec3 pos, Dice roll) {
        mist_.Emit({.at = pos + Ahead(-0.4f, roll(-0.1f, 0.1f)),
                    .velocity = Up(0.1f) - Ahead(0.25f),
                    .size = roll(0.22f, 0.34f) * S,
                    .life = 0.5f,
                    .color = A(Lighten(pal.core, 0.5f), 0.45f),
                    .turn = roll.Degrees()});
        // Six puffs in ten bring a snowflake, which makes about 20 flakes a second.
        if (roll.Chance(0.6f)) {
            snow_.Emit({.at = pos + Ahead(-0.3f, roll(-0.175f, 0.175f)),
                        .velocity = Up(-0.12f),
                        .size = roll(0.06f, 0.1f) * S,
                        .life = 0.6f,
                        .color = pal.hot,
                        .turn = roll.Degrees()});
        }
    }

    VfxLayer pool_, glow_, leftSplinter_, rightSplinter_, shard_, shardHi_;
    VfxParticles mist_, snow_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ProjIce(Node& node) {
    return node.Add<ZARN_VfxProjIce>();
}

}  // namespace Orvessa::Keepwright
