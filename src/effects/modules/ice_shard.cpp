// The shard of ice: its flight, and the crystals where it strikes.
#include "effects/hooks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
namespace {

/// An ice shard with two splinters beside it, leaving mist and snow.
class ZARN_VfxProjIce : public ZARN_VfxProjectile {
    void Build() override {
        pool_ = L({.texture = "dot"});
        glow_ = L({.texture = "core", .boost = 1.1f});
        // The three start out alike. Only the size, tilt and opacity given in DrawShards tell the
        // splinters from the shard.
        for (VfxLayer* ice : {&leftSplinter_, &rightSplinter_, &shard_}) {
            *ice = L({.texture = "shard", .blend = VfxBlend::Alpha});
        }
        shardHi_ = L({.texture = "shard", .boost = 1.4f});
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

    // Poses the sprites first, then tops up the trail. The sprites in the air take the orders from
    // ord to ord + 3, so the mist at ord - 1 lies behind them and the snow at ord + 4 in front.
    void Draw(Vec3 pos, float dt, int ord) override {
        DrawShards(pos, ord);
        mist_.Order(ord - 1);
        snow_.Order(ord + 4);
        // At 60 frames a second 34 * dt is about 0.57 of a puff, so some frames emit nothing. Once
        // the flight is over it adds 0 and the trail stops growing, though this still runs.
        shed.Add(Flying() ? 34 * dt : 0);
        while (const auto puff = shed.Take()) {
            Chill(pos, Dice(*puff, 51));
        }
    }

    void DrawShards(Vec3 pos, int ord) {
        // A factor in the opacity of every layer here, so that the whole shard appears and goes as
        // one.
        const float shown = Presence(0.04f);
        const Color ice = Lighten(pal.core, 0.35f);
        pool_.Set(GroundGlow(pos, Size(1.4f, 0.5f), A(pal.mid, 0.3f * shown)));
        glow_.Set({.at = pos - Ahead(0.1f),
                   .size = Size(1.3f, 0.65f),
                   .turn = angle,
                   .color = A(pal.mid, 0.65f * shown),
                   .order = ord});
        // Both splinters lie a little behind the middle of the shard, one to each side, and are
        // tilted 14 degrees in opposite directions. Their sizes and offsets differ slightly, so
        // they are not mirror images.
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

    // One puff of the trail: mist each time, snow in about six cases of ten. At 34 puffs a second
    // and 0.5 s of life some 17 mists are alive at once, and about 12 snowflakes, so neither comes
    // near its maximum. A higher rate or a longer life has to be checked against those limits.
    void Chill(Vec3 pos, Dice roll) {
        mist_.Emit({.at = pos + Ahead(-0.4f, roll(-0.1f, 0.1f)),
                    .velocity = Up(0.1f) - Ahead(0.25f),
                    .size = roll(0.22f, 0.34f) * S,
                    .life = 0.5f,
                    .color = A(Lighten(pal.core, 0.5f), 0.45f),
                    .turn = roll.Degrees()});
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

/// Seven crystals that spring up around the hit, hold, and shatter over a patch of frost.
class ZARN_VfxImpIce : public ZARN_VfxImpact {
    // The frost fades last of the layers, at 0.4 + 0.45 = 0.85 s, just inside this.
    float Life() const override { return 0.9f; }

    void Build() override {
        pool_ = L({.texture = "dot"});
        frost_ = L({.texture = "@NM_MIST", .blend = VfxBlend::Alpha});
        crys_ = Layers<7>({.texture = "shard", .blend = VfxBlend::Alpha});
        flash_ = L({.texture = "core", .boost = 1.4f});
        shards_ = PS({.texture = "shard",
                      .blend = VfxBlend::Alpha,
                      .max = 50,
                      .stretch = true,
                      .drag = 3.5f,
                      .gravity = 0.25f,
                      .size = {.death = 0.6f}});
        mist_ = PS(kSmokeBook, {.blend = VfxBlend::Alpha,
                                .max = 14,
                                .drag = 2.5f,
                                .fade = {.alpha = 0.6f, .peakAt = 0.1f},
                                .size = {.birth = 0.6f, .death = 1.5f}});
    }

    void OnPlay() override {
        // Without this a second play would never shatter, since Tick leaves the flag set.
        broke_ = false;
        mist_.Order(OrdFront());
        // Seven puffs leave evenly spaced, faster sideways than up and down, so the cloud spreads
        // as a flat ring. They take half of the 14 places in the system.
        for (const float around : Circle<7>()) {
            mist_.Emit({.at = at + Up(0.42f),
                        .velocity = Around(around, {0.8f, 0.3f}) + Up(0.1f),
                        .size = 0.42f * S,
                        .life = 0.75f,
                        .color = A(Lighten(pal.core, 0.5f), 0.6f),
                        .turn = around * kRadToDeg});
        }
    }

    // The crystals are full-grown at 0.1 s, begin to fade at 0.32 s and are gone at 0.4 s. The
    // shards burst out halfway through that fade, which hides the change from one to the other.
    void Tick(float /*dt*/) override {
        flash_.Set({.at = at + Up(0.42f),
                    .size = Size(0.9f),
                    .color = A(pal.hot, Falling({.over = 0.12f})),
                    .order = OrdFront() + 3});
        for (int i = 0; i < Count(crys_); ++i) {
            DrawCrystal(i);
        }
        // The exchange sets the flag and returns its old value, so the burst comes once in a play,
        // on the first tick at or after 0.36 s, however long the frame was. Before that time the
        // flag is not touched.
        if (t >= 0.36f && !std::exchange(broke_, true)) {
            Shatter();
        }
        // The patch grows from 0.5 to 1.7 times its base size in 0.4 s, and only then begins to
        // fade. It is one step above the pool, which has the same ground order without the + 1.
        frost_.SetGround(
            {.at = at + Up(0.04f),
             .size = Size(1, 0.48f) * (0.5f + 1.2f * OutCubic(t / 0.4f)),
             .color = A(Lighten(pal.mid, 0.4f), 0.55f * Falling({.after = 0.4f, .over = 0.45f})),
             .order = OrdGround() + 1});
        pool_.Set({.at = at,
                   .size = Size(2.4f, 0.9f),
                   .color = A(pal.mid, 0.35f * Falling({.over = 0.6f})),
                   .order = OrdGround()});
    }

    // Shared by the crystals and their shards, so that the pieces match what they broke from.
    Color Ice() const { return Lighten(pal.core, 0.3f); }

    void DrawCrystal(int i) {
        const float grown = OutCubic(t / 0.1f);
        // Fans the crystals out from 25 to 155 degrees, with 6 degrees added or taken in turn so
        // that the gaps are uneven: the first stands at 31, the second at about 40.7, the last at
        // 161. The divisor is the number of crystals less one and has to change with it.
        const float turn = Lerp(25, 155, static_cast<float>(i) / 6) + (i % 2 == 0 ? 6.0f : -6.0f);
        // The remainder runs 0, 2, 4, 1, 3, 0, 2 over the seven, which gives full lengths between
        // 0.55 and 0.75 in no visible order.
        const float length = grown * (0.55f + 0.05f * static_cast<float>(37 * i % 5));
        const float fromCentre = 1.3f * (0.28f + 0.1f * static_cast<float>(i % 3));
        // Crystals 0, 3 and 6, which are also the closest to the centre, stand in front; the
        // others are sorted from the height of the hit on screen.
        const bool inFront = i % 3 == 0;
        // Adding half the length to the distance moves the middle outwards as the crystal grows,
        // so its root stays where it is.
        crys_[i].Set(
            {.at = at + Around(turn * kDegToRad, Vec2(fromCentre, 0.1f) + length / 2) - Up(0.05f),
             .size = Size(length, 0.2f * grown),
             .turn = turn,
             .color = A(Ice(), 0.95f * Falling({.after = 0.32f, .over = 0.08f})),
             .order = inFront ? OrdFront() + 2 : VfxU::Ord(at.y + 0.1f, -3)});
    }

    // Throws 18 shards, drawn above the flash and the front crystals. Tick calls it once in a
    // play.
    void Shatter() {
        shards_.Order(OrdFront() + 4);
        for (int i = 0; i < 18; ++i) {
            Dice roll(i, 101);
            // Half a turn only, with some lift added, so no shard starts out downwards.
            const Vec3 heading = Around(roll(0, kPi), {1, 0.9f}) + Up(0.2f);
            shards_.Emit({.at = at + Up(0.35f),
                          .velocity = heading * roll(1.2f, 2.6f),
                          .size = roll(0.1f, 0.17f) * S,
                          .life = roll(0.3f, 0.55f),
                          .color = Ice(),
                          .turn = roll.Degrees()});
        }
    }

    VfxLayer pool_, frost_, flash_;
    std::array<VfxLayer, 7> crys_;
    VfxParticles shards_, mist_;
    // Whether the shards of this play have been thrown; cleared in OnPlay and set in Tick.
    bool broke_ = false;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ProjIce(Node& node) {
    return node.Add<ZARN_VfxProjIce>();
}

Handle<ZARN_VfxModule> VfxKinds::ImpIce(Node& node) {
    return node.Add<ZARN_VfxImpIce>();
}

}  // namespace Orvessa::Keepwright
