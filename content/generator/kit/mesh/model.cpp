/*
 * Fills one tinygltf model from a tree of nodes and encodes it as binary glTF at the end. `ToGlb`
 * drives a `Document` in a fixed order, nodes first, then skin and clips, because joints and
 * channels name nodes by index. Vertex, index, key and bind data pass through `AddValues`, which
 * appends raw bytes to one shared buffer and describes them with a view and an accessor. Places,
 * normals, rotations and bind matrices are mirrored in separate spots that must agree with each
 * other.
 */
#include "content/generator/kit/mesh/model.hpp"

#include <algorithm>
#include <map>
#include <sstream>
#include <stdexcept>

#include <glm/gtc/type_precision.hpp>
#include <tiny_gltf.h>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

glm::vec3 RightHanded(glm::vec3 vector) {
    return {-vector.x, vector.y, vector.z};
}

// Mirroring x keeps turns about x and reverses those about y and z, so only these two parts change
// sign: a yaw of 90 degrees becomes one of -90.
glm::quat RightHanded(glm::quat rotation) {
    return {rotation.w, rotation.x, -rotation.y, -rotation.z};
}

std::vector<double> Numbers(glm::vec3 vector) {
    return {vector.x, vector.y, vector.z};
}

/// A glTF file that is being put together. Every `Add` returns the index of what it added.
class Document {
public:
    // The buffer and the scene made here must exist before anything is added, as `AddValues`
    // writes to buffer 0 and top nodes hang on scene 0.
    Document() {
        file_.asset.version = "2.0";
        file_.asset.generator = "keepwright-content";
        file_.buffers.emplace_back();
        file_.scenes.emplace_back();
        file_.defaultScene = 0;
    }

    int AddNode(const ModelNode& source) {
        // Read before the node is appended, so it is the place the node will get. Nodes must
        // arrive in the model's order, since parents, joints and tracks keep using the model's
        // indices.
        const int index = Count(file_.nodes);
        const glm::quat rotation = RightHanded(source.placement.Rotation());
        tinygltf::Node& node = file_.nodes.emplace_back();
        node.name = source.name;
        node.translation = Numbers(RightHanded(source.placement.at));
        node.rotation = {rotation.x, rotation.y, rotation.z, rotation.w};
        node.scale = Numbers(source.placement.stretch * source.placement.scale);
        if (source.mesh.TriangleCount() > 0) {
            node.mesh = AddMesh(source);
        } else if (source.meshOf) {
            // Sharing the index stores the vertices once. It works only because the other node has
            // been added already.
            node.mesh = file_.nodes[*source.meshOf].mesh;
        }
        // Skin 0 does not exist yet. `ToGlb` adds it after the nodes if any of them has this flag.
        if (source.skinned) {
            node.skin = 0;
        }
        (source.parent ? file_.nodes[*source.parent].children : file_.scenes[0].nodes)
            .push_back(index);
        return index;
    }

    void AddSkin(const Model& model) {
        const glm::mat4 mirror = glm::scale(glm::mat4(1), RightHanded(glm::vec3(1)));
        tinygltf::Skin& skin = file_.skins.emplace_back();
        std::vector<glm::mat4> inverses;
        for (int bone = 0; bone < model.boneCount; ++bone) {
            // Bones come first among the nodes, so one number is the node's index, the place in
            // the joint list and the value in JOINTS_0.
            skin.joints.push_back(bone);
            // The right-hand mirror brings a point of the file back to the engine's frame, the
            // inverse takes it to the bone's, and the left-hand mirror returns it to the file's. A
            // bone at x = 2 thus gets a shift of +2, which undoes its mirrored place at -2.
            inverses.push_back(mirror * glm::inverse(model.ToModel(bone)) * mirror);
        }
        skin.inverseBindMatrices = AddValues(inverses, TINYGLTF_TYPE_MAT4);
    }

    void AddAnimation(const Animation& source) {
        tinygltf::Animation& animation = file_.animations.emplace_back();
        animation.name = source.name;
        // Core glTF has no field for looping or frame rate, so both travel as extras.
        animation.extras = tinygltf::Value(
            tinygltf::Value::Object{{"loop", tinygltf::Value(source.loops)},
                                    {"frameRate", tinygltf::Value(double{source.frameRate})}});
        for (const Track& track : source.tracks) {
            std::vector<glm::vec3> positions;
            for (const glm::vec3& position : track.positions) {
                positions.push_back(RightHanded(position));
            }
            std::vector<glm::vec4> rotations;
            for (const glm::quat& rotation : track.rotations) {
                const glm::quat turned = RightHanded(rotation);
                // glTF stores w last, while glm's constructor takes it first.
                rotations.emplace_back(turned.x, turned.y, turned.z, turned.w);
            }
            AddChannel(track.node, "translation", positions, source.length);
            AddChannel(track.node, "rotation", rotations, source.length);
        }
    }

