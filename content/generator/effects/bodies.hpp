// Cells that show bodies: solid things that catch the light, and beings that are made of it.
// They need no outline to be seen over grass.
#pragma once

#include "content/generator/effects/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// One piece of a solid thing, lit from the top left.
struct Carving {
    Shape shape;  ///< in the kit's square of 100 units
    Colour colour;
    float round = 5;  ///< how far its edges are rounded off, in units; below 0 it is pressed in
    float gloss = 0;  ///< 0 for earth and wood, 1 for polished metal
    float rough = 0;  ///< how uneven and spotted it is: 1 for rock
};
/// The pieces from the back. Each throws a soft shadow on those behind it.
CellPainter Carved(std::vector<Carving> pieces);

struct GhostLook {
    float body = 0.25f;     ///< how much there is of it between its edges
    float rim = 3;          ///< how broad its bright edges are, in units
    float halo = 0.5f;      ///< how much it lights up the air
    float frays = 0;        ///< the share of its height that dissolves at its foot
    Colour light = kWhite;  ///< of its edges
};
/// A being of light or smoke, bright at its edges and clear within.
CellPainter Ghost(const Shape& shape, Colour colour, const GhostLook& look = {});

/// Thin lines that shine.
CellPainter Inscribed(const Shape& lines, Colour colour);

/// A broken stone that fills a square of -1..1, with y upward.
Colour StoneAt(Point at, Colour colour, int seed);
CellPainter Stone(Colour colour, int seed = 1);
/// A bubble that fills a square of -1..1, clear but for its edge and its glints.
Colour BubbleAt(Point at, Colour colour);

/// The painter's picture, made smaller or larger about the cell's middle.
CellPainter Resized(CellPainter painter, float factor);
/// The painter's picture, mirrored for things that fly the other way.
CellPainter TurnedAbout(CellPainter painter);
/// The painter's picture, which fades out between a height, in units from the top, and the cell's
/// lower edge.
CellPainter FadingBelow(CellPainter painter, float height);
/// The painters' pictures over one another, the first at the back.
CellPainter Layered(std::vector<CellPainter> painters);

/// An open hand with its fingers up.
Shape OpenHand();
/// The lines that a palm is read by, to be cut out of it.
Shape PalmLines();
/// A lotus from the side, of light.
CellPainter LotusOfLight(Colour colour);

/// A line that grows thinner from its beginning to its end.
Shape Tapered(const Polyline& points, float from, float to);
Shape Tapered(std::string_view path, float from, float to);

}  // namespace Orvessa::Keepwright::Content::Paint
