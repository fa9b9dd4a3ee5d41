/*
 * Turns short descriptions of effects into the engine's gradients and curves, and works out
 * sorting orders, facings and hand positions with or without a host.
 */
#include "effects/blocks/easing.hpp"

#include "effects/vfx.hpp"
#include "engine/math/directions.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {

Gradient VfxU::Grad(const VfxFade& fade) {
    Gradient gradient = Gradient::Linear(fade.from.WithAlpha(1), fade.to.WithAlpha(1));
    if (fade.peakAt) {
        // With `peakAt` 0.2 and `alpha` 0.8, the alpha climbs from 0 to 0.8 in the first fifth,
        // then runs to `endAlpha`.
        gradient.alpha = {{0, 0}, {*fade.peakAt, fade.alpha}, {1, fade.endAlpha}};
    } else {
        gradient.alpha = Orvessa::Curve::Linear(fade.alpha, fade.endAlpha);
    }
    return gradient;
}

Curve VfxU::Curve(std::initializer_list<float> timesAndValues) {
    const std::span<const float> numbers(timesAndValues);
    std::vector<CurveKey> keys;
    // Takes the numbers in twos; an odd one at the end is dropped.
    for (std::size_t i = 0; i + 1 < numbers.size(); i += 2) {
        keys.push_back({.time = numbers[i], .value = numbers[i + 1]});
    }
    return Orvessa::Curve::Eased(std::move(keys));
}

float VfxU::Ang(Vec3 direction) {
    return DegreesOf(direction);
}

int VfxU::Ord(float y, int bias) {
    return ZARN_TempArt::Order(y, bias);
}

float VfxU::Face(Handle<ZARN_VfxHost> host, Vec3 target) {
    return host ? Sign(target.x - host->Feet().x) : 1;
}

Vec3 VfxU::Hand(Handle<ZARN_VfxHost> host, float face) {
    // A share of the figure's height, mirrored by `face`: at height 2 facing left, the hand is
    // 0.52 to the left and 1.04 above the feet.
    const Vec3 reach(0.26f * face, 0.52f, 0);
    return host ? host->Feet() + reach * host->height : reach * ZARN_Vfx::CharH();
}

}  // namespace Orvessa::Keepwright
