// What a shape is filled with: a colour, a gradient, or any function of the place.
#pragma once

#include <functional>
#include <vector>

#include "content/generator/kit/paint/colour.hpp"
#include "content/generator/kit/paint/shape.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// Colours at even steps from 0 to 1.
using Ramp = std::vector<Colour>;

/// The ramp's colour at `along`, held at its ends.
Colour Sample(const Ramp& ramp, float along);

class Brush {
public:
    /// Gives the colour at a place of a shape that has these bounds.
    using Function = std::function<Colour(Point at, const Box& bounds)>;

    Brush(Colour colour = kWhite);
    explicit Brush(Function function) : function_(std::move(function)) {}

    Colour At(Point at, const Box& bounds) const { return function_(at, bounds); }

private:
    Function function_;
};

/// From the top of the shape to its bottom.
Brush Vertical(Ramp ramp);
/// From the left of the shape to its right.
Brush Horizontal(Ramp ramp);
/// From the middle of the shape to the ellipse that touches its bounds.
Brush Radial(Ramp ramp);
/// Between two places of the canvas.
Brush Linear(Point from, Point to, Ramp ramp);
/// `brush`, lighter and darker in patches of the given size: long ones for wood, round for paper.
Brush Grained(Brush brush, float strength, Point patchSize);

}  // namespace Orvessa::Keepwright::Content::Paint
