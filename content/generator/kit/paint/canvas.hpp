// A picture being painted. Cairo turns shapes into coverage; the canvas shades and blends it.
#pragma once

#include <cstdint>
#include <vector>

#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/shape.hpp"

namespace Orvessa::Keepwright::Content::Paint {

struct Mask;

/// How one shape is painted. Lengths are in the canvas's units.
struct Style {
    Brush fill;
    float outline = 0;  ///< width of a line round the outside
    Colour outlineColour = kInk;
    float bevel = 0;     ///< width of an edge lit from the top left; negative sinks the shape
    float shadow = 0;    ///< reach of a soft shadow below
    float softness = 0;  ///< how far the edge fades to either side
    bool adds = false;   ///< adds light instead of covering
};

class Canvas {
public:
    /// A clear canvas of so many pixels, on which one unit is `scale` pixels.
    Canvas(int width, int height, float scale = 1);
    /// A square canvas 100 units wide, the size that motifs are drawn in.
    static Canvas ForMotif(int pixels);

    int Width() const { return width_; }
    int Height() const { return height_; }
    /// The whole canvas, in units.
    Box Frame() const { return {0, 0, width_ / scale_, height_ / scale_}; }

    void Draw(const Shape& shape, const Style& style);
    void Fill(const Shape& shape, const Brush& brush) { Draw(shape, {.fill = brush}); }
    void Cover(const Brush& brush) { Fill(Rectangle(Frame()), brush); }
    /// Adds a soft light that dies away at the given radii.
    void Glow(Point centre, Point radii, Colour colour);
    /// Lays another picture over `box`, stretched to fill it: cells of an atlas, thumbnails.
    void Place(const Canvas& picture, Box box);

    /// The pixel's colour; places outside the canvas read its nearest edge.
    Colour Pixel(int x, int y) const;
    /// Rows of RGBA bytes from the top, with straight alpha.
    std::vector<std::uint8_t> Bytes() const;

private:
    template <typename Shader>
    void Blend(const Mask& mask, bool adds, Shader colourAt);
    void DrawFace(const Mask& mask, const Box& bounds, const Style& style);

    int width_;
    int height_;
    float scale_;
    std::vector<Colour> pixels_;  ///< premultiplied
};

// The materials that icons and plates are made of, so that gold is the same gold everywhere.

/// Polished gold, light above and deep below.
Brush GoldLeaf();
/// A colour lit from above.
Brush Shaded(Colour colour);

/// A raised, outlined object of a motif's size, filled with `brush`.
Style Solid(Brush brush);
/// A raised, outlined object in a shaded colour.
Style Enamel(Colour colour);
Style Gold();
Style Steel();
/// Flat detail painted on an object.
Style Flat(Colour colour);
/// Detail cut into an object.
Style Engraved(Colour colour);

}  // namespace Orvessa::Keepwright::Content::Paint
