// The formulas that effect pictures are painted with. Unless it says otherwise, a place is -1..1
// within its picture, with y upward.
#pragma once

#include <cmath>

#include <glm/glm.hpp>
#include <glm/gtc/constants.hpp>

#include "content/generator/kit/paint/sprite.hpp"

namespace Orvessa::Keepwright::Content::Paint {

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

inline float AngleOf(Point at) {
    return std::atan2(at.y, at.x);
}

/// How far along a line, 0..1, the place lies that is nearest to a point. `way` leads from the
/// line's beginning to its end.
template <typename Vector>
float ShareAlong(Vector at, Vector from, Vector way) {
    return glm::clamp(glm::dot(at - from, way) / glm::dot(way, way), 0.0f, 1.0f);
}

/// The distance to that line.
inline float ToLine(Point at, Point from, Point way) {
    return glm::length(at - from - ShareAlong(at, from, way) * way);
}

/// Noise that closes on itself around the middle.
float Ragged(Point at, float lumps, int seed);
/// 1 along each of so many thin rays from the middle, and 0 half-way between them.
float Rays(Point at, int count);
/// From nothing at 0, through red and orange, to almost white at 1.
Colour Fire(float heat);
/// Smoke that is lit from the top left, and frays as it ages.
Colour Puff(Point at, float age, float lumps, int seed);
/// Pale smoke that soon thins out into wisps. Many may lie over one another, and what is behind
/// them still shows.
Colour Wisps(Point at, float age);

/// A square picture.
inline Canvas FromFormula(int pixels, const std::function<Colour(Point)>& colourAt) {
    Canvas canvas(pixels, pixels);
    canvas.Cover(Brush([&](Point at, const Box& frame) {
        return colourAt((at / frame.Centre() - 1.0f) * Point(1, -1));
    }));
    return canvas;
}

/// A sheet of frames. `age` runs 0..1 through it.
struct Book {
    glm::ivec2 cells;
    glm::ivec2 cellPixels;
    std::function<Colour(Point at, float age)> paint;
};

Canvas PaintBook(const Book& book);
/// The file of such a sheet.
SpriteRecipe BookFile(std::string path, const Book& book);

}  // namespace Orvessa::Keepwright::Content::Paint
