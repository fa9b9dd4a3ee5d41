// Colours, noise, and what shapes are filled with: a colour, a gradient, or any function of the
// place.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "content/generator/kit/paint/shape.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// An sRGB colour with straight
/// alpha, each channel from 0 to 1.
struct Colour {
    float r = 0;
    float g = 0;
    float b = 0;
    float a = 1;

    constexpr Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

/// The opaque colour written 0xRRGGBB.
constexpr Colour Hex(std::uint32_t rgb) {
    const auto channel = [rgb](int shift) { return static_cast<float>(rgb >> shift & 0xff) / 255; };
    return {channel(16), channel(8), channel(0)};
}

constexpr Colour Mix(Colour from, Colour to, float share) {
    const auto mix = [share](float a, float b) { return a + (b - a) * share; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

/// Towards a warm white, as in sunlight.
constexpr Colour Lighter(Colour colour, float share) {
    return Mix(colour, Hex(0xfffaeb).WithAlpha(colour.a), share);
}

/// Towards a warm black, so that shade never turns grey.
constexpr Colour Darker(Colour colour, float share) {
    return Mix(colour, Hex(0x140806).WithAlpha(colour.a), share);
}

// The palette that all stand-in art shares.
inline constexpr Colour kClear = {0, 0, 0, 0};
inline constexpr Colour kWhite = Hex(0xffffff);
inline constexpr Colour kBlack = Hex(0x000000);
inline constexpr Colour kInk = Hex(0x1c0f0a);
inline constexpr Colour kGold = Hex(0xe9c46c);
inline constexpr Colour kDarkGold = Hex(0x966e38);
inline constexpr Colour kWood = Hex(0x221813);
inline constexpr Colour kTimber = Hex(0x8a5630);
inline constexpr Colour kLacquer = Hex(0xa82b23);
inline constexpr Colour kPaper = Hex(0xe0d4bd);
inline constexpr Colour kCream = Hex(0xfcf0d6);
inline constexpr Colour kJade = Hex(0x3fa678);
inline constexpr Colour kLeaf = Hex(0x6fa83c);
inline constexpr Colour kIndigo = Hex(0x35639e);

struct NoiseOptions {
    int octaves = 3;
    int period = 0;  ///< the noise repeats after this many units on both axes; 0 for never
    int seed = 0;
};

/// Smooth noise for grain, clouds and ground, the same on every run: from -1 to 1, with features
/// about one unit across.
float Noise(Point at, NoiseOptions options = {});

/// Colours at even steps from 0 to 1.
using Ramp = std::vector<Colour>;

/// The ramp's colour at `along`, held at its ends.
Colour Sample(const Ramp& ramp, float along);

/// What a shape is filled with: a colour, a gradient, or any function of the place.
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
