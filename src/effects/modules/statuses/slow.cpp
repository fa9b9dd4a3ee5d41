// Frost under the feet, with four shards circling them.
#include "effects/modules/kinds.hpp"
#include "effects/playback/status.hpp"

namespace Orvessa::Keepwright {
namespace {

// Draw reads the host's feet afresh each time and hangs the ring, the shards and the mist on that
// one point, so the whole effect follows a moving host. Its factor k weakens the ring, the shards
// and the glow, and also slows the supply of mist, while puffs already emitted live out their own
// time.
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

    void Draw(float dt, float k) override {
        const Vec3 feet = host->Feet();
        ring_.SetGround({.at = feet + Up(0.02f),
                         .size = Size(0.85f, 0.42f),
                         .turn = 5 * t,
                         .color = A(Lighten(pal.mid, 0.35f), 0.35f * k),
                         .order = host->Order(-3)});
        for (int i = 0; i < Count(crys_); ++i) {
            // The turn is worked out in degrees and converted, since std::sin and Around take
            // radians. At t = 2 it adds 25 * 2 + 45 = 95 degrees to the shard's share of the
            // circle.
            const float around = Circle<4>()[i] + (25 * t + 45) * kDegToRad;
            // A shard with a negative sine gets order 4 and any other gets -2, so it changes sides
            // of the mist, at -1, as it circles.
            crys_[i].Set({.at = feet + Around(around, {0.36f, 0.17f}) + Up(0.06f),
                          .size = Size(0.22f, 0.08f) * k,
                          .turn = i % 2 == 0 ? 102.0f : 78.0f,
                          .color = A(Lighten(pal.core, 0.3f), 0.9f * k),
                          .order = host->Order(std::sin(around) < 0 ? 4 : -2)});
        }
        Glow(A(pal.mid, 0.08f * k));
        mist_.Order(host->Order(-1));
        // At k = 1 this adds 3 a second, or 0.05 in a frame of 1/60 s. The loop takes all that is
        // due, so one long frame can emit several puffs.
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

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::StSlow(Node& node) {
    return node.Add<ZARN_VfxStSlow>();
}

}  // namespace Orvessa::Keepwright
