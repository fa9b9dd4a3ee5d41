// Icons as values: layers of painted shapes in the motifs' square of 100 units.
#pragma once

#include "content/generator/kit/paint/canvas.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {

struct Emblem {
    struct Layer {
        Shape shape;
        Style style;
    };
    std::vector<Layer> layers;  ///< from the back

    Emblem() = default;
    Emblem(std::initializer_list<Layer> fromTheBack) : layers(fromTheBack) {}

    /// Resized about its middle, which then goes to `centre`.
    Emblem Placed(float size, Point centre = kMiddle) const;
    Emblem Turned(float degrees) const;
    void DrawOn(Canvas& canvas) const;
    /// Alone on a square canvas, with room left for its outline and shadow.
    Canvas Painted(int pixels) const;
};

Emblem operator+(Emblem behind, const Emblem& inFront);

/// A round plate of a colour in a gold rim.
Emblem Medallion(Colour colour);
/// A bold, pale motif on such a plate.
Emblem Badge(const Shape& motif, Colour colour);
/// A bold, pale motif on a square plate.
Emblem Tile(const Shape& motif, Colour colour);

}  // namespace Orvessa::Keepwright::Content::Paint
