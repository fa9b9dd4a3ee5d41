// One sprite that grows, fades, spins, drifts or falls, and then destroys itself.
#pragma once

#include <string_view>

#include "effects/blocks/particles.hpp"
#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright {

struct FxSpriteLook {
    Vec3 at{0};
    Color color = kWhite;  ///< its alpha is the peak
    VfxGrowth size{};      ///< the sprite's scale
    float life = 0;
    bool flat = false;  ///< it lies on the ground
    float spin = 0;     ///< degrees a second
    float zRot = 0;     ///< degrees
    int order = 0;
};

class ZARN_FxSprite : public Component {
public:
    static constexpr float ISO_SQUASH = 0.55f;

    /// Shows "ZARN/<sprite>"; empty when that is missing.
    static Handle<ZARN_FxSprite> Spawn(std::string_view sprite, const FxSpriteLook& look);

    /// A velocity that dies away, by e in `damp` seconds.
    void Drift(Vec3 velocity, float damp);
    void Ballistic(Vec3 velocity, float gravity);

    float fadeIn = 0.12f;  ///< as a share of its life

private:
    void Update() override;
    void Move(float dt);
    void Pose(float size) const;

    Handle<SpriteRenderer> sr_;
    FxSpriteLook look_;
    float t_ = 0;
    Vec3 drift_{0};
    float driftDamp_ = 1;
    Vec3 vel_{0};
    float grav_ = 0;
};

}  // namespace Orvessa::Keepwright
