/*
 * Builds flat ground quads, and hangs meshes on new nodes of the world's layer.
 */
#include "world3d/world_mesh.hpp"

#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

Ref<Mesh> FlatQuad(const Rect& area, float height, std::string name) {
    // The corners double as fractions of the area: over x 2 to 6 and z 1 to 3, (1, 0) lands at (6,
    // 1). The index order turns both triangles upward.
    MeshData quad{.uvs = {{0, 0}, {1, 0}, {1, 1}, {0, 1}}, .indices = {0, 2, 1, 0, 3, 2}};
    for (const Vec2 uv : quad.uvs) {
        const Vec2 corner = area.Min() + area.Size() * uv;
        quad.positions.emplace_back(corner.x, height, corner.y);
        quad.normals.push_back(kUp);
    }
    return std::make_shared<Mesh>(std::move(quad), std::move(name));
}

Handle<MeshRenderer> AddWorldMesh(std::string name, Handle<Node> parent, Ref<Mesh> mesh,
                                  Ref<Material> material) {
    const Handle<Node> node = Node::Create(std::move(name), parent);
    node->SetLayer(ZARN_World3D::LAYER);
    return node->Add<MeshRenderer>(std::move(mesh), std::move(material));
}

}  // namespace Orvessa::Keepwright
