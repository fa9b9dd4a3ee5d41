// The arhat's aura: a faint rune circle under the feet. An ally's is smaller and has no motes.
#include "effects/modules/kinds.hpp"
#include "effects/playback/status.hpp"

namespace Orvessa::Keepwright {
namespace {

// One class serves both the wearer and the allies. Build settles which from the key, and Draw adds
// a slow breath and a decaying boost to that base level.
class ZARN_VfxStAlaHan : public ZARN_VfxStatus {
    void Build() override {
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
        // Falls by 2.5 a second whatever the frame rate, and stops at zero.
        boost = std::max(0.0f, boost - 2.5f * dt);
        const float level = team_ ? 0.13f : 0.24f;
        const float width = team_ ? 0.95f : 1.15f;
        // Runs from 0 to 1 and back in about 3.5 s.
        const float breath = 0.5f + 0.5f * std::sin(1.8f * t);
        const Vec3 centre = host->Feet() + Up(0.02f);
        rune_.SetGround({.at = centre,
                         .size = Flat(width * (1 + 0.06f * boost)),
                         .turn = 7 * t,
                         .color = A(pal.core, (0.55f * boost + level + 0.05f * breath) * k),
                         .order = host->Order(-4)});
        // Follows the base width but not the boost's growth, so on a boost the rune circle swells
        // around a steady inner ring that only brightens.
        inner_.Set({.at = centre,
                    .size = Flat(0.55f * width),
                    .color = A(pal.mid, (0.6f * level + 0.4f * boost) * k),
                    .order = host->Order(-4)});

        motes_.Order(host->Order(-1));
        shed.Add(team_ ? 0 : 1.6f * dt * k);
        while (const auto mote = shed.Take()) {
            // Motes start on an ellipse scaled by the same width, which keeps them inside the rune
            // circle: 0.48 to each side for a width of 1.15.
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

Handle<ZARN_VfxModule> VfxKinds::StAlaHan(Node& node) {
    return node.Add<ZARN_VfxStAlaHan>();
}

}  // namespace Orvessa::Keepwright
