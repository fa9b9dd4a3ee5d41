// The hills and plants of the delta, as shapes for the painted pictures.
#pragma once

#include "content/generator/kit/paint/shape.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright::Content::Paint::Scenery {

/// One limestone tower of a range.
struct Peak {
    float x = 0;
    float height = 0;
    float halfWidth = 0;
};

/// Wooded towers standing on the bottom edge of `extent`, between its sides.
Shape KarstRange(const std::vector<Peak>& peaks, Box extent);

/// A mass of leaves made of many small clumps.
Shape Foliage(Point centre, Point radii, float clumpRadius, Random& random);

/// A jointed bamboo stem along a curve, thinning from `width` at its first point.
Shape BambooCane(const Polyline& curve, float width);
/// A twig of hanging leaves that leaves `from` in a direction.
Shape BambooSpray(Point from, float degrees, float length, Random& random);

/// A slender areca palm.
Shape Palm(Point foot, float height, float lean);

}  // namespace Orvessa::Keepwright::Content::Paint::Scenery
