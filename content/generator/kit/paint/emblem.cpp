/*
 * Builds icons as lists of shape and style, painted from first to last. Placed and Turned give
 * changed copies, so one emblem can be reused at several sizes. Badge and Tile lay a gold rim, a
 * sunken face and a pale motif on each other in that order.
 */
#include "content/generator/kit/paint/emblem.hpp"

#include <cmath>

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// The face is painted over the middle of the rim, so gold shows only where the rim is wider.
Emblem Plate(const Shape& rim, const Shape& face, Colour colour) {
    const Brush light = Radial({Lighter(colour, 0.15f), colour, Darker(colour, 0.45f)});
    return {{rim, Gold()}, {face, {.fill = light, .outline = 1, .bevel = -3}}};
}

Emblem PaleMotif(const Shape& motif, Colour plate) {
    Style style = Solid(Vertical({kWhite, kCream, Lighter(plate, 0.65f)}));
    style.outlineColour = Darker(plate, 0.72f);
    style.bevel = 1.6f;
    return {{motif, style}};
}

}  // namespace

Emblem Emblem::Placed(float size, Point centre) const {
    // Edges shrink more slowly than what they surround, or small things would lose them.
    const float edge = std::sqrt(size);
    Emblem result = *this;
    for (auto& [shape, style] : result.layers) {
        shape = shape.Scaled(size, kMiddle).Moved(centre - kMiddle);
        style.outline *= edge;
        style.bevel *= edge;
        style.shadow *= edge;
    }
    return result;
}

Emblem Emblem::Turned(float degrees) const {
    // Only the shapes turn; bevels are worked out when drawing, so their light still comes from
    // the top left.
    Emblem result = *this;
    for (Layer& layer : result.layers) {
        layer.shape = layer.shape.Turned(degrees, kMiddle);
    }
    return result;
}

void Emblem::DrawOn(Canvas& canvas) const {
    for (const auto& [shape, style] : layers) {
        canvas.Draw(shape, style);
    }
}

Canvas Emblem::Painted(int pixels) const {
    Canvas canvas = Canvas::ForMotif(pixels);
    // One unit above the middle, since the shadow falls below.
    Placed(0.96f, {50, 49}).DrawOn(canvas);
    return canvas;
}

Emblem operator+(Emblem behind, const Emblem& inFront) {
    behind.layers.insert(behind.layers.end(), inFront.layers.begin(), inFront.layers.end());
    return behind;
}

Emblem Medallion(Colour colour) {
    return Plate(Circle(kMiddle, 47), Circle(kMiddle, 41), colour);
}

Emblem Badge(const Shape& motif, Colour colour) {
    return Medallion(colour) + PaleMotif(motif, colour).Placed(0.64f);
}

Emblem Tile(const Shape& motif, Colour colour) {
    return Plate(Rectangle({3, 3, 97, 97}, 13), Rectangle({8, 8, 92, 92}, 9), colour) +
           PaleMotif(motif, colour).Placed(0.76f);
}

}  // namespace Orvessa::Keepwright::Content::Paint
