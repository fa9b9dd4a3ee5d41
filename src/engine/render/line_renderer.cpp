/*
 * Turns a list of points into a ribbon with position, width, colour and texture coordinate at each
 * point, and hands it to AddRibbon. Submit goes over the points twice, because a point's share of
 * the line is known only once the whole length has been summed.
 */
#include "engine/render/line_renderer.hpp"

#include "engine/render/record/ribbon.hpp"

namespace Orvessa {

Bounds LineRenderer::WorldBounds() const {
    Bounds bounds = Bounds::Around(points).Transformed(ToWorld());
    bounds.extents += std::max(startWidth, endWidth);
    return bounds;
}

std::unique_ptr<Component> LineRenderer::Copy() const {
    return std::make_unique<LineRenderer>(*this);
}

void LineRenderer::Submit(DrawQueue& queue) {
    if (points.size() < 2) {
        return;
    }
    // Kept between calls so that its memory is reused.
    static std::vector<RibbonPoint> ribbon;
    ribbon.clear();
    const Mat4 toWorld = ToWorld();
    float length = 0;
    // A loop takes one step more, where the modulo leads back to point 0: with 3 points, i runs
    // from 0 to 3.
    for (std::size_t i = 0; i < points.size() + (loop ? 1 : 0); ++i) {
        const Vec3 position = TransformPoint(toWorld, points[i % points.size()]);
        length += i == 0 ? 0 : Distance(ribbon.back().position, position);
        ribbon.push_back({.position = position, .u = length});
    }
    for (RibbonPoint& point : ribbon) {
        const float share = InverseLerp(0, length, point.u);
        point.width = Lerp(startWidth, endWidth, share);
        point.color = Lerp(startColor, endColor, share) * color;
        point.u = texturing == LineTexturing::Tile ? point.u : share;
    }

    RibbonShape shape{.closed = loop, .capVertices = capVertices, .cornerVertices = cornerVertices};
    if (facing == LineFacing::NodeZ) {
        shape.normal = -GetNode()->Forward();
    }
    AddRibbon(queue, ribbon, shape);
}

}  // namespace Orvessa
