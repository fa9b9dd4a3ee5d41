// A tree of meshes with its bones and clips, and its glTF file.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/generator/kit/mesh/mesh.hpp"
#include "core/bytes.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// One named place in a model's tree: a mesh, a hinge, a marker or a bone.
struct ModelNode {
    std::string name;
    std::optional<int> parent;  ///< index of an earlier node; none at the top
    Placement placement;
    Mesh mesh;                  ///< may be empty
    bool skinned = false;       ///< the model's bones move its mesh
    std::optional<int> meshOf;  ///< shows the mesh of that earlier node instead of its own
};

/// A node's local pose at evenly spaced times. Either list may be empty, or one lasting value.
struct Track {
    int node = 0;
    std::vector<glm::vec3> positions;
    std::vector<glm::quat> rotations;
};

struct Animation {
    std::string name;
    float length = 0;  ///< seconds
    float frameRate = 0;
    bool loops = false;
    std::vector<Track> tracks;
};

/// A tree of nodes, parents first. A node's index is also its index in the glTF file.
struct Model {
    std::vector<ModelNode> nodes;
    int boneCount = 0;  ///< the first so many nodes are the bones, in their bind pose
    std::vector<Animation> animations;

    /// Returns the new node's index.
    int Add(ModelNode node);
    /// From a node's frame to the model's.
    glm::mat4 ToModel(int node) const;
};

/// A model as an ordinary, right-handed binary glTF file: x is negated, the winding reversed and
/// v turned over, all of which the engine's loader undoes. Materials are white and hold only a
/// name.
Bytes ToGlb(const Model& model);
/// A model of a single node.
Bytes ToGlb(std::string name, Mesh mesh);

}  // namespace Orvessa::Keepwright::Content::Models
