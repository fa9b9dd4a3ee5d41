#include "engine/render/mesh_renderer.hpp"

#include "engine/render/draw_queue.hpp"

namespace Orvessa {

MeshRenderer::MeshRenderer(Ref<Mesh> shape, Ref<Material> material) : mesh(std::move(shape)) {
    SetMaterial(std::move(material));
}

Bounds MeshRenderer::WorldBounds() const {
    return (mesh ? mesh->LocalBounds() : Bounds{}).Transformed(GetNode()->WorldMatrix());
}

std::unique_ptr<Component> MeshRenderer::Copy() const {
    return std::make_unique<MeshRenderer>(*this);
}

void MeshRenderer::Submit(DrawQueue& queue) {
    queue.AddMesh(mesh, {.matrix = GetNode()->WorldMatrix(), .tint = color});
}

}  // namespace Orvessa
