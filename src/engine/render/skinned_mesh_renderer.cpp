/*
 * Draws a mesh that is bent by the nodes in `bones`. Submit hands the queue one matrix per bone
 * next to the node's own, and WorldBounds encloses the boxes of the bones where they are now. Both
 * fall back to the plain MeshRenderer when HasSkeleton says no.
 */
#include "engine/render/skinned_mesh_renderer.hpp"

#include "engine/render/draw_queue.hpp"
#include "engine/render/precise_position.hpp"
#include "engine/scene/copy_map.hpp"

namespace Orvessa {
namespace {

/// The bone's world matrix, with its position measured from `origin`.
Mat4 BoneAround(const Node& bone, Vec3 origin) {
    Mat4 matrix = bone.WorldMatrix();
    matrix[3] = Vec4(Vec3(matrix[3]) - origin + PositionRemainder(bone), 1);
    return matrix;
}

}  // namespace

Bounds SkinnedMeshRenderer::WorldBounds() const {
    if (!HasSkeleton()) {
        return MeshRenderer::WorldBounds();
    }
    // Starts inside out, so that the first bone's box replaces both corners.
    Vec3 min(std::numeric_limits<float>::max());
    Vec3 max = -min;
    for (const auto& [bone, local] : mesh->BoneBounds()) {
        const Bounds bounds = local.Transformed(bones[bone]->WorldMatrix());
        min = glm::min(min, bounds.Min());
        max = glm::max(max, bounds.Max());
    }
    return Bounds::Between(min, max);
}

std::unique_ptr<Component> SkinnedMeshRenderer::Copy() const {
    return std::make_unique<SkinnedMeshRenderer>(*this);
}

void SkinnedMeshRenderer::Relink(const CopyMap& copies) {
    for (Handle<Node>& bone : bones) {
        copies.Relink(bone);
    }
}

void SkinnedMeshRenderer::Submit(DrawQueue& queue) {
    if (!HasSkeleton()) {
        MeshRenderer::Submit(queue);
        return;
    }
    const Mat4& toWorld = GetNode()->WorldMatrix();
    // Undoes the node's turn and scale but not its position, which BoneAround has already
    // subtracted. Inverting the whole matrix would take the position off twice.
    const Mat4 toLocal = InverseAffine(Mat4(glm::mat3(toWorld)));
    std::array<Mat4, kMaxBones> skin;
    for (std::size_t i = 0; i < bones.size(); ++i) {
        skin[i] = toLocal * BoneAround(*bones[i], toWorld[3]) * mesh->Data().bindPoses[i];
    }
    queue.AddMesh(mesh, {.matrix = toWorld, .tint = color, .bones = {skin.data(), bones.size()}});
}

bool SkinnedMeshRenderer::HasSkeleton() const {
    const auto exists = [](const Handle<Node>& bone) { return static_cast<bool>(bone); };
    // The mesh is tested first because the later tests dereference it. Equal counts keep
    // `bindPoses[i]` in range in Submit.
    return mesh && !mesh->BoneBounds().empty() && bones.size() == mesh->Data().bindPoses.size() &&
           std::ranges::all_of(bones, exists);
}

}  // namespace Orvessa
