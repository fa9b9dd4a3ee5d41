// A drop over the head that swells with each tick of damage, and rising vapour.
#include "effects/modules/kinds.hpp"
#include "effects/playback/status.hpp"

namespace Orvessa::Keepwright {
namespace {

// Two signals share the work: k scales the strength of the whole status, while TickK drives the
// pulse of the drop and the ripple.
class ZARN_VfxStPoison : public ZARN_VfxStatus {
    void Build() override {
        ripple_ = L({.texture = "ring"});
        dropBack_ = L({.texture = "drop", .blend = VfxBlend::Alpha});
        drop_ = L({.texture = "drop", .blend = VfxBlend::Alpha});
        dropHi_ = L({.texture = "dot", .boost = 1.2f});
        vapor_ = PS(kSmokeBook, {.blend = VfxBlend::Alpha,
                                 .max = 16,
                                 .drag = 1.5f,
                                 .gravity = -0.02f,
                                 .fade = {.alpha = 0.45f, .peakAt = 0.2f},
                                 .size = {.birth = 0.5f, .death = 1.2f}});
    }

    void Draw(float dt, float k) override {
        DrawDrop(k);
        // At TickK 1 the ripple is 0.36 wide and at its brightest; as TickK falls to 0 it widens
        // to 0.6 and vanishes. Between ticks of damage there is thus no ring on the ground.
        ripple_.Set({.at = host->Feet() + Up(0.02f),
                     .size = Flat(0.6f * (1 - 0.4f * TickK())),
                     .color = A(pal.mid, 0.55f * TickK() * k),
                     .order = host->Order(-3)});
        Glow(A(pal.mid, 0.1f * k));
        vapor_.Order(host->Order(5));
        // At full k this gives 2.6 puffs a second. Each lives 0.8 s, so about two hang around the
        // body at a time.
        shed.Add(2.6f * dt * k);
        while (const auto puff = shed.Take()) {
            Dice roll(*puff, 131);
            vapor_.Emit({.at = host->Body() + Offset(roll(-0.15f, 0.15f), roll(-0.09f, 0.21f)),
                         .velocity = Up(0.35f),
                         .size = 0.32f * S,
                         .life = 0.8f,
                         .color = A(Lerp(pal.mid, pal.edge, 0.4f) * 1.3f, 0.65f),
                         .turn = roll.Degrees()});
        }
    }

    void DrawDrop(float k) {
        const Vec3 over = host->Head() + Up(0.12f + 0.03f * std::sin(3.2f * t));
        // The drop grows from 0.2 to 0.27 at TickK 1. The three layers take their size from this
        // one value and so swell together.
        const float height = 0.2f * (1 + 0.35f * TickK());
        // The same shape in the dark colour, 28% wider and 22% taller and one order lower, shows
        // round the drop as an outline.
        dropBack_.Set({.at = over,
                       .size = Size(0.8f * 1.28f, 1.22f) * height,
                       .color = A(pal.dark, 0.95f * k),
                       .order = host->Order(39)});
        drop_.Set({.at = over,
                   .size = Size(0.8f, 1) * height,
                   .color = A(pal.core, 0.95f * k),
                   .order = host->Order(40)});
        // The highlight brightens from 0.35 to 0.85 alpha with the tick, so the drop flashes as it
        // swells.
        dropHi_.Set({.at = over + Offset(-0.02f, 0.01f),
                     .size = Size(0.5f * height),
                     .color = A(pal.core, (0.35f + 0.5f * TickK()) * k),
                     .order = host->Order(41)});
    }

    VfxLayer ripple_, dropBack_, drop_, dropHi_;
    VfxParticles vapor_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::StPoison(Node& node) {
    return node.Add<ZARN_VfxStPoison>();
}

}  // namespace Orvessa::Keepwright
