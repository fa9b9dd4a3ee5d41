// Flames that lick up the legs.
#include "effects/modules/kinds.hpp"
#include "effects/playback/status.hpp"

namespace Orvessa::Keepwright {
namespace {

// Draw sets the glow and the emission rate each frame, and Kindle turns each flame that falls due
// into particles. The strength k governs the glow and how often flames start, not the look of
// flames already lit.
class ZARN_VfxStBurn : public ZARN_VfxStatus {
    void Build() override {
        // With 7 flames a second living at most 0.6 s, only four or so burn at once, well under
        // the cap.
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
        // Embers are ordered above the flames, and both above the figure.
        flames_.Order(host->Order(4));
        embers_.Order(host->Order(6));
        Glow(A(pal.mid, (0.1f + 0.05f * std::sin(17 * t)) * k));
        shed.Add(7 * dt * k);
        // A loop and not a single test, so a long frame can light several flames and the rate
        // holds.
        while (const auto flame = shed.Take()) {
            Kindle(Dice(*flame, 151));
        }
    }

    void Kindle(Dice roll) {
        // One start point serves both the flame and its ember.
        const Vec3 at = host->Feet() + Offset(roll(-0.18f, 0.18f), roll(0.05f, 0.4f));
        flames_.Emit({.at = at,
                      .velocity = Up(0.25f),
                      .size = roll(0.24f, 0.32f) * S,
                      .height = roll(0.48f, 0.62f) * S,
                      .life = roll(0.45f, 0.6f),
                      .color = A(kWhite, 0.95f)});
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

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::StBurn(Node& node) {
    return node.Add<ZARN_VfxStBurn>();
}

}  // namespace Orvessa::Keepwright
