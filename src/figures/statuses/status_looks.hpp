// How each element looks on a figure that it has struck.
#pragma once

#include <optional>
#include <vector>

#include "effects/shots/effect_sheet.hpp"
#include "world3d/impact.hpp"

namespace Orvessa::Keepwright {

/// One looping layer of particles. Lengths and speeds are in cells.
struct StatusLayer {
    std::optional<SheetTile> tile{};  ///< none: a plain dot
    bool additive = false;
    int order = 2;  ///< over the figure's own
    float rate = 0;
    Between<float> life = 1;
    Between<float> size = 1;
    Color color = kWhite;
    Between<float> rise = 0;
    float radius = 0.25f;
    float alpha = 1;  ///< at its peak
    float gravity = 0;
};

std::vector<StatusLayer> StatusLayersOf(WorldImpact::El element);
/// Multiplies the body; above 1 it brightens. Fire pulses with the age, and thunder flickers.
Color StatusTintOf(WorldImpact::El element, float age);

}  // namespace Orvessa::Keepwright
