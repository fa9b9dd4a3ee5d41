#include "engine/animation/animation_graph.hpp"

namespace Orvessa {

void AnimationGraph::Evaluate(float seconds) {
    if (!IsValid() || !output_) {
        return;
    }
    output_->Prepare(skeleton_, seconds);
    output_->Sample(skeleton_, pose_);
    skeleton_.Write(pose_);
}

void AnimationGraph::Sample(const Ref<AnimationClip>& clip, float time) {
    if (!clip) {
        return;
    }
    Ref<ClipPlayer> player = std::dynamic_pointer_cast<ClipPlayer>(output_);
    if (!player || player->Clip() != clip) {
        player = std::make_shared<ClipPlayer>(clip);
        output_ = player;
    }
    player->time = time;
    Evaluate();
}

}  // namespace Orvessa
