/*
 * Builds a model from the bytes of a glTF file. The constructor reads the document and its
 * materials; `Import` then walks the scene tree and notes in `placeOf_` where each file node lands
 * in the model. Meshes and bones follow only once the whole tree is placed, because a skin may
 * name joints from anywhere in it. Clips come last, since they need the paths of the placed nodes.
 */
#include "engine/render/gltf/importer.hpp"

#include <glm/gtc/type_ptr.hpp>

#include "engine/render/gltf/readers.hpp"

namespace Orvessa::Gltf {
namespace {

/// The scene tree is walked by recursion.
constexpr int kMaxDepth = 128;
constexpr std::size_t kMaxNameLength = 256;

/// A vector or matrix that a node states, or `absent`.
template <class Value>
Value ValueOf(const std::vector<double>& numbers, Value absent) {
    if (!numbers.empty()) {
        // A Vec3 takes 3 numbers and a Mat4 takes 16. The check keeps the writes through
        // `value_ptr` inside the value.
        Require(numbers.size() == sizeof(Value) / sizeof(float), "a node's pose is malformed");
        for (std::size_t i = 0; i < numbers.size(); ++i) {
            // Tested as a double, before a cast that would be undefined for a number out of
            // float's range. NaN fails the comparison too.
            Require(std::abs(numbers[i]) <= std::numeric_limits<float>::max(),
                    "a number is not finite");
            glm::value_ptr(absent)[i] = static_cast<float>(numbers[i]);
        }
    }
    return absent;
}

void ReadPose(const tinygltf::Node& source, ModelNode& node) {
    if (source.matrix.empty()) {
        node.position = LeftHanded(ValueOf(source.translation, Vec3(0)));
        node.rotation = LeftHandedRotation(ValueOf(source.rotation, Vec4(0, 0, 0, 1)));
        node.scale = ValueOf(source.scale, Vec3(1));
        return;
    }
    // A matrix is taken apart into the same three values: its fourth column is the position, and
    // its z and y axes give the rotation.
    const Mat4 matrix = LeftHanded(ValueOf(source.matrix, Mat4(1)));
    const glm::mat3 axes(matrix);
    node.position = matrix[3];
    node.rotation = LookRotation(axes[2], axes[1]);
    // A rotation cannot mirror, so a negative determinant goes into the x scale: axes of lengths
    // 2, 1, 1 with determinant -2 give (-2, 1, 1).
    node.scale = {Length(axes[0]) * Sign(glm::determinant(axes)), Length(axes[1]), Length(axes[2])};
}

class Importer {
public:
    explicit Importer(std::string_view bytes)
        : document_(bytes),
          file_(document_.File()),
          materials_(ReadMaterials(document_)),
          placeOf_(file_.nodes.size()) {}

    Ref<Model> Import() {
        // `defaultScene` is -1 when the file names none; the first scene is used then.
        for (const int root : At(file_.scenes, std::max(file_.defaultScene, 0)).nodes) {
            AddTree(root, std::nullopt, 0);
        }
        std::vector<std::string> paths(file_.nodes.size());
        for (std::size_t i = 0; i < paths.size(); ++i) {
            if (placeOf_[i]) {
                AddMesh(file_.nodes[i], model_->nodes[*placeOf_[i]]);
                paths[i] = model_->PathOf(*placeOf_[i]);
            }
        }
        for (const tinygltf::Animation& animation : file_.animations) {
            model_->clips.push_back(ReadClip(document_, animation, paths));
        }
        return model_;
    }

private:
    void AddTree(int index, std::optional<int> parent, int depth) {
        const tinygltf::Node& source = At(file_.nodes, index);
        Require(!placeOf_[index], "a node is its own ancestor, or has two parents");
        Require(depth < kMaxDepth, "the nodes are nested too deeply");
        Require(source.name.size() <= kMaxNameLength, "a node's name is too long");
        // Set before the children are walked, so that a node listing itself as a child is caught
        // on the second visit. The count before the push is the new node's index.
        placeOf_[index] = Count(model_->nodes);
        const std::string name = source.name.empty() ? fmt::format("Node{}", index) : source.name;
        model_->nodes.push_back({.name = name, .parent = parent});
        // The node is filled in at once, as pushing the children may move the vector's elements
        // and leave a reference dangling.
        ReadPose(source, model_->nodes.back());
        for (const int child : source.children) {
            AddTree(child, placeOf_[index], depth + 1);
        }
    }

    void AddMesh(const tinygltf::Node& source, ModelNode& node) {
        if (source.mesh < 0) {
            return;
        }
        // The skin is part of the key because bind poses and bone weights are read into the mesh.
        // Nodes that agree in both numbers share one mesh.
        Ref<Mesh>& mesh = meshes_[{source.mesh, source.skin}];
        if (!mesh) {
            mesh = ReadMesh(document_, source.mesh, source.skin);
        }
        node.mesh = mesh;
        // One material per primitive, in the order in which `ReadMesh` makes the sub-meshes.
        for (const tinygltf::Primitive& primitive : file_.meshes[source.mesh].primitives) {
            node.materials.push_back(primitive.material < 0 ? materials_.back()
                                                            : At(materials_, primitive.material));
        }
        if (source.skin >= 0) {
            // Kept in the skin's own joint order, which the bone numbers of the vertices and the
            // bind poses refer to.
            for (const int joint : file_.skins[source.skin].joints) {
                Require(At(placeOf_, joint).has_value(), "a bone is not in the scene");
                node.bones.push_back(*placeOf_[joint]);
            }
        }
    }

    // The order of declaration matters: `file_` and `materials_` are initialised from `document_`,
    // and `placeOf_` takes its size from `file_`.
    Document document_;
    const tinygltf::Model& file_;
    std::vector<Ref<Material>> materials_;
    std::vector<std::optional<int>> placeOf_;  ///< of each of the file's nodes, in the model
    std::map<std::pair<int, int>, Ref<Mesh>> meshes_;  ///< by mesh and skin
    Ref<Model> model_ = std::make_shared<Model>();
};

}  // namespace

Ref<Model> Import(std::string_view bytes) {
    return Importer(bytes).Import();
}

}  // namespace Orvessa::Gltf
