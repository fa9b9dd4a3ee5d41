// One clip at one time: the leaf of an animation graph.
#pragma once

#include "engine/animation/animation_clip.hpp"
#include "engine/animation/pose_source.hpp"

namespace Orvessa {

/// Tracks whose path the model lacks are passed over.
class ClipPlayer : public PoseSource {
public:
    /// Throws without a clip.
    explicit ClipPlayer(Ref<AnimationClip> clip);

    const Ref<AnimationClip>& Clip() const { return clip_; }

    void Prepare(Skeleton& skeleton, float seconds) override;
    void Sample(const Skeleton& skeleton, Pose& pose) override;

    /// Seconds. Outside the clip, one that loops wraps round and any other holds its end.
    float time = 0;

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
