// The buildings and people of the start scene, in evening light. Each stands on `foot`.
#pragma once

#include "content/generator/kit/paint/canvas.hpp"

namespace Orvessa::Keepwright::Content::Paint::Scenery {

/// A three-arched gate under a two-storey pavilion. Its wall runs off to the right, and as far as
/// `leftWall` to the left.
void DrawCitadel(Canvas& canvas, Point foot, float leftWall = 330);
/// Lit storeys that narrow upward under tiled roofs, on a plinth. The lowest eaves are `width`
/// wide.
void DrawPagoda(Canvas& canvas, Point foot, float width, int storeys);
/// A thatched house with a lamp inside; about 120 units wide at size 1.
void DrawHouse(Canvas& canvas, Point foot, float size);

/// A sampan, poled by someone in a conical hat.
Shape Sampan(Point foot);
/// A water buffalo walking left, ridden by a child with a flute.
Shape Buffalo(Point foot);

}  // namespace Orvessa::Keepwright::Content::Paint::Scenery
