// Shows a line of some width through a list of points.
#pragma once

#include "engine/render/renderer.hpp"

namespace Orvessa {

enum class LineFacing { Viewer, NodeZ };
enum class LineTexturing {
    Stretch,  ///< once over the whole line
    Tile,     ///< once for each unit of length
};

/// Without a material it uses the default sprite material.
class LineRenderer : public Renderer {
public:
    Bounds WorldBounds() const override;
    std::unique_ptr<Component> Copy() const override;

    std::vector<Vec3> points;
    bool worldSpace = true;  ///< otherwise the points move with the node
    bool loop = false;
    float startWidth = 1;
    float endWidth = 1;
    Color startColor = kWhite;
    Color endColor = kWhite;
    int capVertices = 0;
    int cornerVertices = 0;
    LineFacing facing = LineFacing::Viewer;
    LineTexturing texturing = LineTexturing::Stretch;

private:
    void Submit(DrawQueue& queue) override;
    Mat4 ToWorld() const { return worldSpace ? Mat4(1) : GetNode()->WorldMatrix(); }
};

}  // namespace Orvessa
