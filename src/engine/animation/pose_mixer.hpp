// The pieces of an animation graph that make one pose out of several.
#pragma once

#include "engine/animation/bone_mask.hpp"
#include "engine/animation/clip_player.hpp"

namespace Orvessa {

/// A fixed number of weighted inputs, at first empty and at weight 0. An input keeps its weight
/// when something else is connected to it. An index out of range throws.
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

}  // namespace Orvessa
