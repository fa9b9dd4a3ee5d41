// Short flashes and puffs of dust around a hero, in the 2D view.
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

class FlashSprites {
public:
    explicit FlashSprites(const HeroRig& rig) : rig_(rig) {}

    void PFlash(const FlashSpriteLook& look);
    void PDust(Vec3 at, float size, float alpha);

    void Tick(float dt) { sprites_.Tick(dt); }
    void Clear() { sprites_.Clear(); }

private:
    void Show(StagedLook look);

    const HeroRig& rig_;
    StagedSprites sprites_;
};

}  // namespace Orvessa::Keepwright
