// Draws all the quads that share one material.
#pragma once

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

}  // namespace Orvessa::Keepwright::Skills
