/*
 * Saves the core weights and every bone's local pose, poses the figure at other moments on
 * request, and puts the saved state back on destruction. Each request clears all input weights,
 * sets its own and evaluates at once, so the bones can be read right after the call.
 */
#include "heroes/blade/pose_peek.hpp"

namespace Orvessa::Keepwright {

PosePeek::PosePeek(HeroRig& rig) : rig_(rig), mixer_(rig.graph), coreW_(rig.graph.coreW) {
    for (const Handle<Node>& bone : rig.model->Tree()) {
        bones_.push_back({bone, bone->LocalPosition(), bone->LocalRotation(), bone->LocalScale()});
    }
}

PosePeek::~PosePeek() {
    rig_.graph.coreW = coreW_;
    // The poses are written back directly, since evaluating the graph again would not bring back
    // what layers had added.
    for (const BonePose& pose : bones_) {
        pose.bone->SetLocalPose(pose.position, pose.rotation, pose.scale);
    }
}

void PosePeek::ShowSequence(float time) {
    Show(rig_.graph.core->At(time));
}

void PosePeek::ShowFrame(int coreClip, float frame) {
    CoreSequence::Mix mix;
    mix.weights.at(coreClip) = 1;
    // Frames count from 1, so frame 1 is time 0.
    mix.times.at(coreClip) = (frame - 1) / CoreSequence::kFramesPerSecond;
    Show(mix);
}

void PosePeek::ShowInput(int input, float time) {
    ClearWeights();
    rig_.graph.SetWeight(input, 1);
    rig_.graph.SetT(input, time);
    Evaluate();
}

void PosePeek::Show(const CoreSequence::Mix& mix) {
    ClearWeights();
    rig_.graph.ShowCore(mix, /*master=*/1);
    Evaluate();
}

void PosePeek::ClearWeights() {
    for (int input = 0; input < rig_.graph.Mixer()->InputCount(); ++input) {
        rig_.graph.SetWeight(input, 0);
    }
}

void PosePeek::Evaluate() {
    rig_.graph.Evaluate();
    rig_.marks.ResetPivot();
}

}  // namespace Orvessa::Keepwright
