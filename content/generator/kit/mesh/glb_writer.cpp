/*
 * Encodes a model as a binary glTF file. Nodes are added in the model's order, and each one with
 * triangles brings its mesh, whose parts become primitives with a material and arrays of numbers.
 * All the numbers go into one buffer, and entries refer to each other by index. On the way in, z
 * is mirrored, triangles are turned round and v is flipped; the finished document is then written
 * out in one go.
 */
#include "content/generator/kit/mesh/glb_writer.hpp"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include <tiny_gltf.h>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

glm::vec3 RightHanded(glm::vec3 vector) {
    return {vector.x, vector.y, -vector.z};
}

// A mirror in z flips the sense of a rotation as well as its axis, so x and y change sign while z
// and w stay. A turn about the z axis is unchanged, and one about y runs backwards.
glm::quat RightHanded(glm::quat rotation) {
    return {rotation.w, -rotation.x, -rotation.y, rotation.z};
}

std::vector<double> Numbers(glm::vec3 vector) {
    return {vector.x, vector.y, vector.z};
}

/// A glTF file that is being put together. Every `Add` returns the index of what it added.
class Document {
public:
    // AddNode and AddValues count on the one scene and the one buffer made here.
    Document() {
        file_.asset.version = "2.0";
        file_.asset.generator = "keepwright-content";
        file_.buffers.emplace_back();
        file_.scenes.emplace_back();
        file_.defaultScene = 0;
    }

    // A parent must be added before its children, since its index is looked up among the nodes
    // already in the file.
    int AddNode(const ModelNode& source) {
        const int index = Count(file_.nodes);
        const glm::quat rotation = RightHanded(source.placement.Rotation());
        tinygltf::Node& node = file_.nodes.emplace_back();
        node.name = source.name;
        node.translation = Numbers(RightHanded(source.placement.at));
        node.rotation = {rotation.x, rotation.y, rotation.z, rotation.w};
        node.scale = Numbers(source.placement.stretch * source.placement.scale);
        // A node without triangles only carries its placement, for itself and its children.
        if (source.mesh.TriangleCount() > 0) {
            node.mesh = AddMesh(source.name, source.mesh);
        }
        (source.parent ? file_.nodes[*source.parent].children : file_.scenes[0].nodes)
            .push_back(index);
        return index;
    }

    Bytes Finished() const {
        std::ostringstream stream;
        if (!tinygltf::TinyGLTF().WriteGltfSceneToStream(&file_, stream, /*prettyPrint=*/false,
                                                         /*writeBinary=*/true)) {
            throw std::runtime_error("cannot encode a model");
        }
        const ByteView bytes = AsBytes(stream.view());
        // Copied out, because the view ends with the stream.
        return {bytes.begin(), bytes.end()};
    }

private:
    int AddMesh(const std::string& name, const Mesh& source) {
        tinygltf::Mesh& mesh = file_.meshes.emplace_back();
        mesh.name = name;
        for (const SubMesh& subMesh : source.subMeshes) {
            mesh.primitives.push_back(Primitive(subMesh));
        }
        return Count(file_.meshes) - 1;
    }

    tinygltf::Primitive Primitive(const SubMesh& source) {
        std::vector<glm::vec3> positions;
        std::vector<glm::vec3> normals;
        std::vector<glm::vec2> uvs;
        std::vector<glm::vec3> colours;
        for (const Vertex& vertex : source.vertices) {
            positions.push_back(RightHanded(vertex.position));
            normals.push_back(RightHanded(vertex.normal));
            // glTF counts v from the top of the picture.
            uvs.emplace_back(vertex.uv.x, 1 - vertex.uv.y);
            colours.push_back(vertex.colour);
        }
        std::vector<std::uint32_t> indices = source.indices;
        // The mirror alone would turn each triangle's front to the back; 0 1 2 becomes 0 2 1 to
        // make up for it.
        for (std::size_t i = 0; i < indices.size(); i += 3) {
            std::swap(indices[i + 1], indices[i + 2]);
        }

        tinygltf::Primitive primitive;
        primitive.mode = TINYGLTF_MODE_TRIANGLES;
        primitive.material = AddMaterial(source.material);
        primitive.attributes = {{"POSITION", AddPositions(positions)},
                                {"NORMAL", AddValues(normals, TINYGLTF_TYPE_VEC3)},
                                {"TEXCOORD_0", AddValues(uvs, TINYGLTF_TYPE_VEC2)},
                                {"COLOR_0", AddValues(colours, TINYGLTF_TYPE_VEC3)}};
        primitive.indices =
            AddValues(indices, TINYGLTF_TYPE_SCALAR, TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT);
        return primitive;
    }

    int AddMaterial(const std::string& name) {
        // Parts with the same material name share one entry across the file.
        const auto known = std::ranges::find(file_.materials, name, &tinygltf::Material::name);
        if (known != file_.materials.end()) {
            return static_cast<int>(known - file_.materials.begin());
        }
        tinygltf::Material& material = file_.materials.emplace_back();
        material.name = name;
        // glTF reads a missing factor as 1, which is fully metallic.
        material.pbrMetallicRoughness.metallicFactor = 0;
        return Count(file_.materials) - 1;
    }

    /// The format wants positions to state their bounds.
    int AddPositions(const std::vector<glm::vec3>& positions) {
        // Starts from the first position, so the list must not be empty.
        Extent extent{.low = positions.front(), .high = positions.front()};
        for (const glm::vec3& position : positions) {
            extent.Include(position);
        }
        const int index = AddValues(positions, TINYGLTF_TYPE_VEC3);
        file_.accessors[index].minValues = Numbers(extent.low);
        file_.accessors[index].maxValues = Numbers(extent.high);
        return index;
    }

    // Appends the values to the buffer and describes them by a view and an accessor, whose index
    // it returns. `type` and `componentType` must match the layout of Value, as the bytes are
    // copied unchanged.
    template <class Value>
    int AddValues(const std::vector<Value>& values, int type,
                  int componentType = TINYGLTF_COMPONENT_TYPE_FLOAT) {
        static_assert(sizeof(Value) % 4 == 0, "views must stay aligned");
        std::vector<unsigned char>& data = file_.buffers[0].data;
        tinygltf::BufferView& view = file_.bufferViews.emplace_back();
        view.buffer = 0;
        // Taken before the insertion: after three positions of 12 bytes the next view starts at
        // 36.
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
};

}  // namespace

Bytes ToGlb(const Model& model) {
    Document document;
    // Nodes keep their places, so the model's parent indices hold in the file too.
    for (const ModelNode& node : model.nodes) {
        document.AddNode(node);
    }
    return document.Finished();
}

}  // namespace Orvessa::Keepwright::Content::Models
