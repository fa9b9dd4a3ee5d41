/*
 * Computes repeatable noise from hashed lattice points and builds brushes that pick a colour by
 * place. Gradient brushes reduce a place to a number that runs from 0 to 1 and leave the clamping
 * to `Sample`. `Grained` wraps another brush and scales its colour by `Noise`.
 */
#include "content/generator/kit/paint/brush.hpp"

#include <algorithm>

#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace Orvessa::Keepwright::Content::Paint {
namespace {

float LatticeValue(int x, int y, int period, int seed) {
    if (period > 0) {
        // The second remainder handles negatives: with a period of 4, -1 becomes 3.
        x = (x % period + period) % period;
        y = (y % period + period) % period;
    }
    std::uint32_t hash = x * 0x9e3779b1u ^ y * 0x85ebca77u ^ seed * 0xc2b2ae3du;
    hash = (hash ^ hash >> 15) * 0x2c1b3c6du;
    hash = (hash ^ hash >> 12) * 0x297a2d39u;
    // The top 24 bits fit a float exactly and give values from -1 to just under 1.
    return static_cast<float>(hash >> 8) / (1 << 23) - 1;
}

float Octave(Point at, int period, int seed) {
    const Point cell = glm::floor(at);
    const Point blend = glm::smoothstep(0.0f, 1.0f, at - cell);
    const int x = static_cast<int>(cell.x);
    const auto row = [&](int y) {
        return glm::mix(LatticeValue(x, y, period, seed), LatticeValue(x + 1, y, period, seed),
                        blend.x);
    };
    return glm::mix(row(static_cast<int>(cell.y)), row(static_cast<int>(cell.y) + 1), blend.y);
}

}  // namespace

float Noise(Point at, NoiseOptions options) {
    float sum = 0;
    float weights = 0;
    for (int octave = 0; octave < options.octaves; ++octave) {
        const int fineness = 1 << octave;
        const Point place = at * static_cast<float>(fineness);
        // The period grows with the fineness, so every octave repeats over the same distance.
        // Three octaves weigh 1, 0.5 and 0.25, and dividing by their sum of 1.75 keeps the range.
        // At least one octave is needed.
        sum += Octave(place, options.period * fineness, options.seed * 16 + octave) / fineness;
        weights += 1.0f / fineness;
    }
    return sum / weights;
}

Colour Sample(const Ramp& ramp, float along) {
    const std::size_t last = ramp.size() - 1;
    // With three colours, 0.75 lands at 1.5, halfway between the last two. NaN fails the
    // comparison and gets the first colour. The ramp must not be empty.
    const float place = along > 0 ? std::min(along, 1.0f) * last : 0;
    const auto step = static_cast<std::size_t>(place);
    return Mix(ramp[step], ramp[std::min(step + 1, last)], place - step);
}

Brush::Brush(Colour colour) : function_([colour](Point, const Box&) { return colour; }) {}

Brush Vertical(Ramp ramp) {
    return Brush([ramp = std::move(ramp)](Point at, const Box& bounds) {
        return Sample(ramp, (at.y - bounds.top) / bounds.Height());
    });
}

Brush Horizontal(Ramp ramp) {
    return Brush([ramp = std::move(ramp)](Point at, const Box& bounds) {
        return Sample(ramp, (at.x - bounds.left) / bounds.Width());
    });
}

Brush Radial(Ramp ramp) {
    return Brush([ramp = std::move(ramp)](Point at, const Box& bounds) {
        const Point size{bounds.Width(), bounds.Height()};
        return Sample(ramp, 2 * glm::length((at - bounds.Centre()) / size));
    });
}

Brush Linear(Point from, Point to, Ramp ramp) {
    // Dividing by the squared length makes the dot product 0 at `from` and 1 at `to`, so the two
    // must differ.
    const Point step = (to - from) / glm::dot(to - from, to - from);
    return Brush([=, ramp = std::move(ramp)](Point at, const Box&) {
        return Sample(ramp, glm::dot(at - from, step));
    });
}

Brush Grained(Brush brush, float strength, Point patchSize) {
    return Brush([=, brush = std::move(brush)](Point at, const Box& bounds) {
        const Colour colour = brush.At(at, bounds);
        // A strength of 0.2 keeps the gain between 0.8 and 1.2. Bright channels may pass 1, and
        // alpha is left alone.
        const float gain = 1 + strength * Noise(at / patchSize);
        return Colour{colour.r * gain, colour.g * gain, colour.b * gain, colour.a};
    });
}

}  // namespace Orvessa::Keepwright::Content::Paint
