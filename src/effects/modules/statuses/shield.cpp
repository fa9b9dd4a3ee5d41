// The diamond body: a shell around the figure, on a turning mandala.
#include "effects/hooks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/playback/status.hpp"

namespace Orvessa::Keepwright {
namespace {

// Four parts share one breath and one boost, so a boost lights the ground, the shell and the
// figure's glow together.
class ZARN_VfxStKimCang : public ZARN_VfxStatus {
    void Build() override {
        ring_ = L({.texture = "shock"});
        mandala_ = L({.texture = "rune", .boost = 1.2f});
        shell_ = L({.texture = "shell"});
    }

    void OnStart() override {
        // The capture reads the host's feet, so without a host it is skipped.
        if (host) {
            EffectHooks::captureShots(
                {.name = "OLD_SHIELD", .at = host->Feet(), .count = 48, .every = 3, .maxPer = 2});
        }
    }

    void Draw(float dt, float k) override {
        // A boost of 1 lasts half a second.
        boost = std::max(0.0f, boost - 2 * dt);
        const float breath = 0.5f + 0.5f * std::sin(2.4f * t);
        const Vec3 centre = host->Feet() + Up(0.02f);
        // The mandala lies just above the ring and behind the figure; the shell is drawn in front.
        mandala_.SetGround({.at = centre,
                            .size = Size(1.45f, 0.72f),
                            .turn = -12 * t,
                            .color = A(pal.mid, (0.4f + 0.1f * breath + 0.4f * boost) * k),
                            .order = host->Order(-4)});
        ring_.Set({.at = centre,
                   .size = Flat(1),
                   .color = A(pal.edge, (0.22f + 0.3f * boost) * k),
                   .order = host->Order(-5)});
        // Kept faint at rest, 0.11 to 0.15 alpha, so the figure shows through. It gains the most
        // from a boost: 0.5 at full, which makes it flare.
        shell_.Set({.at = host->Body() + Up(0.04f),
                    .size = Size(0.95f, 1.25f),
                    .color = A(pal.core, (0.11f + 0.04f * breath + 0.5f * boost) * k),
                    .order = host->Order(3)});
        Glow(A(pal.mid, (0.2f + 0.07f * breath + 0.3f * boost) * k));
    }

    VfxLayer ring_, mandala_, shell_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::StKimCang(Node& node) {
    return node.Add<ZARN_VfxStKimCang>();
}

}  // namespace Orvessa::Keepwright
