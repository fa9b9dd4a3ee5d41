/*
 * Works out effect pictures from a place and an age, and lays such pictures out as sheets of
 * frames. The sheet painter turns each pixel into a cell, a place within it and an age, then asks
 * the book's own formula for the colour. Fire and smoke are such building blocks, and the wisps
 * are the smoke again, shrunk and torn by further noise. No frame depends on another.
 */
#include "content/generator/effects/formulas.hpp"

#include "content/generator/kit/paint/brush.hpp"

namespace Orvessa::Keepwright::Content::Paint {

// Samples the noise on a circle of radius `lumps`, so both ends of the angle's range meet without
// a seam; distance from the middle plays no part.
float Ragged(Point at, float lumps, int seed) {
    return Noise(lumps * Point(std::cos(AngleOf(at)), std::sin(AngleOf(at))), {.seed = seed});
}

float Rays(Point at, int count) {
    return std::pow(0.5f + 0.5f * std::cos(count * AngleOf(at)), 3.0f);
}

Canvas PaintBook(const Book& book) {
    Canvas sheet(book.cells.x * book.cellPixels.x, book.cells.y * book.cellPixels.y);
    sheet.Cover(Brush([&](Point pixel, const Box&) {
        const Point place = pixel / Point(book.cellPixels);
        const Point cell = glm::floor(place);
        const Point at = (2.0f * (place - cell) - 1.0f) * Point(1, -1);
        const Point cells(book.cells);
        // The age is the frame's index over their number, so it stops short of 1: the last of 36
        // has 35/36. A looping film therefore does not show its first frame twice.
        const Colour colour = book.paint(at, (cell.y * cells.x + cell.x) / (cells.x * cells.y));
        // Nothing may bleed into the next cell.
        return colour.WithAlpha(colour.a *
                                Edge(0.98f, 0.88f, std::max(std::abs(at.x), std::abs(at.y))));
    }));
    return sheet;
}

SpriteRecipe BookFile(std::string path, const Book& book) {
    // The book is captured by value, since the recipe may be painted after the caller's book is
    // gone.
    return {.path = std::move(path), .paint = [book] { return PaintBook(book); }};
}

Colour Fire(float heat) {
    static const Ramp kFire{Hex(0x8c1404), Hex(0xc22e06), Hex(0xe0600c),
                            Hex(0xf09420), Hex(0xffc850), Hex(0xfff4c8)};
    return Sample(kFire, heat).WithAlpha(Edge(0.02f, 0.34f, heat));
}

Colour Puff(Point at, float age, float lumps, int seed) {
    const auto billow = [&](Point place) {
        const Point drifted = place * lumps * (1 - 0.25f * age) + Point(0.4f, -0.9f) * age;
        // Round heads with creases between them
        return 1.5f * std::abs(Noise(drifted, {.octaves = 2, .seed = seed})) - 0.35f +
               0.3f * std::abs(Noise(2.7f * drifted, {.octaves = 2, .seed = seed + 1}));
    };
    const float here = billow(at);
    const float depth = 0.8f - glm::length(at) + (0.26f + 0.2f * age) * here;
    // Positive where the smoke is higher here than a step towards the top left, which is a slope
    // that faces the light.
    const float lit = here - billow(at + Point(-0.1f, 0.12f));
    const float thin = 1 - 0.6f * age * Edge(0.3f, -0.4f, here);
    return Grey(glm::clamp(0.84f + 0.42f * lit + 0.14f * at.y, 0.0f, 1.0f),
                thin * Edge(0, 0.38f + 0.3f * age, depth));
}

Colour Wisps(Point at, float age) {
    constexpr float kReach = 0.62f;  // wider ones would run together into a wall
    const Point inside = at / kReach;
    const Colour puff = Puff(inside, age, 2, 8);
    const Point drifted = 2.4f * inside + Point(0.5f, -0.9f) * age;
    const Point pulled =
        drifted + 0.6f * Point(Noise(drifted, {.octaves = 2, .seed = 41}),
                               Noise(drifted + Point(5, 1), {.octaves = 2, .seed = 42}));
    const float whole = Edge(-0.3f, 0.35f + 0.3f * age, Noise(pulled, {.seed = 43}));
    const float thickness = 0.32f + 0.1f * Edge(0.3f, 0, age);
    return Grey(std::min(0.3f + 0.78f * puff.r, 1.0f), thickness * whole * puff.a);
}

}  // namespace Orvessa::Keepwright::Content::Paint
