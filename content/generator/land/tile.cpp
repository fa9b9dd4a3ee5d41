/*
 * Paints a square picture that repeats without a seam. Noise wraps because its period equals its
 * patch count, and shapes are drawn again one side away wherever they run over an edge. Stand
 * hands its shape on to Draw, so it wraps too.
 */
#include "content/generator/land/tile.hpp"

#include "content/generator/kit/paint/noise.hpp"

namespace Orvessa::Keepwright::Content::Paint {

Tile::Tile(int pixels, Lie lie, int seed)
    : canvas(pixels, pixels, static_cast<float>(pixels) / kSide),
      random(seed),
      lie_(lie),
      seed_(seed) {}

float Tile::Patches(Point at, int patches, int octaves) const {
    const Point place = at * (static_cast<float>(patches) / kSide);
    return 0.5f + 0.6f * Noise(place, {.octaves = octaves, .period = patches, .seed = seed_});
}

void Tile::Cover(const std::function<Colour(Point)>& colourAt) {
    canvas.Cover(Brush([&](Point at, const Box&) { return colourAt(at); }));
}

void Tile::Draw(const Shape& shape, const Style& style) {
    const Box bounds = shape.Bounds();
    const float margin = 2 + style.softness + 2 * style.shadow;
    const auto shows = [margin](float from, float to) {
        return to > -margin && from < kSide + margin;
    };
    for (const float x : {-kSide, 0.0f, kSide}) {
        for (const float y : {-kSide, 0.0f, kSide}) {
            // A shape from 500 to 530 is drawn in place and again at -12 to 18, so what runs past
            // 512 comes in on the other side.
            if (shows(bounds.left + x, bounds.right + x) &&
                shows(bounds.top + y, bounds.bottom + y)) {
                canvas.Draw(shape.Moved({x, y}), style);
            }
        }
    }
}

void Tile::Stand(const Shape& shape, Point at, const Style& style) {
    constexpr float kRootHalf = 0.7071f;
    // Undoes the diagonal view: a screen step of (0, 1) becomes about (-1.41, 1.41), doubled since
    // the ground shows at half its height.
    const auto ontoGround = [](Point seen) {
        return Point{seen.x - 2 * seen.y, seen.x + 2 * seen.y} * kRootHalf;
    };
    Draw((lie_ == Lie::Diagonal ? shape.Mapped(ontoGround) : shape).Moved(at), style);
}

}  // namespace Orvessa::Keepwright::Content::Paint
