// Poses a model from clips, mixers and layers, whenever its owner asks.
#pragma once

#include "engine/animation/pose_mixer.hpp"

namespace Orvessa {

/// A plain value, kept by whoever drives the figure; the engine never runs it.
///
///     const auto mixer = std::make_shared<BlendMixer>(2);
///     idle = mixer->ConnectClip(0, idleClip);
///     graph = AnimationGraph(model, mixer);
///     ...
///     idle->time = seconds;
///     mixer->SetWeight(0, 1);
///     graph.Evaluate();
class AnimationGraph {
public:
    AnimationGraph() = default;
    /// `root` is the node that the clips' paths start below.
    explicit AnimationGraph(Handle<Node> root, Ref<PoseSource> output = nullptr)
        : skeleton_(root), output_(std::move(output)) {}
    AnimationGraph(AnimationGraph&&) = default;
    AnimationGraph& operator=(AnimationGraph&&) = default;

    /// False without a model, or once that is destroyed; evaluating then does nothing.
    bool IsValid() const { return static_cast<bool>(skeleton_.Root()); }
    void SetOutput(Ref<PoseSource> output) { output_ = std::move(output); }

    /// Moves every connected clip on by `seconds` and writes the pose into the nodes at once.
    /// They may be read and overwritten afterwards; the next evaluation starts afresh.
    void Evaluate(float seconds = 0);

    /// Makes that one clip the output, and poses the model at a time of it. Without a clip it
    /// does nothing.
    void Sample(const Ref<AnimationClip>& clip, float time);

private:
    Skeleton skeleton_{Handle<Node>()};
    Ref<PoseSource> output_;
    Pose pose_;
};

}  // namespace Orvessa
