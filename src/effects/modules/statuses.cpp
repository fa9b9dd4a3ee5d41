// What a figure wears while it burns, is slowed or stunned, or throws damage back.
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Flames that lick up the legs.
class ZARN_VfxStBurn : public ZARN_VfxStatus {
    // Flames and embers are separate emitters because they differ in blend, drag and the way they
    // shrink; both are filled from Kindle.
    void Build() override {
        flames_ = PS(kFlameBook, {.blend = VfxBlend::Premul,
                                  .max = 30,
                                  .boost = 1.35f,
                                  .drag = 0.6f,
                                  .fade = {.peakAt = 0.12f},
                                  .size = {.birth = 0.8f, .death = 1.05f}});
        embers_ = PS({.texture = "dot",
                      .max = 20,
                      .boost = 1.5f,
                      .drag = 1.5f,
                      .gravity = -0.1f,
                      .size = {.death = 0.2f}});
    }

    void Draw(float dt, float k) override {
        flames_.Order(host->Order(4));
        embers_.Order(host->Order(6));
        // The glow flickers between 0.05 and 0.15 alpha, a little under three times a second, and
        // is scaled by k.
        Glow(A(pal.mid, (0.1f + 0.05f * std::sin(17 * t)) * k));
        // Emission follows time and not frames: at full k it is 7 flames a second, or about one
        // every nine frames at 60 frames a second. As k drops, fewer are lit, but those already
        // burning live out their time.
        shed.Add(7 * dt * k);
        while (const auto flame = shed.Take()) {
            Kindle(Dice(*flame, 151));
        }
    }

    void Kindle(Dice roll) {
        const Vec3 at = host->Feet() + Offset(roll(-0.18f, 0.18f), roll(0.05f, 0.4f));
        flames_.Emit({.at = at,
                      .velocity = Up(0.25f),
                      .size = roll(0.24f, 0.32f) * S,
                      .height = roll(0.48f, 0.62f) * S,
                      .life = roll(0.45f, 0.6f),
                      .color = A(kWhite, 0.95f)});
        // About three flames in ten also throw an ember, which starts from the same point so that
        // it seems to leave the flame.
        if (roll.Chance(0.3f)) {
            embers_.Emit({.at = at,
                          .velocity = Offset(roll(-0.15f, 0.15f), 0.9f),
                          .size = 0.03f * S,
                          .life = 0.6f,
                          .color = pal.hot});
        }
    }

    VfxParticles flames_, embers_;
};

/// Frost under the feet, with four shards circling them.
class ZARN_VfxStSlow : public ZARN_VfxStatus {
    void Build() override {
        ring_ = L({.texture = "@NM_MIST", .blend = VfxBlend::Alpha});
        crys_ = Layers<4>({.texture = "shard", .blend = VfxBlend::Alpha});
        mist_ = PS(kSmokeBook, {.blend = VfxBlend::Alpha,
                                .max = 12,
                                .drag = 2,
                                .fade = {.alpha = 0.4f, .peakAt = 0.2f},
                                .size = {.birth = 0.6f, .death = 1.2f}});
    }

    // The layers are posed afresh from t and k on each call, while the mist is emitted and then
    // left to itself. The draw orders stack the ring at -3, the far shards at -2 and the mist at
    // -1, all behind the figure.
    void Draw(float dt, float k) override {
        const Vec3 feet = host->Feet();
        ring_.SetGround({.at = feet + Up(0.02f),
                         .size = Size(0.85f, 0.42f),
                         .turn = 5 * t,
                         .color = A(Lighten(pal.mid, 0.35f), 0.35f * k),
                         .order = host->Order(-3)});
        for (int i = 0; i < Count(crys_); ++i) {
            // The shards orbit at 25 degrees a second, one lap in 14.4 s, starting 45 degrees
            // round from their slots.
            const float around = Circle<4>()[i] + (25 * t + 45) * kDegToRad;
            // Scaling the size by k as well as the alpha makes the shards shrink away when the
            // status fades, not just turn transparent.
            crys_[i].Set({.at = feet + Around(around, {0.36f, 0.17f}) + Up(0.06f),
                          .size = Size(0.22f, 0.08f) * k,
                          .turn = i % 2 == 0 ? 102.0f : 78.0f,
                          .color = A(Lighten(pal.core, 0.3f), 0.9f * k),
                          .order = host->Order(std::sin(around) < 0 ? 4 : -2)});
        }
        Glow(A(pal.mid, 0.08f * k));
        mist_.Order(host->Order(-1));
        shed.Add(3 * dt * k);
        while (const auto puff = shed.Take()) {
            Dice roll(*puff, 141);
            const float around = roll.Radians();
            mist_.Emit({.at = feet + Around(around, {0.3f, 0.12f}),
                        .velocity = Offset(0.15f * std::cos(around), 0.04f),
                        .size = 0.24f * S,
                        .life = 0.9f,
                        .color = A(Lighten(pal.core, 0.5f), 0.4f),
                        .turn = roll.Degrees()});
        }
    }

