// The cells of skill atlases: ways to paint one, to change it, and to lay several out as an atlas.
#pragma once

#include "content/generator/effects/lights.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// One cell of an atlas.
using CellPainter = std::function<Canvas(int pixels)>;
/// For atlases of which only some cells are in use.
inline const CellPainter kUnpainted;

// ---- From a formula

CellPainter FromColours(const std::function<Colour(Point at)>& colourAt);
/// `hot` where it is strong.
CellPainter Lit(LightMotif motif, Colour colour, Colour hot = kWhite);
CellPainter Lit(const std::function<float(Point at)>& motif, Colour colour, Colour hot = kWhite);
/// Evenly coloured: for marks and stains.
CellPainter Stain(LightMotif motif, Colour colour);
/// Smoke, dust and mist.
CellPainter Cloud(Colour colour, int seed = 8);
/// A burning ball.
CellPainter Blaze();
/// Fire where the light is strong, in a black crust.
CellPainter Molten(LightMotif motif);

// ---- From shapes of the kit's square of 100 units

struct Coloured {
    Shape shape;
    Colour colour;
};
/// The layers from the back. `bevel` is the width of the edges that catch the light.
CellPainter Figure(std::vector<Coloured> layers, float bevel = 6);
/// A shape in a halo, of the same colour or another.
CellPainter Glowing(const Shape& shape, Colour colour);
CellPainter Glowing(const Shape& shape, Colour colour, Colour halo);

// ---- From other painters

/// The picture, made smaller or larger about the cell's middle.
CellPainter Resized(CellPainter painter, float factor);
/// The picture, mirrored for things that fly the other way.
CellPainter TurnedAbout(CellPainter painter);
/// The picture, which fades out between a height, in units from the top, and the cell's lower edge.
CellPainter FadingBelow(CellPainter painter, float height);
/// The pictures over one another, the first at the back.
CellPainter Layered(std::vector<CellPainter> painters);

/// Paints every pixel of a cell, which is 100 units wide.
void PaintOver(Canvas& canvas, const std::function<Colour(int x, int y, Point at)>& colourAt);

/// Three cells to a row, from the top left.
SpriteRecipe Atlas(std::string_view name, std::vector<CellPainter> cells);
/// Two larger cells to a row, for what is shown large.
SpriteRecipe LargeAtlas(std::string_view name, std::vector<CellPainter> cells);

}  // namespace Orvessa::Keepwright::Content::Paint
