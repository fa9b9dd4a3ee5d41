#include "heroes/look/model_parts.hpp"

#include <algorithm>

#include "core/strings.hpp"
#include "engine/render/skinned_mesh_renderer.hpp"

namespace Orvessa::Keepwright {

std::vector<std::pair<std::string, std::string>> Assignments(std::span<const std::string> entries) {
    std::vector<std::pair<std::string, std::string>> pairs;
    for (const std::string& entry : entries) {
        const std::vector<std::string> sides = Strings::Split(entry, '=');
        if (sides.size() == 2) {
            pairs.emplace_back(sides[0], sides[1]);
        }
    }
    return pairs;
}

std::vector<Handle<MeshRenderer>> SkinsOf(Handle<Node> model) {
    const auto skins = model->GetAllInTree<SkinnedMeshRenderer>(Inactive::Include);
    return {skins.begin(), skins.end()};
}

std::vector<Handle<MeshRenderer>> RigidMeshesOf(Handle<Node> model, std::string_view prefix) {
    auto meshes = model->GetAllInTree<MeshRenderer>(Inactive::Include);
    std::erase_if(meshes, [&](const Handle<MeshRenderer>& mesh) {
        return mesh.As<SkinnedMeshRenderer>() || !NameOf(*mesh).starts_with(prefix);
    });
    return meshes;
}

void MeshCounts::Add(const MeshRenderer& renderer) {
    if (renderer.mesh) {
        triangles += renderer.mesh->TriangleCount();
        vertices += renderer.mesh->VertexCount();
    }
}

LongAxis::LongAxis(const Bounds& bounds) {
    for (int axis = 1; axis < 3; ++axis) {
        index = bounds.extents[axis] > bounds.extents[index] ? axis : index;
    }
    const float high = std::abs(bounds.Max()[index]);
    const float low = std::abs(bounds.Min()[index]);
    towardsTip[index] = Sign(high - low);
    reach = std::max(high, low);
}

Vec3 LongAxis::Scale(float along, float across) const {
    Vec3 scale(across);
    scale[index] = along;
    return scale;
}

}  // namespace Orvessa::Keepwright
