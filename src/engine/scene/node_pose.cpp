// A node's pose. World matrices are worked out when they are asked for.

#include "engine/scene/node.hpp"

namespace Orvessa {

void Node::SetLocalPosition(const Vec3& position) {
    localPosition_ = position;
    PoseChanged();
}

void Node::SetLocalRotation(const Quat& rotation) {
    // Normalized so that rounding in composed rotations cannot creep into the matrix as scale.
    localRotation_ = glm::normalize(rotation);
    PoseChanged();
}

void Node::SetLocalScale(const Vec3& scale) {
    localScale_ = scale;
    PoseChanged();
}

void Node::SetLocalPose(const Vec3& position, const Quat& rotation, const Vec3& scale) {
    localPosition_ = position;
    localRotation_ = rotation;
    localScale_ = scale;
    PoseChanged();
}

Quat Node::Rotation() const {
    return parent_ ? parent_->Rotation() * localRotation_ : localRotation_;
}

Vec3 Node::WorldScale() const {
    const Mat4& world = WorldMatrix();
    const glm::mat3 axes = glm::mat3_cast(Rotation());
    // Each column is measured along its turned axis, which keeps the sign: a root scaled by -2
    // along x gives -2, where the column's length would give 2.
    return {Dot(axes[0], Vec3(world[0])), Dot(axes[1], Vec3(world[1])),
            Dot(axes[2], Vec3(world[2]))};
}

void Node::SetPosition(const Vec3& position) {
    SetLocalPosition(parent_ ? parent_->ToLocal(position) : position);
}

void Node::SetRotation(const Quat& rotation) {
    // World rotation is parent times local, so the parent's is undone on the left: under a parent
    // turned 90° about y, 120° is stored as 30°.
    SetLocalRotation(parent_ ? Inverse(parent_->Rotation()) * rotation : rotation);
}

void Node::LookAt(const Vec3& target, const Vec3& up) {
    SetRotation(LookRotation(target - Position(), up));
}

Vec3 Node::ToLocal(const Vec3& worldPoint) const {
    // The offset is taken first: far from the origin, that keeps the digits that matter.
    return TransformVector(InverseAffine(WorldMatrix()), worldPoint - Position());
}

void Node::PoseChanged() {
    MarkWorldStale();
    if (poseWatcher_) {
        poseWatcher_->OnPoseChanged();
    }
}

void Node::MarkWorldStale() {
    // Everything below a stale node is stale already, so the walk can end here.
    if (worldStale_) {
        return;
    }
    worldStale_ = true;
    for (const auto& child : children_) {
        child->MarkWorldStale();
    }
}

void Node::RefreshWorldMatrix() const {
    // Asking the parent refreshes stale ancestors first, so no fresh node stays under a stale one;
    // `MarkWorldStale` relies on that.
    worldMatrix_ = parent_ ? parent_->WorldMatrix() * LocalMatrix() : LocalMatrix();
    worldStale_ = false;
    ++poseVersion_;
}

}  // namespace Orvessa
