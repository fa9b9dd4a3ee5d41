#include "content/generator/kit/paint/brush.hpp"

#include <algorithm>

#include <glm/geometric.hpp>

#include "content/generator/kit/paint/noise.hpp"

namespace Orvessa::Keepwright::Content::Paint {

Colour Sample(const Ramp& ramp, float along) {
    const std::size_t last = ramp.size() - 1;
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
    const Point step = (to - from) / glm::dot(to - from, to - from);
    return Brush([=, ramp = std::move(ramp)](Point at, const Box&) {
        return Sample(ramp, glm::dot(at - from, step));
    });
}

Brush Grained(Brush brush, float strength, Point patchSize) {
    return Brush([=, brush = std::move(brush)](Point at, const Box& bounds) {
        const Colour colour = brush.At(at, bounds);
        const float gain = 1 + strength * Noise(at / patchSize);
        return Colour{colour.r * gain, colour.g * gain, colour.b * gain, colour.a};
    });
}

}  // namespace Orvessa::Keepwright::Content::Paint
