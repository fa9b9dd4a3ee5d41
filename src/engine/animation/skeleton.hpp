// The nodes of one model that clips move, and poses for them.
#pragma once

#include <optional>

#include "engine/scene/node.hpp"

namespace Orvessa {

/// The local pose of one bone, and which of its values some clip has keys for.
struct BonePose {
    enum Channel : std::uint8_t { kPosition = 1, kRotation = 2, kScale = 4 };

    Vec3 position{0};
    Quat rotation;
    Vec3 scale{1};
    std::uint8_t keyed = 0;
};

/// One entry for each bone of a skeleton.
using Pose = std::vector<BonePose>;

/// It grows as clips name bones, and a bone keeps its index.
class Skeleton {
public:
    explicit Skeleton(Handle<Node> root) : root_(root) {}

    InstanceId Id() const { return id_; }
    Handle<Node> Root() const { return root_; }
    int BoneCount() const { return Count(bones_); }
    const std::string& PathOf(int bone) const { return paths_.at(bone); }
    /// How each bone stood when it was first bound.
    const Pose& Rest() const { return rest_; }

    /// The bone at a path, whose `channels` are written from now on; none without such a node.
    std::optional<int> Bind(const std::string& path, std::uint8_t channels);
    /// Sets the bound channels of the nodes that still exist.
    void Write(const Pose& pose) const;

private:
    struct Bone {
        Handle<Node> node;
        std::uint8_t channels = 0;
    };

    InstanceId id_ = NextInstanceId();
    Handle<Node> root_;
    std::vector<Bone> bones_;
    std::vector<std::string> paths_;
    Pose rest_;
};

}  // namespace Orvessa
