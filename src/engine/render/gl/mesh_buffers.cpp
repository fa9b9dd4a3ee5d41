/*
 * Lays out geometry in vertex buffers and tells OpenGL where each attribute lies. MeshBuffers
 * keeps one mesh on the device, whole and, if it was uploaded just once, also merged down to
 * positions and bones. StreamBuffers holds what changes with each pass: streamed vertices,
 * indices, instances and bones. Its Upload comes first in a pass, because it also sets the
 * constants that stand in for attributes without an array; UseInstances then points the vertex
 * array bound at that time to its instances.
 */
#include "engine/render/gl/mesh_buffers.hpp"

#include <cstring>
#include <string_view>
#include <unordered_map>

#include <epoxy/gl.h>

namespace Orvessa::Gl {
namespace {

/// The locations that content/shaders/Engine/common.inc declares.
enum Attribute : GLuint {
    kPosition,
    kNormal,
    kUv,
    kColor,
    kExtra,
    kBones,
    kWeights,
    // From here on, meshes read one value per instance. Streamed geometry has no arrays for these
    // and takes the constants from StreamBuffers::Upload.
    kModelX,
    kModelY,
    kModelZ,
    kTint,
};

struct Layout {
    Attribute attribute;
    GLint components;
    GLenum type = GL_FLOAT;
    bool normalized = false;
};

// Records the buffer bound to GL_ARRAY_BUFFER in the bound vertex array, so both must be bound
// before. The offset is in bytes within that buffer.
void PointAt(const Layout& layout, std::size_t stride, std::size_t offset) {
    glEnableVertexAttribArray(layout.attribute);
    glVertexAttribPointer(layout.attribute, layout.components, layout.type, layout.normalized,
                          static_cast<GLsizei>(stride), reinterpret_cast<const void*>(offset));
}

template <class Element>
std::size_t BytesOf(const std::vector<Element>& array) {
    return array.size() * sizeof(Element);
}

template <class Element>
void Fill(GLenum target, const Object& buffer, const std::vector<Element>& array) {
    // An empty array leaves the buffer with its old content and does not bind it. An index buffer
    // is remembered by the vertex array, so the right one has to be bound.
    if (!array.empty()) {
        glBindBuffer(target, buffer.Name());
        glBufferData(target, static_cast<GLsizeiptr>(BytesOf(array)), array.data(), GL_STREAM_DRAW);
    }
}

/// The bytes that it adds to each vertex.
template <class Element>
std::size_t ShareOf(const std::vector<Element>& array) {
    return array.empty() ? 0 : sizeof(Element);
}

/// Copies the first element to `offset`, and each other `stride` bytes after the one before.
template <class Element>
void Spread(const std::vector<Element>& array, std::span<std::byte> vertices, std::size_t stride,
            std::size_t offset) {
    for (const Element& element : array) {
        std::memcpy(&vertices[offset], &element, sizeof element);
        offset += stride;
    }
}

/// Where a vertex is, in every pose.
struct Place {
    Vec3 position;
    BoneWeights skin;
};
// Padding between the members could hold stray bytes and make equal places look different.
static_assert(sizeof(Place) == sizeof(Vec3) + sizeof(BoneWeights), "its bytes are compared");

struct MergedMesh {
    std::vector<Place> vertices;
    std::vector<std::uint32_t> indices;
};

// Joins vertices that differ only in things like normals or colours. A cube with 4 vertices for
// each of its 6 faces shrinks from 24 to 8, as three faces meet at each corner.
MergedMesh Merge(const MeshData& mesh) {
    std::vector<Place> places;
    for (std::size_t i = 0; i < mesh.positions.size(); ++i) {
        places.push_back({mesh.positions[i], mesh.skin.empty() ? BoneWeights() : mesh.skin[i]});
    }
    MergedMesh merged;
    std::unordered_map<std::string_view, std::uint32_t> known;
    std::vector<std::uint32_t> newIndices;
    // The keys look into `places`, which is complete and no longer moves. Keys into
    // merged.vertices would dangle when it grows.
    for (const Place& place : places) {
        const std::string_view bytes(reinterpret_cast<const char*>(&place), sizeof place);
        // A new place gets the next free number, which is the size before it is added.
        const auto [at, isNew] = known.try_emplace(bytes, merged.vertices.size());
        if (isNew) {
            merged.vertices.push_back(place);
        }
        newIndices.push_back(at->second);
    }
    // Keeps the number and order of the indices, so a run of them covers the same triangles in
    // both versions.
    for (const std::uint32_t index : mesh.indices) {
        merged.indices.push_back(newIndices[index]);
    }
    return merged;
}

}  // namespace

void MeshBuffers::Buffers::Create() {
    glBindVertexArray(vertexArray.Create(Kind::VertexArray));
    vertices.Create(Kind::Buffer);
    indices.Create(Kind::Buffer);
    // Steps these once per instance instead of once per vertex. The setting belongs to the vertex
    // array, so each one needs it.
    for (const Attribute attribute : {kModelX, kModelY, kModelZ, kTint}) {
        glVertexAttribDivisor(attribute, 1);
    }
}

MeshBuffers::MeshBuffers() {
    whole_.Create();
}

void MeshBuffers::Bind() {
    // Remembered for MergeBound, which works on the mesh bound last.
    bound = this;
    glBindVertexArray(whole_.vertexArray.Name());
}

// Expects the data of the bound mesh. Switches to the merged version, making it on first use; for
// a mesh uploaded more than once, the whole version stays bound.
void MeshBuffers::MergeBound(const MeshData& mesh) {
    Buffers& merged = bound->merged_;
    if (merged.vertexArray) {
        glBindVertexArray(merged.vertexArray.Name());
    } else if (bound->uploads_ == 1) {  // one that changes would have to be merged again and again
        merged.Create();
        const MergedMesh only = Merge(mesh);
        Fill(GL_ARRAY_BUFFER, merged.vertices, only.vertices);
        Fill(GL_ELEMENT_ARRAY_BUFFER, merged.indices, only.indices);
        PointAt({kPosition, 3}, sizeof(Place), offsetof(Place, position));
        PointAt({kBones, 4, GL_UNSIGNED_BYTE}, sizeof(Place), offsetof(Place, skin.bones));
        PointAt({kWeights, 4}, sizeof(Place), offsetof(Place, skin.weights));
    }
}

// Needs the vertex array of whole_ to be bound, since the attributes and the index buffer are
// recorded in the one that is.
void MeshBuffers::Upload(const MeshData& mesh) {
    ++uploads_;
    // The merged version shows the old data. MergeBound makes no other, as uploads_ is now past 1.
    merged_.vertexArray.Release();
    glBindBuffer(GL_ARRAY_BUFFER, whole_.vertices.Name());

    // All of a vertex lies together. If each array lay together, their distances would differ from
    // mesh to mesh, and software drivers compile a vertex stage anew for each distance.
    const std::size_t stride = ShareOf(mesh.positions) + ShareOf(mesh.normals) + ShareOf(mesh.uvs) +
                               ShareOf(mesh.colors) + ShareOf(mesh.extras) + ShareOf(mesh.skin);
    // Positions, normals and uvs of 12, 12 and 8 bytes give a stride of 32 and the offsets 0, 12
    // and 24. No array may have more elements than there are positions.
    std::vector<std::byte> vertices(mesh.positions.size() * stride);
    std::size_t offset = 0;
    const auto add = [&](const auto& array, const Layout& layout) {
        // An earlier upload may have had this array. Switched off, the attribute reads its
        // constant.
        glDisableVertexAttribArray(layout.attribute);
        if (!array.empty()) {
            PointAt(layout, stride, offset);
            Spread(array, vertices, stride, offset);
            offset += ShareOf(array);
        }
    };
    add(mesh.positions, {kPosition, 3});
    add(mesh.normals, {kNormal, 3});
    add(mesh.uvs, {kUv, 2});
    add(mesh.colors, {kColor, 4});
    add(mesh.extras, {kExtra, 4});
    glDisableVertexAttribArray(kWeights);
    if (!mesh.skin.empty()) {
        // A skin element feeds two attributes. The weights are set first, because `add` moves the
        // offset past the element after it has pointed the bones to its start.
        PointAt({kWeights, 4}, stride, offset + offsetof(BoneWeights, weights));
    }
    add(mesh.skin, {kBones, 4, GL_UNSIGNED_BYTE});
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size()), vertices.data(),
                 GL_STATIC_DRAW);
    Fill(GL_ELEMENT_ARRAY_BUFFER, whole_.indices, mesh.indices);
}