    VfxLayer ring_;
    std::array<VfxLayer, 4> crys_;
    VfxParticles mist_;
};

/// Three stars that circle the head.
class ZARN_VfxStStun : public ZARN_VfxStatus {
    // Fixed colours stand in for the palette here, so the stun looks the same whatever profile it
    // is given.
    static constexpr Color kHaloGold{1, 0.9f, 0.55f, 1};
    static constexpr Color kStarGold{1, 0.93f, 0.6f, 1};

    void Build() override {
        halo_ = L({.texture = "ring"});
        stars_ = Layers<3>({.texture = "star", .boost = 1.2f});
    }

    // Needs no dt because nothing is emitted: each pose follows from t and k alone.
    void Draw(float /*dt*/, float k) override {
        const Vec3 centre = host->Head() + Up(0.06f);
        halo_.Set({.at = centre,
                   .size = Size(0.5f, 0.16f),
                   .color = A(kHaloGold, 0.35f * k),
                   .order = host->Order(38)});
        for (int i = 0; i < Count(stars_); ++i) {
            // At 5.5 radians a second a star goes round the head in about 1.14 s.
            const float around = Circle<3>()[i] + 5.5f * t;
            stars_[i].Set({.at = centre + Around(around, {0.24f, 0.07f}),
                           .size = Size(0.1f + 0.03f * std::sin(around)) * k,
                           .turn = 30 * around,
                           .color = A(kStarGold, 0.95f * k),
                           .order = host->Order(std::sin(around) < 0 ? 41 : 36)});
        }
    }

    VfxLayer halo_;
    std::array<VfxLayer, 3> stars_;
};

/// The arhat's aura: a faint rune circle under the feet. An ally's is smaller and has no motes.
class ZARN_VfxStAlaHan : public ZARN_VfxStatus {
    void Build() override {
        // The key's suffix is read once here; Draw takes its size, its brightness and whether it
        // sheds motes from the flag.
        team_ = Key().ends_with("_TEAM");
        inner_ = L({.texture = "ring"});
        rune_ = L({.texture = "rune", .boost = 1.1f});
        motes_ = PS({.texture = "dot",
                     .max = 20,
                     .boost = 1.3f,
                     .drag = 0.5f,
                     .gravity = -0.02f,
                     .fade = {.alpha = 0.9f, .peakAt = 0.3f},
                     .size = {.birth = 0.6f, .death = 0.2f}});
    }

    void Draw(float dt, float k) override {
        // A boost of 1 dies away in 0.4 s, and the clamp stops it going negative, which would dim
        // the circle below its resting level.
        boost = std::max(0.0f, boost - 2.5f * dt);
        const float level = team_ ? 0.13f : 0.24f;
        const float width = team_ ? 0.95f : 1.15f;
        const float breath = 0.5f + 0.5f * std::sin(1.8f * t);
        const Vec3 centre = host->Feet() + Up(0.02f);
        // At rest the wearer's own circle breathes between 0.24 and 0.29 alpha and an ally's
        // between 0.13 and 0.18. A boost of 1 adds 0.55 to either and widens the circle by 6%.
        rune_.SetGround({.at = centre,
                         .size = Flat(width * (1 + 0.06f * boost)),
                         .turn = 7 * t,
                         .color = A(pal.core, (0.55f * boost + level + 0.05f * breath) * k),
                         .order = host->Order(-4)});
        inner_.Set({.at = centre,
                    .size = Flat(0.55f * width),
                    .color = A(pal.mid, (0.6f * level + 0.4f * boost) * k),
                    .order = host->Order(-4)});

        motes_.Order(host->Order(-1));
        // An ally's aura adds nothing, so the loop below finds no motes to take. Otherwise 1.6 a
        // second, each living 1.1 s, leaves about two in the air.
        shed.Add(team_ ? 0 : 1.6f * dt * k);
        while (const auto mote = shed.Take()) {
            motes_.Emit({.at = centre + Around(kTurn * Rnd(*mote, 161), Vec2(0.42f, 0.21f) * width),
                         .velocity = Up(0.32f),
                         .size = 0.05f * S,
                         .life = 1.1f,
                         .color = A(pal.hot, 0.8f)});
        }
    }

    bool team_ = false;
    VfxLayer inner_, rune_;
    VfxParticles motes_;
};

}  // namespace

// The status classes sit in an unnamed namespace, so other files cannot name them and go through
// these factories, which hand back the base module handle.
Handle<ZARN_VfxModule> VfxKinds::StBurn(Node& node) {
    return node.Add<ZARN_VfxStBurn>();
}

Handle<ZARN_VfxModule> VfxKinds::StSlow(Node& node) {
    return node.Add<ZARN_VfxStSlow>();
}

Handle<ZARN_VfxModule> VfxKinds::StStun(Node& node) {
    return node.Add<ZARN_VfxStStun>();
}

Handle<ZARN_VfxModule> VfxKinds::StAlaHan(Node& node) {
    return node.Add<ZARN_VfxStAlaHan>();
}

}  // namespace Orvessa::Keepwright
