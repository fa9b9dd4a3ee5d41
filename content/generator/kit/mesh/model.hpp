#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/generator/kit/mesh/mesh.hpp"
#include "content/generator/kit/mesh/placement.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// One named place in a model's tree: a mesh, a hinge, a marker or a bone.
struct ModelNode {
    std::string name;
    std::optional<int> parent;  ///< index of an earlier node; none at the top
    Placement placement;
    Mesh mesh;  ///< may be empty
};

/// A tree of nodes, parents first. A node's index is also its index in the glTF file.
struct Model {
    std::vector<ModelNode> nodes;

    /// Returns the new node's index.
    int Add(ModelNode node);
    /// From a node's frame to the model's.
    glm::mat4 ToModel(int node) const;
    /// Every mesh in its place, as one: what the studio takes.
    Mesh Flattened() const;
};

}  // namespace Orvessa::Keepwright::Content::Models
