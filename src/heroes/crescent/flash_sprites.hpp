// Short flashes and puffs of dust around a hero, in the 2D view, from the effect pool.
#pragma once

#include "effects/flat/fx_pool.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

/// Sizes and speeds are in character heights.
struct FlashSpriteLook {
    std::string_view texture;
    Vec3 at{0};
    float size = 1;
    Vec2 aspect{1};
    float degrees = 0;
    float alpha = 1;
    Vec3 velocity{0};
    float life = 0;
    int order = 8;  ///< counted from the hero's quad
    FxCat category = FxCat::SECONDARY;
};

/// What the pool refuses is not shown. What still shows when this ends goes back to it.
class FlashSprites {
public:
    explicit FlashSprites(const HeroRig& rig) : rig_(rig) {}
    FlashSprites(const FlashSprites&) = delete;
    ~FlashSprites() { Clear(); }

    void PFlash(const FlashSpriteLook& look);
    void PDust(Vec3 at, float size, float alpha);

    void Tick(float dt);
    void Clear();

private:
    struct PSprite {
        Handle<SpriteRenderer> sr;
        FxCat cat = FxCat::SECONDARY;
        Vec3 vel{0};
        float life = 0;
        float a0 = 0;                    ///< its alpha at the start
        std::optional<float> growsTo{};  ///< dust does, to that width
        float age = 0;
    };

    static void Pose(const PSprite& sprite);

    const HeroRig& rig_;
    std::vector<PSprite> pSpr_;
};

}  // namespace Orvessa::Keepwright
