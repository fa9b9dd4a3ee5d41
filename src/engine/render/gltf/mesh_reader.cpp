/*
 * Reads a glTF mesh, with an optional skin, into one `MeshData`. `ReadPrimitive` turns each
 * primitive into a part of its own, in left-handed space and with indices that count from 0;
 * `AppendSubMesh` then joins the part to the mesh and shifts its indices. The bind poses have to
 * be read first, because their presence tells `ReadPrimitive` to read bone weights.
 */
#include <numeric>

#include "engine/render/gltf/readers.hpp"

namespace Orvessa::Gltf {
namespace {

/// Empty when the primitive lacks the attribute.
template <class Value>
std::vector<Value> ReadAttribute(Document& document, const tinygltf::Primitive& primitive,
                                 const std::string& name) {
    const auto found = primitive.attributes.find(name);
    return found == primitive.attributes.end() ? std::vector<Value>()
                                               : document.Read<Value>(found->second);
}

// Sorts slot numbers rather than weights, so that each bone stays with its weight. Weights (0.1,
// 0.6, 0, 0.1) give the order 1, 0, 3, 2 and a total of 0.8, and are stored as 0.75, 0.125, 0.125.
// Equal weights keep the file's order.
BoneWeights HeaviestFirst(const Vec4& bones, const Vec4& weights) {
    std::array order{0, 1, 2, 3};
    std::ranges::stable_sort(order, std::greater(), [&](int i) { return weights[i]; });
    const float total = Dot(weights, Vec4(1));
    BoneWeights vertex;
    // After sorting, the first weight that is not above 0 ends the useful ones. Bones in the slots
    // after it are not checked, and a vertex whose weights are all 0 keeps the defaults.
    for (int i = 0; i < Count(order) && total > 0 && weights[order[i]] > 0; ++i) {
        // Checked while still a float, before the cast to 8 bits could change the number.
        Require(bones[order[i]] >= 0 && bones[order[i]] < kMaxBones, "a vertex names no bone");
        vertex.bones[i] = static_cast<std::uint8_t>(bones[order[i]]);
        vertex.weights[i] = weights[order[i]] / total;
    }
    return vertex;
}

std::vector<BoneWeights> ReadSkin(Document& document, const tinygltf::Primitive& primitive) {
    const std::vector<Vec4> bones = ReadAttribute<Vec4>(document, primitive, "JOINTS_0");
    const std::vector<Vec4> weights = ReadAttribute<Vec4>(document, primitive, "WEIGHTS_0");
    // Both lists may be missing; the result is then empty, and `AppendSubMesh` fills the gap if
    // other primitives have weights.
    Require(bones.size() == weights.size(), "bones and weights differ in number");
    std::vector<BoneWeights> skin;
    std::ranges::transform(bones, weights, std::back_inserter(skin), HeaviestFirst);
    return skin;
}

std::vector<Mat4> ReadBindPoses(Document& document, const tinygltf::Skin& skin) {
    Require(!skin.joints.empty() && skin.joints.size() <= kMaxBones,
            fmt::format("a skin has {} bones; the most is {}", skin.joints.size(), kMaxBones));
    if (skin.inverseBindMatrices < 0) {
        // In glTF, a skin without matrices means identity for every joint.
        return std::vector<Mat4>(skin.joints.size(), Mat4(1));
    }
    std::vector<Mat4> poses = document.Read<Mat4>(skin.inverseBindMatrices);
    // Surplus matrices are tolerated and cut off, which leaves exactly one pose per joint.
    Require(poses.size() >= skin.joints.size(), "a skin lacks bind poses");
    poses.resize(skin.joints.size());
    for (Mat4& pose : poses) {
        pose = LeftHanded(pose);
    }
    return poses;
}

/// Mirrored, a counter-clockwise triangle needs its corners swapped to be a clockwise one.
std::vector<std::uint32_t> ReadTriangles(Document& document, const tinygltf::Primitive& primitive,
                                         std::size_t vertexCount) {
    Require(primitive.mode == TINYGLTF_MODE_TRIANGLES, "only triangles are supported");
    // Without an index list the vertices are used in order, as 0, 1, 2 and so on; an index list
    // replaces these numbers.
    std::vector<std::uint32_t> indices(vertexCount);
    std::iota(indices.begin(), indices.end(), 0);
    if (primitive.indices >= 0) {
        indices = document.ReadIndices(primitive.indices);
    }
    Require(indices.size() % 3 == 0, "a triangle lacks a corner");
    for (std::size_t first = 0; first < indices.size(); first += 3) {
        // Triangle (0, 1, 2) becomes (0, 2, 1).
        std::swap(indices[first + 1], indices[first + 2]);
    }
    return indices;
}

MeshData ReadPrimitive(Document& document, const tinygltf::Primitive& primitive,
                       const std::vector<Mat4>& bindPoses) {
    // The part carries its own copy of the poses so that `IsConsistent` can check bones as well;
    // `AppendSubMesh` does not append them again.
    MeshData part{.bindPoses = bindPoses};
    for (const Vec3& position : ReadAttribute<Vec3>(document, primitive, "POSITION")) {
        part.positions.push_back(LeftHanded(position));
    }
    for (const Vec3& normal : ReadAttribute<Vec3>(document, primitive, "NORMAL")) {
        part.normals.push_back(LeftHanded(normal));
    }
    for (const Vec2& uv : ReadAttribute<Vec2>(document, primitive, "TEXCOORD_0")) {
        // glTF measures v from the top of the picture, so 0.25 becomes 0.75.
        part.uvs.emplace_back(uv.x, 1 - uv.y);
    }
    part.colors = ReadAttribute<Color>(document, primitive, "COLOR_0");
    if (!bindPoses.empty()) {
        part.skin = ReadSkin(document, primitive);
    }
    part.indices = ReadTriangles(document, primitive, part.positions.size());
    // Must come before `RecalculateNormals`, which would otherwise work with unchecked indices.
    Require(part.IsConsistent(), "an index points past the vertices or bones");
    if (part.normals.empty()) {
        part.RecalculateNormals();
    }
    return part;
}

/// An attribute that only some of the primitives have is filled up for the others.
void AppendSubMesh(MeshData& mesh, const MeshData& part) {
    // Taken before the positions are appended: every attribute is padded to this count, and the
    // new indices are shifted by it.
    const std::size_t before = mesh.positions.size();
    const auto append = [&](auto& all, const auto& added, const auto& filler) {
        // Suppose 4 vertices without uvs are followed by a part of 3 with them: 4 fillers go in,
        // then the 3 values. A next part of 2 without uvs adds 2 fillers, making 9. An attribute
        // that neither side has stays empty.
        if (!all.empty() || !added.empty()) {
            all.resize(before, filler);
            all.insert(all.end(), added.begin(), added.end());
            all.resize(before + part.positions.size(), filler);
        }
    };
    append(mesh.positions, part.positions, Vec3(0));
    append(mesh.normals, part.normals, kUp);
    append(mesh.uvs, part.uvs, Vec2(0));
    append(mesh.colors, part.colors, kWhite);
    append(mesh.skin, part.skin, BoneWeights{});
    // Recorded before the part's indices are appended, while the size still marks where they will
    // start.
    mesh.subMeshes.push_back({.firstIndex = static_cast<std::uint32_t>(mesh.indices.size()),
                              .indexCount = static_cast<std::uint32_t>(part.indices.size())});
    for (const std::uint32_t index : part.indices) {
        // With 4 vertices already in the mesh, the part's index 2 becomes 6.
        mesh.indices.push_back(static_cast<std::uint32_t>(before) + index);
    }
}

}  // namespace

Ref<Mesh> ReadMesh(Document& document, int mesh, int skin) {
    const tinygltf::Mesh& source = At(document.File().meshes, mesh);
    MeshData data;
    if (skin >= 0) {
        data.bindPoses = ReadBindPoses(document, At(document.File().skins, skin));
    }
    for (const tinygltf::Primitive& primitive : source.primitives) {
        AppendSubMesh(data, ReadPrimitive(document, primitive, data.bindPoses));
    }
    return std::make_shared<Mesh>(std::move(data), source.name);
}

}  // namespace Orvessa::Gltf
