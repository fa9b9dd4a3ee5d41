/*
 * Turns an imported list of nodes into live scene nodes, and works out a node's path and turn
 * within that list. Building takes two passes, first all nodes with their poses and then the
 * renderers, because a skin may name bones that come later in the list. Detail levels are grouped
 * last, as they are found by searching the finished tree for renderers.
 */
#include "engine/render/assets/model.hpp"

#include "engine/render/assets/gltf_importer.hpp"
#include "engine/render/lod_group.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace Orvessa {
namespace {

/// The share of the picture's height down to which the most detailed level shows. Each later
/// level halves it, and the last one shows at any size.
constexpr float kFullDetailShare = 0.25f;

void AddRenderer(Node& node, const ModelNode& source, const std::vector<Handle<Node>>& made) {
    Handle<MeshRenderer> renderer;
    if (source.bones.empty()) {
        renderer = node.Add<MeshRenderer>();
    } else {
        const Handle<SkinnedMeshRenderer> skinned = node.Add<SkinnedMeshRenderer>();
        for (const int bone : source.bones) {
            // Bones go in by the order of `source.bones`, since the mesh's vertices and bind poses
            // refer to them by that position.
            skinned->bones.push_back(made.at(bone));
        }
        renderer = skinned;
    }
    renderer->mesh = source.mesh;
    renderer->materials = source.materials;
}

// Collects level after level until no node's name ends in the next suffix, so a gap ends the
// search: "_LOD0" and "_LOD2" alone give one level and no group.
void AddLodGroup(Node& root) {
    const std::vector<Handle<Renderer>> renderers = root.GetAllInTree<Renderer>();
    std::vector<LodLevel> levels;
    for (float share = kFullDetailShare;; share /= 2) {
        const std::string suffix = fmt::format("_LOD{}", levels.size());
        LodLevel level{.minScreenShare = share};
        std::ranges::copy_if(renderers, std::back_inserter(level.renderers), [&](const auto& each) {
            return each->GetNode()->Name().ends_with(suffix);
        });
        if (level.renderers.empty()) {
            break;
        }
        levels.push_back(std::move(level));
    }
    if (levels.size() > 1) {
        // Three levels start as 0.25, 0.125 and 0.0625, and this makes the last one 0.
        levels.back().minScreenShare = 0;
        root.Add<LodGroup>()->SetLevels(std::move(levels));
    }
}

}  // namespace

Ref<Model> Model::FromFile(const ResourceFile& file) {
    return Gltf::Import(file.bytes);
}

Handle<Node> Model::Instantiate(Handle<Node> parent) const {
    const Handle<Node> root = Node::Create(Name(), parent);
    std::vector<Handle<Node>> made;
    for (const ModelNode& source : nodes) {
        // A parent comes earlier in the list, so its node has been made by now.
        made.push_back(Node::Create(source.name, source.parent ? made.at(*source.parent) : root));
        made.back()->SetLocalPose(source.position, source.rotation, source.scale);
    }
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        if (nodes[i].mesh) {
            AddRenderer(*made[i], nodes[i], made);
        }
    }
    AddLodGroup(*root);
    return root;
}

std::string Model::PathOf(int node) const {
    const ModelNode& source = nodes.at(node);
    return source.parent ? PathOf(*source.parent) + "/" + source.name : source.name;
}

Quat Model::TurnOf(const ModelNode& node) const {
    // The parent's turn stands on the left, so it applies after the node's own.
    return node.parent ? TurnOf(nodes.at(*node.parent)) * node.rotation : node.rotation;
}

}  // namespace Orvessa