    Bytes Finished() const {
        std::ostringstream stream;
        if (!tinygltf::TinyGLTF().WriteGltfSceneToStream(&file_, stream, /*prettyPrint=*/false,
                                                         /*writeBinary=*/true)) {
            throw std::runtime_error("cannot encode a model");
        }
        const ByteView bytes = AsBytes(stream.view());
        return {bytes.begin(), bytes.end()};
    }

private:
    /// Adds to the newest animation.
    template <class Value>
    void AddChannel(int node, const char* property, const std::vector<Value>& values,
                    float length) {
        // Without a channel the node keeps the value from its own placement.
        if (values.empty()) {
            return;
        }
        tinygltf::Animation& animation = file_.animations.back();
        tinygltf::AnimationChannel& channel = animation.channels.emplace_back();
        channel.sampler = Count(animation.samplers);
        channel.target_node = node;
        channel.target_path = property;
        tinygltf::AnimationSampler& sampler = animation.samplers.emplace_back();
        sampler.input = AddTimes(Count(values), length);
        sampler.output =
            AddValues(values, Value::length() == 3 ? TINYGLTF_TYPE_VEC3 : TINYGLTF_TYPE_VEC4);
    }

    /// Evenly spaced up to `length`; a single key stands at the end.
    int AddTimes(int count, float length) {
        const auto [known, isNew] = times_.try_emplace({count, length});
        if (isNew) {
            // Starting from `length` puts the last key exactly at the end and spares a single key
            // the division by zero. Three keys over 2 seconds stand at 0, 1 and 2.
            std::vector<float> times(count, length);
            for (int i = 0; i + 1 < count; ++i) {
                times[i] = length * i / (count - 1);
            }
            known->second = AddValues(times, TINYGLTF_TYPE_SCALAR);
            // glTF requires bounds on key times. They rise, so the first and last are the bounds.
            file_.accessors.back().minValues = {times.front()};
            file_.accessors.back().maxValues = {times.back()};
        }
        return known->second;
    }

    void AddBindings(tinygltf::Primitive& primitive, const SubMesh& source) {
        std::vector<glm::u8vec4> bones;
        std::vector<glm::vec4> weights;
        for (const Vertex& vertex : source.vertices) {
            const auto& [bone, other, towardOther] = vertex.binding;
            // Indices are stored as bytes, so bones must stay below 256. A second bone without
            // weight is written as 0, as glTF wants for unused joints. With `towardOther` at 0.25
            // the weights are 0.75 and 0.25, which add up to 1.
            bones.emplace_back(bone, towardOther > 0 ? other : 0, 0, 0);
            weights.emplace_back(1 - towardOther, towardOther, 0, 0);
        }
        primitive.attributes["JOINTS_0"] =
            AddValues(bones, TINYGLTF_TYPE_VEC4, TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE);
        primitive.attributes["WEIGHTS_0"] = AddValues(weights, TINYGLTF_TYPE_VEC4);
    }

    int AddMesh(const ModelNode& source) {
        tinygltf::Mesh& mesh = file_.meshes.emplace_back();
        mesh.name = source.name;
        for (const SubMesh& subMesh : source.mesh.subMeshes) {
            mesh.primitives.push_back(Primitive(subMesh));
            if (source.skinned) {
                AddBindings(mesh.primitives.back(), subMesh);
            }
        }
        return Count(file_.meshes) - 1;
    }

    tinygltf::Primitive Primitive(const SubMesh& source) {
        std::vector<glm::vec3> positions;
        std::vector<glm::vec3> normals;
        std::vector<glm::vec2> uvs;
        for (const Vertex& vertex : source.vertices) {
            positions.push_back(RightHanded(vertex.position));
            normals.push_back(RightHanded(vertex.normal));
            // glTF measures v from the top, so 0.25 becomes 0.75.
            uvs.emplace_back(vertex.uv.x, 1 - vertex.uv.y);
        }
        std::vector<std::uint32_t> indices = source.indices;
        // glTF takes counter-clockwise as the front, so corners 0, 1, 2 become 0, 2, 1. The number
        // of indices must be a multiple of three.
        for (std::size_t i = 0; i < indices.size(); i += 3) {
            std::swap(indices[i + 1], indices[i + 2]);
        }

        tinygltf::Primitive primitive;
        primitive.mode = TINYGLTF_MODE_TRIANGLES;
        primitive.material = AddMaterial(source.material);
        primitive.attributes = {{"POSITION", AddPositions(positions)},
                                {"NORMAL", AddValues(normals, TINYGLTF_TYPE_VEC3)},
                                {"TEXCOORD_0", AddValues(uvs, TINYGLTF_TYPE_VEC2)},
                                {"COLOR_0", AddColours(source.vertices)}};
        primitive.indices =
            AddValues(indices, TINYGLTF_TYPE_SCALAR, TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT);
        return primitive;
    }

