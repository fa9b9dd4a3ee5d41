// A tree of named nodes with meshes, materials, skins and clips, loaded from a binary glTF file.
#pragma once

#include "engine/animation/animation_clip.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/assets/mesh.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa {

struct ModelNode {
    std::string name;
    std::optional<int> parent;  ///< an earlier node; none: directly below the model's root
    Vec3 position{0};
    Quat rotation;
    Vec3 scale{1};
    Ref<Mesh> mesh;
    std::vector<Ref<Material>> materials;
    std::vector<int> bones;  ///< the node for each of the mesh's bind poses
};

class Model : public Asset {
public:
    static constexpr std::array kExtensions{".glb"};
    static Ref<Model> FromFile(const ResourceFile& file);

    /// Builds it in the scene, below a new node of the model's name. All copies share the meshes,
    /// materials and clips. Meshes whose names end in "_LOD0", "_LOD1" and so on get a `LodGroup`.
    Handle<Node> Instantiate(Handle<Node> parent = {}) const;

    /// The names from below the root down to a node, joined by "/".
    std::string PathOf(int node) const;
    /// How one of its nodes is turned within the model.
    Quat TurnOf(const ModelNode& node) const;

    std::vector<ModelNode> nodes;
    std::vector<Ref<AnimationClip>> clips;
};

}  // namespace Orvessa
