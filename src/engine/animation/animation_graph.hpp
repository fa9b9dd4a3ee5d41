// Poses a model from clips, mixers and layers, whenever its owner asks.
#pragma once

#include <functional>
#include <set>

#include "engine/animation/clip_player.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa {

/// The bones that a layer of an animation may move.
class BoneMask {
public:
    /// Asks about every node below `root`, by its path ("Hips/Spine/RightShoulder").
    static BoneMask Where(Handle<Node> root, const std::function<bool(std::string_view)>& isOn);
    /// Whether the node at a path, or one of its ancestors, has exactly that name.
    static bool IsInSubtree(std::string_view path, std::string_view name);

    bool Has(std::string_view path) const { return on_.contains(path); }
    int OnCount() const { return Count(on_); }
    /// How many nodes were asked about.
    int NodeCount() const { return nodeCount_; }

private:
    std::set<std::string, std::less<>> on_;
    int nodeCount_ = 0;
};

/// Makes one pose out of several. It has a fixed number of weighted inputs, at first empty and at
/// weight 0. An input keeps its weight when something else is connected to it. An index out of
/// range throws.
class PoseMixer : public PoseSource {
public:
    explicit PoseMixer(int inputCount) : inputs_(inputCount) {}

    int InputCount() const { return Count(inputs_); }
    const Ref<PoseSource>& Input(int input) const { return inputs_.at(input).source; }
    /// Replaces what was there; nothing empties the input.
    void Connect(int input, Ref<PoseSource> source) {
        inputs_.at(input).source = std::move(source);
    }
    /// Connects a new player of the clip and gives it. Without a clip both are empty.
    Ref<ClipPlayer> ConnectClip(int input, Ref<AnimationClip> clip);

    float Weight(int input) const { return inputs_.at(input).weight; }
    void SetWeight(int input, float weight) { inputs_.at(input).weight = weight; }
    /// Weight 1 for this input and 0 for every other.
    void Solo(int input);

    void Prepare(Skeleton& skeleton, float seconds) override;

protected:
    struct WeightedInput {
        bool Counts() const { return source && weight > 0; }

        Ref<PoseSource> source;
        float weight = 0;
    };

    std::vector<WeightedInput> inputs_;
    Pose inputPose_;
};

/// The weighted mean of its inputs. Weights that sum to more than 1 are scaled down; what they
/// lack of 1 goes to the rest pose.
class BlendMixer : public PoseMixer {
public:
    using PoseMixer::PoseMixer;

    void Sample(const Skeleton& skeleton, Pose& pose) override;
};

/// Lays each input over those before it, by its weight (0..1), on the bones of its mask that it
/// has keys for. Input 0 needs a weight like any other.
class LayerMixer : public PoseMixer {
public:
    explicit LayerMixer(int inputCount) : PoseMixer(inputCount), masks_(inputCount) {}

    /// Without one, a layer covers every bone.
    void SetMask(int input, BoneMask mask);

    void Sample(const Skeleton& skeleton, Pose& pose) override;

private:
    struct LayerMask {
        /// Brings `covers` up to date with the skeleton.
        void Match(const Skeleton& skeleton);

        std::optional<BoneMask> mask;
        InstanceId skeletonId = 0;
        std::vector<bool> covers;
    };

    std::vector<LayerMask> masks_;
};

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
