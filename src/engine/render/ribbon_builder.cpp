#include "engine/render/ribbon_builder.hpp"

namespace Orvessa {

void RibbonBuilder::Row(std::initializer_list<RibbonVertex> across) {
    for (const RibbonVertex& vertex : across) {
        mesh_.positions.push_back(vertex.at);
        mesh_.colors.push_back(vertex.color);
        mesh_.uvs.push_back(vertex.uv);
    }
    if (++rows_ > 1) {
        JoinLastRows(Count(across));
    }
}

void RibbonBuilder::JoinLastRows(std::uint32_t width) {
    std::vector<std::uint32_t>& indices = mesh_.indices;
    const std::uint32_t first = Count(mesh_.positions) - 2 * width;
    for (std::uint32_t older = first; older + 1 < first + width; ++older) {
        const std::uint32_t newer = older + width;
        indices.insert(indices.end(), {older, newer, older + 1, older + 1, newer, newer + 1});
        if (sides_ == RibbonSides::Both) {
            indices.insert(indices.end(), {older, older + 1, newer, older + 1, newer + 1, newer});
        }
    }
}

Handle<MeshRenderer> MakeRibbon(const RibbonPlace& place, Ref<Material> material) {
    const Handle<Node> node = Node::Create(place.name, place.parent);
    node->SetLayer(place.layer);
    node->SetPosition(Vec3(0));
    node->SetRotation(Quat());
    return node->Add<MeshRenderer>(std::make_shared<Mesh>(MeshData(), place.name),
                                   std::move(material));
}

MeshData& ClearRibbon(MeshRenderer& ribbon) {
    MeshData& mesh = ribbon.mesh->Edit();
    mesh.Clear();
    return mesh;
}

}  // namespace Orvessa
