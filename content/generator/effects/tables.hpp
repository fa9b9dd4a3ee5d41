// The tables of effect pictures, and what they share.
#pragma once

#include <cmath>

#include <glm/glm.hpp>
#include <glm/gtc/constants.hpp>

#include "content/generator/kit/paint/sprite.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// Fire in its own colours, and grey smoke.
SpriteRecipes Flipbooks();
/// In grey: the shader turns brightness into fire.
SpriteRecipes DragonParts();
// These are pale, to be tinted.
SpriteRecipes WaterAndIce();
SpriteRecipes Lotus();
SpriteRecipes LooseLights();

constexpr Colour Grey(float light, float alpha = 1) {
    return {light, light, light, alpha};
}

/// Eases from 0 at `from` to 1 at `to`; either may be the greater.
inline float Edge(float from, float to, float value) {
    const float share = glm::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

inline float Bell(float distance, float spread) {
    return std::exp(-distance * distance / (2 * spread * spread));
}

/// A square picture from a formula over -1..1, with y upward.
inline Canvas FromFormula(int pixels, const std::function<Colour(Point)>& colourAt) {
    Canvas canvas(pixels, pixels);
    canvas.Cover(Brush([&](Point at, const Box& frame) {
        return colourAt((at / frame.Centre() - 1.0f) * Point(1, -1));
    }));
    return canvas;
}

}  // namespace Orvessa::Keepwright::Content::Paint
