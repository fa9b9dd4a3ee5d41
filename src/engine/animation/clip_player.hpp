// One clip at one time: the leaf of an animation graph.
#pragma once

#include <optional>

#include "engine/animation/animation_clip.hpp"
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

/// The bones that an animation moves. It grows as clips name them, and a bone keeps its index.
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

/// A piece of an animation graph: it gives a pose to the graph or to the mixer above it.
class PoseSource {
public:
    virtual ~PoseSource() = default;

    /// Binds its clips to the skeleton, unless they are, and moves their times on.
    virtual void Prepare(Skeleton& skeleton, float seconds) = 0;
    /// Fills in every bone. What no clip has keys for is at rest.
    virtual void Sample(const Skeleton& skeleton, Pose& pose) = 0;
};

/// Tracks whose path the model lacks are passed over.
class ClipPlayer : public PoseSource {
public:
    /// Throws without a clip.
    explicit ClipPlayer(Ref<AnimationClip> clip);

    const Ref<AnimationClip>& Clip() const { return clip_; }

    void Prepare(Skeleton& skeleton, float seconds) override;
    void Sample(const Skeleton& skeleton, Pose& pose) override;

    /// Seconds. Outside the clip, it wraps round if it loops, and otherwise holds the clip's end.
    float time = 0;
    /// At first, whether the clip does.
    bool loops = false;

private:
    struct Binding {
        int track = 0;
        int bone = 0;
        std::uint8_t channels = 0;
        // Where the last sample fell: the next is seldom far from it.
        int positionKey = 0;
        int rotationKey = 0;
        int scaleKey = 0;
    };

    void Bind(Skeleton& skeleton);

    Ref<AnimationClip> clip_;
    InstanceId boundTo_ = 0;
    std::vector<Binding> bindings_;
};

}  // namespace Orvessa