    /// The vertices' colours. The alpha tells how clear they are, or how much lamplight they show.
    int AddColours(const std::vector<Vertex>& vertices) {
        std::vector<glm::vec3> colours;
        std::vector<glm::vec4> withAlpha;
        for (const Vertex& vertex : vertices) {
            colours.push_back(vertex.colour);
            // A `clear` of 0.25 gives 0.75, and a `glow` of 1 gives 0.5. Both draw on the same
            // alpha.
            withAlpha.emplace_back(vertex.colour, 1 - vertex.clear - vertex.glow / 2);
        }
        // The exact comparison holds because 1 - 0 - 0 has no rounding. A single clear or glowing
        // vertex gives the whole sub-mesh four channels.
        const auto isOpaque = [](const glm::vec4& colour) { return colour.w == 1; };
        return std::ranges::all_of(withAlpha, isOpaque) ? AddValues(colours, TINYGLTF_TYPE_VEC3)
                                                        : AddValues(withAlpha, TINYGLTF_TYPE_VEC4);
    }

    int AddMaterial(const std::string& name) {
        const auto known = std::ranges::find(file_.materials, name, &tinygltf::Material::name);
        if (known != file_.materials.end()) {
            return static_cast<int>(known - file_.materials.begin());
        }
        tinygltf::Material& material = file_.materials.emplace_back();
        material.name = name;
        // The glTF default is 1, which is fully metallic.
        material.pbrMetallicRoughness.metallicFactor = 0;
        return Count(file_.materials) - 1;
    }

    /// The format wants positions to state their bounds.
    int AddPositions(const std::vector<glm::vec3>& positions) {
        // Starts at the first point, because a box starting at zero would always take in the
        // origin. There must be at least one position.
        Extent extent{.low = positions.front(), .high = positions.front()};
        for (const glm::vec3& position : positions) {
            extent.Include(position);
        }
        const int index = AddValues(positions, TINYGLTF_TYPE_VEC3);
        file_.accessors[index].minValues = Numbers(extent.low);
        file_.accessors[index].maxValues = Numbers(extent.high);
        return index;
    }

    template <class Value>
    int AddValues(const std::vector<Value>& values, int type,
                  int componentType = TINYGLTF_COMPONENT_TYPE_FLOAT) {
        // Each append is a multiple of four bytes, such as 12 for a vec3 or 4 for four byte
        // indices, so the next offset is aligned for floats and 32-bit indices too.
        static_assert(sizeof(Value) % 4 == 0, "views must stay aligned");
        std::vector<unsigned char>& data = file_.buffers[0].data;
        tinygltf::BufferView& view = file_.bufferViews.emplace_back();
        view.buffer = 0;
        view.byteOffset = data.size();
        view.byteLength = values.size() * sizeof(Value);
        const auto* first = reinterpret_cast<const unsigned char*>(values.data());
        data.insert(data.end(), first, first + view.byteLength);

        tinygltf::Accessor& accessor = file_.accessors.emplace_back();
        accessor.bufferView = Count(file_.bufferViews) - 1;
        accessor.type = type;
        accessor.componentType = componentType;
        accessor.count = values.size();
        return Count(file_.accessors) - 1;
    }

    tinygltf::Model file_;
    std::map<std::pair<int, float>, int> times_;  ///< accessors, by key count and length
};

}  // namespace

int Model::Add(ModelNode node) {
    nodes.push_back(std::move(node));
    return Count(nodes) - 1;
}

glm::mat4 Model::ToModel(int node) const {
    const std::optional<int> parent = nodes[node].parent;
    // The parent's matrix stands on the left, so a point goes through the node's own placement
    // first. With no turn or scale, a node at x = 1 under a parent at x = 2 has its origin at x =
    // 3.
    return (parent ? ToModel(*parent) : glm::mat4(1)) * nodes[node].placement.Matrix();
}

Bytes ToGlb(const Model& model) {
    Document document;
    for (const ModelNode& node : model.nodes) {
        document.AddNode(node);
    }
    if (std::ranges::any_of(model.nodes, &ModelNode::skinned)) {
        document.AddSkin(model);
    }
    for (const Animation& animation : model.animations) {
        document.AddAnimation(animation);
    }
    return document.Finished();
}

Bytes ToGlb(std::string name, Mesh mesh) {
    return ToGlb({.nodes = {{.name = std::move(name), .mesh = std::move(mesh)}}});
}

}  // namespace Orvessa::Keepwright::Content::Models
