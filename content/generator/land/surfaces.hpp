// The kinds of ground, each painted onto a tile.
#pragma once

#include "content/generator/land/tile.hpp"

namespace Orvessa::Keepwright::Content::Paint {

struct Meadow {
    Ramp greens;
    int flowerBeds = 0;
};
Canvas PaintGrass(Tile tile, const Meadow& meadow);

struct Soil {
    Ramp browns;
    int pebbles = 0;
};
Canvas PaintSoil(Tile tile, const Soil& soil);

/// Bare cliffs, split by cracks.
Canvas PaintRock(Tile tile, const Ramp& greys);

/// Worn flagstones, in courses.
Canvas PaintPaving(Tile tile, int courses);
/// Broad patches in red and green, and fine ones in blue.
Canvas PaintNoise(Tile tile);
/// White in the middle, and black at the edges: the shape of a contact shadow.
Canvas PaintBlob(Tile tile);

}  // namespace Orvessa::Keepwright::Content::Paint
