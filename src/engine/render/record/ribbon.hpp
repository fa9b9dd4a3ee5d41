// A strip along a run of points: what lines and trails are made of.
#pragma once

#include "engine/render/record/draw_queue.hpp"

namespace Orvessa {

struct RibbonPoint {
    Vec3 position{0};  ///< in the world
    float width = 1;
    Color color = kWhite;
    float u = 0;  ///< the texture coordinate along the strip
};

struct RibbonShape {
    std::optional<Vec3> normal{};  ///< the direction it faces; none: the viewer
    bool closed = false;           ///< its last point repeats its first
    int capVertices = 0;           ///< rounds the two ends
    int cornerVertices = 0;        ///< rounds the outside of each bend
};

/// Submits the strip with the renderer's first material. Fewer than two points draw nothing.
void AddRibbon(DrawQueue& queue, std::span<const RibbonPoint> points, const RibbonShape& shape);

}  // namespace Orvessa
