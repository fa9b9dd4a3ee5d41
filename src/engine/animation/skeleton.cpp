/*
 * Keeps the bones that clips have bound, with their rest pose, and copies finished poses to their
 * nodes. A pose given to `Write` needs an entry for each bone bound so far, so binding comes
 * before sampling.
 */
#include "engine/animation/skeleton.hpp"

#include <algorithm>

namespace Orvessa {

std::optional<int> Skeleton::Bind(const std::string& path, std::uint8_t channels) {
    const int bone = static_cast<int>(std::ranges::find(paths_, path) - paths_.begin());
    if (bone == BoneCount()) {
        const Handle<Node> node = root_->Find(path);
        if (!node) {
            return std::nullopt;
        }
        bones_.push_back({.node = node});
        paths_.push_back(path);
        // Taken only at the first binding, so a later clip that names the bone does not change its
        // rest.
        rest_.push_back({.position = node->LocalPosition(),
                         .rotation = node->LocalRotation(),
                         .scale = node->LocalScale()});
    }
    bones_[bone].channels |= channels;
    return bone;
}

void Skeleton::Write(const Pose& pose) const {
    for (int i = 0; i < BoneCount(); ++i) {
        Node* node = bones_[i].node.Get();
        if (!node) {
            continue;
        }
        const std::uint8_t channels = bones_[i].channels;
        const BonePose& bone = pose[i];
        // A channel that no clip has bound gets the node's own value back, which leaves changes
        // made elsewhere in place.
        node->SetLocalPose(channels & BonePose::kPosition ? bone.position : node->LocalPosition(),
                           channels & BonePose::kRotation ? bone.rotation : node->LocalRotation(),
                           channels & BonePose::kScale ? bone.scale : node->LocalScale());
    }
}

}  // namespace Orvessa
