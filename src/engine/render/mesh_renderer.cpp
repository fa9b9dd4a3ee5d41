#include "engine/render/mesh_renderer.hpp"

#include "engine/render/record/draw_queue.hpp"
#include "engine/scene/copy_map.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa {
namespace {

constexpr float kPreciseBeyond = 256;

/// The node's world position, summed without rounding.
glm::dvec3 PrecisePosition(const Node& node) {
    const Handle<Node> handle = node.Parent();
    if (!handle) {
        return node.LocalPosition();
    }
    const Node& parent = *handle;  // each look through the handle is a search
    const Vec3 offset = TransformVector(parent.WorldMatrix(), node.LocalPosition());
    return PrecisePosition(parent) + glm::dvec3(offset);
}

/// Keeps the last parent's, since the pieces of a model and the houses of a town ask one by one.
glm::dvec3 PositionUnder(const Node& parent, const Vec3& local) {
    struct Known {
        InstanceId parent = 0;
        std::uint32_t version = 0;
        glm::dvec3 position{0};
    };
    static Known known;
    if (known.parent != parent.Id() || known.version != parent.PoseVersion()) {
        known = {parent.Id(), parent.PoseVersion(), PrecisePosition(parent)};
    }
    return known.position + glm::dvec3(TransformVector(parent.WorldMatrix(), local));
}

/// What rounding took from the node's world position. Add it to a difference of positions, where
/// it fits. Near the origin it is too small to matter, and zero.
Vec3 PositionRemainder(const Node& node) {
    const Vec3 rounded = node.Position();
    if (LengthSquared(rounded) <= kPreciseBeyond * kPreciseBeyond) {
        return Vec3(0);
    }
    const Handle<Node> parent = node.Parent();
    const glm::dvec3 precise =
        parent ? PositionUnder(*parent, node.LocalPosition()) : glm::dvec3(node.LocalPosition());
    return precise - glm::dvec3(rounded);
}

/// The bone's world matrix, with its position measured from `origin`.
Mat4 BoneAround(const Node& bone, Vec3 origin) {
    Mat4 matrix = bone.WorldMatrix();
    matrix[3] = Vec4(Vec3(matrix[3]) - origin + PositionRemainder(bone), 1);
    return matrix;
}

}  // namespace

MeshRenderer::MeshRenderer(Ref<Mesh> shape, Ref<Material> material) : mesh(std::move(shape)) {
    SetMaterial(std::move(material));
}

Bounds MeshRenderer::WorldBounds() const {
    return (mesh ? mesh->LocalBounds() : Bounds{}).Transformed(GetNode()->WorldMatrix());
}

std::unique_ptr<Component> MeshRenderer::Copy() const {
    return std::make_unique<MeshRenderer>(*this);
}

void MeshRenderer::Submit(DrawQueue& queue) {
    const Node& node = *GetNode();
    queue.AddMesh(
        mesh, {.matrix = node.WorldMatrix(), .remainder = PositionRemainder(node), .tint = color});
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
    if (!HasSkeleton()) {
        return MeshRenderer::WorldBounds();
    }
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
    const Mat4 toLocal = InverseAffine(Mat4(glm::mat3(toWorld)));
    static std::array<Mat4, kMaxBones> skin;  // too large to be made anew for each figure
    for (std::size_t i = 0; i < bones.size(); ++i) {
        skin[i] = toLocal * BoneAround(*bones[i], toWorld[3]) * mesh->Data().bindPoses[i];
    }
    queue.AddMesh(mesh, {.matrix = toWorld, .tint = color, .bones = {skin.data(), bones.size()}});
}

bool SkinnedMeshRenderer::HasSkeleton() const {
    const auto exists = [](const Handle<Node>& bone) { return static_cast<bool>(bone); };
    return mesh && !mesh->BoneBounds().empty() && bones.size() == mesh->Data().bindPoses.size() &&
           std::ranges::all_of(bones, exists);
}

}  // namespace Orvessa
