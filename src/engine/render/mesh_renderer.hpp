// Shows a mesh at its node.
#pragma once

#include "engine/render/mesh.hpp"
#include "engine/render/renderer.hpp"

namespace Orvessa {

/// Draws nothing without a material.
class MeshRenderer : public Renderer {
public:
    MeshRenderer() = default;
    MeshRenderer(Ref<Mesh> shape, Ref<Material> material);

    Bounds WorldBounds() const override;
    std::unique_ptr<Component> Copy() const override;

    Ref<Mesh> mesh;

protected:
    void Submit(DrawQueue& queue) override;
};

}  // namespace Orvessa