void StreamBuffers::Create() {
    glBindVertexArray(vertexArray_.Create(Kind::VertexArray));
    glBindBuffer(GL_ARRAY_BUFFER, vertices_.Create(Kind::Buffer));
    indices_.Create(Kind::Buffer);
    instances_.Create(Kind::Buffer);
    bones_.Create(Kind::Buffer);
    PointAt({kPosition, 3}, sizeof(Vertex), offsetof(Vertex, position));
    PointAt({kUv, 2}, sizeof(Vertex), offsetof(Vertex, uv));
    // Four bytes that reach the shader as 0 to 1, so 255 becomes 1.
    PointAt({kColor, 4, GL_UNSIGNED_BYTE, true}, sizeof(Vertex), offsetof(Vertex, color));
    PointAt({kExtra, 4}, sizeof(Vertex), offsetof(Vertex, extra));
}

void StreamBuffers::Upload(const RenderPass& pass) {
    if (!vertexArray_) {
        Create();
    }
    // Before the index buffer is filled, or that would be attached to another vertex array.
    Bind();
    Fill(GL_ARRAY_BUFFER, vertices_, pass.vertices);
    Fill(GL_ELEMENT_ARRAY_BUFFER, indices_, pass.indices);
    Fill(GL_ARRAY_BUFFER, instances_, pass.instances);

    const Vec3 origin = pass.view.origin;
    // Rows of a matrix that only moves by the negative origin: with the origin at x = 100, a
    // vertex at x = 105 lands at 5. This matches the instances of DrawQueue::AddMesh, which have
    // the origin already taken off.
    glVertexAttrib4f(kModelX, 1, 0, 0, -origin.x);
    glVertexAttrib4f(kModelY, 0, 1, 0, -origin.y);
    glVertexAttrib4f(kModelZ, 0, 0, 1, -origin.z);
    // These constants are not part of a vertex array, so they also serve meshes that lack normals,
    // colours or extras.
    glVertexAttrib4f(kNormal, 0, 0, -1, 0);
    glVertexAttrib4f(kColor, 1, 1, 1, 1);
    glVertexAttrib4f(kTint, 1, 1, 1, 1);
    glVertexAttrib4f(kExtra, 0, 0, 0, 0);
}

