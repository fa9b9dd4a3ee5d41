// A square picture whose opposite edges meet.
#pragma once

#include "content/generator/kit/paint/canvas.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// How a tile lies on the screen.
enum class Lie {
    Upright,   ///< in the 2D view
    Diagonal,  ///< on the 3D ground, seen from its lower left corner and at half its height
};

class Tile {
public:
    /// In units, whatever the number of pixels.
    static constexpr float kSide = 512;

    Tile(int pixels, Lie lie, int seed);

    /// Noise from about 0 to 1, with so many patches along a side.
    float Patches(Point at, int patches, int octaves = 3) const;
    void Cover(const std::function<Colour(Point)>& colourAt);
    /// Paints a shape again wherever it runs over an edge.
    void Draw(const Shape& shape, const Style& style);
    /// The same for a shape round the origin that is to look on the screen as it is given.
    void Stand(const Shape& shape, Point at, const Style& style);

    Point Anywhere() { return Point{random.Value(), random.Value()} * kSide; }

    Canvas canvas;
    Random random;

private:
    Lie lie_;
    int seed_;
};

}  // namespace Orvessa::Keepwright::Content::Paint
