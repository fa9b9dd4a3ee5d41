// A ring of petals that closes on the one who is healed, and blooms.
#include "effects/hooks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/playback/impact.hpp"

namespace Orvessa::Keepwright {
namespace {

// DrawPetals draws the ring in as it turns, and at kBlooms the flower opens where the petals have
// met. From then on the sparkles rise from the same point, Heart.
class ZARN_VfxImpLotusHeal : public ZARN_VfxImpact {
    static constexpr int N = 8;  ///< petals
    static constexpr Color HEAL{0.62f, 0.98f, 0.86f, 1};
    static constexpr float kBlooms = 0.5f;

    // The flower has faded at 0.62 + 0.4 = 1.02, just before this. Tick also stops the sparkles by
    // the life, so a longer one gives more of them.
    float Life() const override { return 1.05f; }

    void Build() override {
        pet_ = Layers<N>({.texture = "@NM_LOTUS_PETAL", .boost = 1.15f});
        bloom_ = L({.texture = "@NM_LOTUS_CENTER", .boost = 1.3f});
        rise_ = PS({.texture = "@NM_SPARKLE",
                    .max = 24,
                    .boost = 1.3f,
                    .drag = 0.4f,
                    .gravity = -0.1f,
                    .size = {.death = 0.2f}});
    }

    void OnPlay() override {
        // Clears what an earlier play left in the rate, so that a replay starts afresh.
        sparkles_.Reset();
        EffectHooks::captureShots(
            {.name = "NM_HEAL", .at = at, .count = 22, .every = 2, .maxPer = 2});
    }

    Vec3 Heart() const { return at + Up(0.5f); }

    void Tick(float dt) override {
        DrawPetals();
        // The flower is fully open at 0.62, the moment at which its alpha begins to fall.
        const float open = Rising({.after = kBlooms, .over = 0.12f});
        bloom_.Set({.at = Heart(),
                    .size = Size(0.3f + 0.6f * open),
                    .turn = 30 * t,
                    .color = A(HEAL, 0.9f * open * Falling({.after = 0.62f, .over = 0.4f})),
                    .order = OrdFront() + 4});
        rise_.Order(OrdFront() + 5);
        // Sparkles that went on past its life would keep the module playing for ever.
        sparkles_.Add(t > kBlooms && t < dur ? 20 * dt : 0);
        while (const auto sparkle = sparkles_.Take()) {
            Dice roll(*sparkle, 71);
            rise_.Emit({.at = Heart() + Offset(roll(-0.25f, 0.25f), roll(-0.2f, 0.2f)),
                        .velocity = Up(0.6f),
                        .size = 0.11f * S,
                        .life = 0.7f,
                        .color = HEAL});
        }
    }

    void DrawPetals() {
        // The petals arrive at 0.55 but begin to fade at kBlooms, so they melt into the opening
        // flower.
        const float closed = Smooth(t / 0.55f);
        for (int i = 0; i < N; ++i) {
            const float around = Circle<N>()[i] + 2.2f * t;
            // As closed goes from 0 to 1 the radius shrinks from 0.95 to 0.05 and the height rises
            // from 0.15 to 0.5, the height of Heart. Changing one of these heights means changing
            // the other.
            const Vec3 place = at + Around(around, {1, 0.5f}) * (0.95f - 0.9f * closed) +
                               Up(0.15f + 0.35f * closed);
            // Each petal is turned to face Heart wherever it is on the ring. Those on the far
            // half, where the sine is positive, sort with the ground, so the ring passes behind
            // the target and in front of it.
            pet_[i].Set({.at = place,
                         .size = Size(0.18f, 0.36f * (1 - 0.5f * closed)),
                         .turn = VfxU::Ang(Heart() - place) - 90,
                         .color = A(HEAL, 0.85f * Falling({.after = kBlooms, .over = 0.1f})),
                         .order = (std::sin(around) > 0 ? OrdGround() : OrdFront()) + 2});
        }
    }

    std::array<VfxLayer, N> pet_;
    VfxLayer bloom_;
    VfxParticles rise_;
    VfxRate sparkles_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ImpLotusHeal(Node& node) {
    return node.Add<ZARN_VfxImpLotusHeal>();
}

}  // namespace Orvessa::Keepwright
