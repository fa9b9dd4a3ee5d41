/*
 * Holds a mesh's arrays, checks that they agree, and sends them to the graphics buffers when
 * needed. Edit marks the data as changed and drops the measured bounds; the bounds are measured
 * again when next asked for, and the buffers are filled at the next Bind. IsConsistent guards both
 * the upload and the measuring of bones, which index the arrays unchecked.
 */
#include "engine/render/assets/mesh.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "engine/render/gl/mesh_buffers.hpp"

namespace Orvessa {
namespace {

// Measures, in each bone's own space, a box around the vertices it moves. Bones that move none get
// no box, so a box carries its bone's number.
std::vector<BoneBox> MeasureBones(const MeshData& mesh) {
    std::vector<std::vector<Vec3>> moved(mesh.bindPoses.size());
    for (std::size_t vertex = 0; vertex < mesh.skin.size(); ++vertex) {
        const auto& [bones, weights] = mesh.skin[vertex];
        // Stops at the first weight of 0, so a vertex's weights must be sorted with the heaviest
        // first.
        for (int i = 0; i < Count(bones) && weights[i] > 0; ++i) {
            const Mat4& toBone = mesh.bindPoses[bones[i]];
            moved[bones[i]].push_back(TransformPoint(toBone, mesh.positions[vertex]));
        }
    }
    std::vector<BoneBox> boxes;
    for (int bone = 0; bone < Count(moved); ++bone) {
        if (!moved[bone].empty()) {
            boxes.push_back({bone, Bounds::Around(moved[bone])});
        }
    }
    return boxes;
}

}  // namespace

void MeshData::Clear() {
    positions.clear();
    normals.clear();
    uvs.clear();
    colors.clear();
    extras.clear();
    skin.clear();
    indices.clear();
    subMeshes.clear();
    bindPoses.clear();
}

// The corners go round the edge: 0, 1, 2, 3 gives the triangles 0, 1, 2 and 0, 2, 3.
void MeshData::AddQuad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    indices.insert(indices.end(), {a, b, c, a, c, d});
}

void MeshData::RecalculateNormals() {
    normals.assign(positions.size(), Vec3(0));
    for (std::size_t first = 0; first + 3 <= indices.size(); first += 3) {
        const std::span<const std::uint32_t> corners = std::span(indices).subspan(first, 3);
        const Vec3 a = positions.at(corners[0]);
        // The cross product is as long as twice the triangle's area, so larger faces pull more on
        // a shared corner.
        const Vec3 face = glm::cross(positions.at(corners[1]) - a, positions.at(corners[2]) - a);
        for (const std::uint32_t corner : corners) {
            normals[corner] += face;
        }
    }
    // Not `Normalized`: the sums of very small triangles are shorter than its threshold.
    for (Vec3& normal : normals) {
        const float length = glm::length(normal);
        normal = length > 0 ? normal / length : Vec3(0, 1, 0);
    }
}

bool MeshData::IsConsistent() const {
    const auto fits = [this](const auto& array) {
        return array.empty() || array.size() == positions.size();
    };
    const auto isVertex = [this](std::uint32_t index) { return index < positions.size(); };
    const auto isRun = [this](const SubMesh& part) {
        // Added in 64 bits: a first index of 4294967295 and a count of 2 would wrap round to 1 in
        // 32.
        return std::uint64_t{part.firstIndex} + part.indexCount <= indices.size();
    };
    const auto hasBones = [this](const BoneWeights& vertex) {
        // Looks at unused slots too, so a skin without bind poses fails.
        return std::ranges::max(vertex.bones) < bindPoses.size();
    };
    return fits(normals) && fits(uvs) && fits(colors) && fits(extras) && fits(skin) &&
           bindPoses.size() <= kMaxBones && std::ranges::all_of(indices, isVertex) &&
           std::ranges::all_of(subMeshes, isRun) && std::ranges::all_of(skin, hasBones);
}

Mesh::Mesh(MeshData data, std::string name) : Asset(std::move(name)), data_(std::move(data)) {}

Mesh::~Mesh() = default;

// Ask for the reference anew for each round of changes; writes through one kept past a later Bind
// or bounds call go unnoticed.
MeshData& Mesh::Edit() {
    changed_ = true;
    boneBounds_.reset();
    bounds_.reset();
    return data_;
}

const Bounds& Mesh::LocalBounds() const {
    if (!bounds_) {
        bounds_ = Bounds::Around(data_.positions);
    }
    return *bounds_;
}

const std::vector<BoneBox>& Mesh::BoneBounds() const {
    if (!boneBounds_) {
        boneBounds_ = data_.IsConsistent() ? MeasureBones(data_) : std::vector<BoneBox>();
    }
    return *boneBounds_;
}

int Mesh::TriangleCount() const {
    return data_.topology == Topology::Triangles ? Count(data_.indices) / 3 : 0;
}

int Mesh::SubMeshCount() const {
    return std::max(Count(data_.subMeshes), 1);
}

SubMesh Mesh::SubMeshAt(int index) const {
    // A mesh without sub-meshes counts as one that spans all indices.
    if (data_.subMeshes.empty() && index == 0) {
        return {.indexCount = static_cast<std::uint32_t>(data_.indices.size())};
    }
    return InRange(index, data_.subMeshes) ? data_.subMeshes[index] : SubMesh{};
}

bool Mesh::Bind() {
    if (!buffers_ || buffers_->IsLost()) {
        buffers_ = std::make_unique<Gl::MeshBuffers>();
        // New buffers are empty, so the data must be sent again even if it was not edited.
        changed_ = true;
    }
    buffers_->Bind();
    if (std::exchange(changed_, false)) {
        // Swaps in the new verdict and keeps the old one, so a mesh that stays broken through many
        // edits is reported once.
        const bool wasConsistent = std::exchange(consistent_, data_.IsConsistent());
        if (consistent_) {
            buffers_->Upload(data_);
        } else if (wasConsistent) {
            Log::Error("The mesh \"{}\" is not drawn: its arrays and indices disagree", Name());
        }
    }
    return consistent_;
}

}  // namespace Orvessa
