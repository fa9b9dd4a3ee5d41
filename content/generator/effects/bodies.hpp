// Cells that show bodies: solid things that catch the light, and beings that are made of it.
// They need no outline to be seen over grass.
#pragma once

#include "content/generator/effects/cells.hpp"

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

/// A staff at the end of a swing to the right, in the light that it draws behind it. The staff
/// stands upright in its own square.
CellPainter StaffSwing(const std::vector<Carving>& staff, Colour light);

/// Earth that a blow has cracked.
Colour CrackedGround(Point at);
/// A hole in a rim of earth and cracks, out of which something has broken or into which it has
/// struck.
Colour BrokenGround(Point at);

/// Both are made of light.
CellPainter LotusOfLight(Colour colour);
CellPainter BellOfLight(Colour colour);

}  // namespace Orvessa::Keepwright::Content::Paint