void StreamBuffers::Bind() const {
    glBindVertexArray(vertexArray_.Name());
}

void StreamBuffers::UseInstances(std::uint32_t first) const {
    glBindBuffer(GL_ARRAY_BUFFER, instances_.Name());
    // The start is moved here since OpenGL ES 3.0 has no draw that begins at a later instance.
    // With 64 bytes each, instance 3 starts at 192 and its tint lies at 240.
    std::size_t offset = first * sizeof(MeshInstance);
    for (const Attribute attribute : {kModelX, kModelY, kModelZ, kTint}) {
        PointAt({attribute, 4}, sizeof(MeshInstance), offset);
        offset += sizeof(Vec4);
    }
}

void StreamBuffers::UseBones(std::span<const MatrixRows> bones) const {
    // This also binds the buffer to the general target that the next two calls write through. The
    // span may hold at most kMaxBones.
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, bones_.Name());
    // New storage, so that this does not wait for the draws that read the old.
    glBufferData(GL_UNIFORM_BUFFER, DrawCall::kMaxBones * sizeof(MatrixRows), nullptr,
                 GL_STREAM_DRAW);
    glBufferSubData(GL_UNIFORM_BUFFER, 0, static_cast<GLsizeiptr>(bones.size_bytes()),
                    bones.data());
}

}  // namespace Orvessa::Gl
