/*
 * Turns a tree of pose sources into one pose and writes it to a skeleton. Evaluate first prepares
 * the tree, then samples it from the output down, and writes the result. On the way, BlendMixer
 * averages its inputs by weight, while LayerMixer lays them over each other in input order, each
 * within its mask.
 */
#include "engine/animation/animation_graph.hpp"

#include <utility>

#include <fmt/format.h>

namespace Orvessa {
namespace {

/// Weights that were divided by their sum may miss 1 by this much.
constexpr float kWeightTolerance = 1e-4f;

// Leaves rotations shorter than unit length; BlendMixer::Sample normalizes them once everything is
// added.
void Scale(Pose& pose, float weight) {
    for (BonePose& bone : pose) {
        bone.position *= weight;
        bone.rotation *= weight;
        bone.scale *= weight;
    }
}

void AddWeighted(Pose& sum, const Pose& pose, float weight) {
    for (std::size_t i = 0; i < sum.size(); ++i) {
        BonePose& total = sum[i];
        const BonePose& bone = pose[i];
        total.position += bone.position * weight;
        // A rotation and its negative are the same turn: take the one that adds up.
        total.rotation += bone.rotation * (weight * Sign(glm::dot(total.rotation, bone.rotation)));
        total.scale += bone.scale * weight;
        total.keyed |= bone.keyed;
    }
}

// Only the channels that the upper pose has keyed are touched, so a clip without scale keys leaves
// the scale below as it was.
void LayOver(BonePose& below, const BonePose& above, float weight) {
    if (above.keyed & BonePose::kPosition) {
        below.position = LerpUnclamped(below.position, above.position, weight);
    }
    if (above.keyed & BonePose::kRotation) {
        below.rotation =
            weight < 1 ? Slerp(below.rotation, above.rotation, weight) : above.rotation;
    }
    if (above.keyed & BonePose::kScale) {
        below.scale = LerpUnclamped(below.scale, above.scale, weight);
    }
    below.keyed |= above.keyed;
}

}  // namespace

BoneMask BoneMask::Where(Handle<Node> root, const std::function<bool(std::string_view)>& isOn) {
    BoneMask mask;
    // The extra one skips the slash: under a root at "A/B", the node "A/B/C/D" is tested as "C/D".
    const std::size_t prefixLength = root->Path().size() + 1;
    for (const Handle<Node>& node : root->Tree()) {
        if (node == root) {
            continue;
        }
        ++mask.nodeCount_;
        if (std::string path = node->Path().substr(prefixLength); isOn(path)) {
            mask.on_.insert(std::move(path));
        }
    }
    return mask;
}

// The added slashes make it match whole names: "spine" is found in "hips/spine/head" but not in
// "hips/spine2".
bool BoneMask::IsInSubtree(std::string_view path, std::string_view name) {
    return fmt::format("/{}/", path).find(fmt::format("/{}/", name)) != std::string::npos;
}

Ref<ClipPlayer> PoseMixer::ConnectClip(int input, Ref<AnimationClip> clip) {
    Ref<ClipPlayer> player = clip ? std::make_shared<ClipPlayer>(std::move(clip)) : nullptr;
    Connect(input, player);
    return player;
}

void PoseMixer::Solo(int input) {
    for (WeightedInput& each : inputs_) {
        each.weight = 0;
    }
    SetWeight(input, 1);
}

void PoseMixer::Prepare(Skeleton& skeleton, float seconds) {
    // Inputs are prepared whatever their weight, unlike in Sample, where only those that count
    // take part.
    for (const WeightedInput& input : inputs_) {
        if (input.source) {
            input.source->Prepare(skeleton, seconds);
        }
    }
}

void BlendMixer::Sample(const Skeleton& skeleton, Pose& pose) {
    float sum = 0;
    int counted = 0;
    for (const WeightedInput& input : inputs_) {
        sum += input.Counts() ? input.weight : 0;
        counted += input.Counts();
    }
    if (counted == 0) {
        pose = skeleton.Rest();
        return;
    }
    // Weights that fall short are filled up with the rest pose: a sum of 0.6 leaves it 0.4. Larger
    // sums are scaled down, so 1 and 0.5 become two thirds and one third.
    const bool needsRest = sum < 1 - kWeightTolerance;
    const float scale = needsRest ? 1 : 1 / sum;

    bool first = true;
    for (const WeightedInput& input : inputs_) {
        if (!input.Counts()) {
            continue;
        }
        input.source->Sample(skeleton, first ? pose : inputPose_);
        // A lone input at full weight has already written the final pose, so blending can be
        // skipped.
        if (counted == 1 && !needsRest) {
            return;
        }
        // The first input is sampled straight into pose and becomes the sum; the others go through
        // inputPose_ so as not to overwrite it.
        if (std::exchange(first, false)) {
            Scale(pose, input.weight * scale);
        } else {
            AddWeighted(pose, inputPose_, input.weight * scale);
        }
    }
    if (needsRest) {
        AddWeighted(pose, skeleton.Rest(), 1 - sum);
    }
    for (BonePose& bone : pose) {
        // A weighted sum of differing unit quaternions is shorter than 1 and no longer a plain
        // rotation.
        bone.rotation = glm::normalize(bone.rotation);
    }
}

void LayerMixer::SetMask(int input, BoneMask mask) {
    // Replacing the whole entry also drops the coverage worked out for the old mask.
    masks_.at(input) = {.mask = std::move(mask)};
}

void LayerMixer::Sample(const Skeleton& skeleton, Pose& pose) {
    // Bones that no layer covers stay at rest.
    pose = skeleton.Rest();
    for (int layer = 0; layer < InputCount(); ++layer) {
        const WeightedInput& input = inputs_[layer];
        if (!input.Counts()) {
            continue;
        }
        LayerMask& mask = masks_[layer];
        mask.Match(skeleton);
        input.source->Sample(skeleton, inputPose_);
        for (std::size_t bone = 0; bone < pose.size(); ++bone) {
            if (mask.covers[bone]) {
                LayOver(pose[bone], inputPose_[bone], Clamp01(input.weight));
            }
        }
    }
}

void LayerMixer::LayerMask::Match(const Skeleton& skeleton) {
    // Coverage is stored by bone index, which means nothing on another skeleton.
    if (std::exchange(skeletonId, skeleton.Id()) != skeleton.Id()) {
        covers.clear();
    }
    // Goes on after the bones already tested, so paths are not matched again on each sample, and
    // bones that have joined since are still picked up. Without a mask the layer covers them all.
    for (int bone = Count(covers); bone < skeleton.BoneCount(); ++bone) {
        covers.push_back(!mask || mask->Has(skeleton.PathOf(bone)));
    }
}

void AnimationGraph::Evaluate(float seconds) {
    if (!IsValid() || !output_) {
        return;
    }
    // Prepare may change the skeleton, whereas Sample only reads it, so the whole tree is prepared
    // first.
    output_->Prepare(skeleton_, seconds);
    output_->Sample(skeleton_, pose_);
    skeleton_.Write(pose_);
}

void AnimationGraph::Sample(const Ref<AnimationClip>& clip, float time) {
    if (!clip) {
        return;
    }
    Ref<ClipPlayer> player = std::dynamic_pointer_cast<ClipPlayer>(output_);
    // The player is kept while the clip stays the same; otherwise a new one replaces whatever
    // output the graph had.
    if (!player || player->Clip() != clip) {
        player = std::make_shared<ClipPlayer>(clip);
        output_ = player;
    }
    player->time = time;
    Evaluate();
}

}  // namespace Orvessa
