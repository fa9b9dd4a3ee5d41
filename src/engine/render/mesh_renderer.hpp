// Renderers that show a mesh.
#pragma once

#include "engine/render/assets/mesh.hpp"
#include "engine/render/renderer.hpp"

namespace Orvessa {

/// Shows it at its node. Draws nothing without a material.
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

/// Shows a mesh that follows a skeleton. It reads the bones' nodes when a camera draws, so whatever
/// posed them last counts. Without a bone for each bind pose it shows the mesh as it was modelled.
/// It is a `MeshRenderer` too: a search for those alone has to pass over it.
class SkinnedMeshRenderer : public MeshRenderer {
public:
    /// Follows the pose.
    Bounds WorldBounds() const override;
    std::unique_ptr<Component> Copy() const override;
    void Relink(const CopyMap& copies) override;

    std::vector<Handle<Node>> bones;

private:
    void Submit(DrawQueue& queue) override;
    bool HasSkeleton() const;
};

}  // namespace Orvessa
