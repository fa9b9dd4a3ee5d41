// Where the corners of a quad lie, and the one draw of all that share a material.
#pragma once

#include <array>
#include <vector>

#include "engine/math/vectors.hpp"
#include "engine/render/record/vertex.hpp"
#include "engine/render/renderer.hpp"

namespace Orvessa::Keepwright::Skills {

/// Its owner refills `vertices` before the camera culls: four for each quad, in order around it.
/// It is never culled.
class QuadBatch : public Renderer {
public:
    /// On a node of its own, below `parent`.
    static Handle<QuadBatch> Make(std::string name, Handle<Node> parent, int layer,
                                  Ref<Material> material);

    Bounds WorldBounds() const override;

    std::vector<Vertex> vertices;

protected:
    void Submit(DrawQueue& queue) override;
};

/// In order around the quad.
using Corners = std::array<Vec3, 4>;

/// How the 3D world is looked at. Its axes need not be of length 1. Sizes are in metres, from the
/// middle of a quad to its edge.
struct QuadView {
    static QuadView Now();

    Vec3 R{0};   ///< shows as one metre to the right
    Vec3 U{0};   ///< shows as one metre up
    Vec3 TC{0};  ///< towards the camera, of length 1
    std::vector<Vec3> biasAt{};
    float biasM = 5;  ///< metres

    Corners Bill(Vec3 at, float size, float degrees) const;
    /// Stands on its point.
    Corners BillTall(Vec3 at, float width, float height) const;
    Corners Stretch(Vec3 from, Vec3 to, float width) const;
    /// To the right of a direction as it shows.
    Vec3 SideOf(Vec3 direction) const;
    static Corners Ground(Vec3 at, float size, float degrees);

    /// Brings what is near one of `biasAt` forward by up to `biasM`.
    Vec3 Bias(Vec3 point) const;
};

}  // namespace Orvessa::Keepwright::Skills
