// What the cells of skill atlases show. Each motif fills a square of -1..1, with y upward.
#pragma once

#include "content/generator/effects/tables.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// How strongly the light shines at a point, 0..1.
using LightMotif = float (*)(Point at);

namespace Lights {

float Glow(Point at);
float Star(Point at);
float Ring(Point at);
/// A sickle of light, open to the left.
float Arc(Point at);
float ThreeArcs(Point at);
/// A sickle for strokes that fly to the left.
float Stroke(Point at);
/// From the left to the right, where it is brightest.
float Thrust(Point at);
/// Rays and sparks that fly apart.
float Burst(Point at);
float Cracks(Point at);
float Swirl(Point at);
/// A blot with a ragged edge.
float Blot(Point at);
/// A thin spear of light, with its point to the right.
float Needle(Point at);
/// Loose threads from the left to the right.
float Threads(Point at);

}  // namespace Lights

/// It looks to the right, with its jaws open.
Shape DragonHead();

/// One cell of an atlas.
using CellPainter = std::function<Canvas(int pixels)>;

/// White-hot where it is strong.
CellPainter Lit(LightMotif motif, Colour colour);
CellPainter Lit(const std::function<float(Point at)>& motif, Colour colour);
/// Evenly coloured: for marks and stains.
CellPainter Stain(LightMotif motif, Colour colour);
/// Smoke, dust and mist.
CellPainter Cloud(Colour colour, int seed = 8);
/// A burning ball.
CellPainter Blaze();
/// Any formula.
CellPainter FromColours(const std::function<Colour(Point at)>& colourAt);
/// Fire where the light is strong, in a black crust.
CellPainter Molten(LightMotif motif);
/// For atlases of which only some cells are in use.
inline const CellPainter kUnpainted;
/// Shapes of the kit's square of 100 units, from the back.
struct Coloured {
    Shape shape;
    Colour colour;
};
/// `bevel` is the width of the edges that catch the light.
CellPainter Figure(std::vector<Coloured> layers, float bevel = 6);
/// A shape in a halo, of the same colour or another.
CellPainter Glowing(const Shape& shape, Colour colour);
CellPainter Glowing(const Shape& shape, Colour colour, Colour halo);

/// The cells in rows from the top left, three to a row. Twice the pixels cost four times the
/// memory: only for what is shown large.
SpriteRecipe Atlas(std::string_view name, std::vector<CellPainter> cells, int cellPixels = 128);

}  // namespace Orvessa::Keepwright::Content::Paint
