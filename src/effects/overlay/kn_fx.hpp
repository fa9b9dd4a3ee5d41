// A loose additive sprite that grows, drifts and fades by itself.
#pragma once

#include "effects/blocks/particles.hpp"
#include "effects/overlay/pooled_sprite.hpp"

namespace Orvessa::Keepwright {

struct KnSprite {
    Vec3 at{0};
    int bias = 0;  ///< of its sorting order
    Handle<Node> follow{};
    Color color = kWhite;
    VfxGrowth size{};  ///< in world units
    float life = 0;
    float turn = 0;     ///< degrees
    float spin = 0;     ///< degrees a second
    float stretch = 1;  ///< of its width
    bool flat = false;  ///< squashed, as if it lay on the ground
    Vec3 velocity{0};
    float drag = 0;
};

class ZARN_KnFx : public PooledOverlaySprite<ZARN_KnFx> {
public:
    /// Empty when the texture is missing.
    static Handle<ZARN_KnFx> Spawn(const std::string& texture, const KnSprite& look);
    /// From "ZARN_VFX/kn_" and the name; one world unit wide.
    static Ref<Sprite> Tex(const std::string& name);

    void Tick(float dt);

private:
    void Update() override;

    void Drift(float dt);
    /// Long-lived sprites appear quickly and then shimmer.
    bool Lingers() const { return look_.life > 3; }
    float Growth() const;
    float Strength() const;

    KnSprite look_;  ///< its `turn` and `velocity` move on
    Vec3 off_{0};    ///< from what it follows
};

/// Carries its node along a straight line, then destroys it.
class ZARN_KnMover : public Component {
public:
    void Setup(Vec3 from, Vec3 to, float time);

private:
    void Update() override;

    Vec3 from_{0};
    Vec3 to_{0};
    float time_ = 1;
    float t_ = 0;
};

}  // namespace Orvessa::Keepwright
