#include "engine/render/mesh_renderer.hpp"

#include "engine/render/draw_queue.hpp"
#include "engine/render/precise_position.hpp"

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
    const Node& node = *GetNode();
    queue.AddMesh(
        mesh, {.matrix = node.WorldMatrix(), .remainder = PositionRemainder(node), .tint = color});
}

}  // namespace Orvessa
