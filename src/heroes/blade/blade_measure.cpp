/*
 * Measures a swing by the positions of the blade's marks and the hero's bones, and lets a caller
 * read them at another moment. The measuring functions change nothing and work on whatever pose
 * the bones have when called. A PosePeek replaces that pose for as long as it lives: construct it,
 * show a moment, measure, and let it go out of scope to get the old pose back.
 */
#include "heroes/blade/blade_measure.hpp"

#include <limits>

#include "engine/math/directions.hpp"

namespace Orvessa::Keepwright {

BladeTouch NearestTouch(Vec3 root, Vec3 tip, const IZarnHitTarget& target) {
    constexpr int kSteps = 20;
    constexpr float kLowest = 0.1f;
    constexpr float kOverHead = 0.02f;
    constexpr float kMissPenalty = 1;

    BladeTouch nearest;
    float bestScore = std::numeric_limits<float>::max();
    // Tries 21 points, both ends included. A point at a height outside the target's range scores a
    // metre worse: 0.3 m from the axis but too low, it scores 1.3 and loses to a point in range at
    // 1.2.
    for (int step = 0; step <= kSteps; ++step) {
        const Vec3 point = Lerp(root, tip, static_cast<float>(step) / kSteps);
        const Vec3 offset = point - target.AxisBase();
        const bool misses = offset.y < kLowest || offset.y > target.Height() + kOverHead;
        const float score = Length(Level(offset)) + (misses ? kMissPenalty : 0);
        if (score < bestScore) {
            bestScore = score;
            nearest = {.point = point, .gap = score - target.BodyRadius(offset.y)};
        }
    }
    return nearest;
}

std::optional<float> EdgeToVelocity(const HeroMarks& marks, Vec3 velocity) {
    if (!marks.mTip || !marks.mMid || !marks.mEdge || !HasDirection(velocity)) {
        return std::nullopt;
    }
    const Vec3 middle = marks.mMid->Position();
    const Vec3 blade = Normalized(marks.mTip->Position() - middle);
    // Edge and velocity are both flattened onto the plane across the blade, so that a move along
    // the blade does not change the angle. The result is signed about the blade and runs from -180
    // to 180; a move square to the edge gives 90 or -90.
    const Vec3 edge = Normalized(ProjectOnPlane(marks.mEdge->Position() - middle, blade));
    const Vec3 cut = ProjectOnPlane(velocity, blade);
    return std::atan2(Dot(blade, Cross(edge, cut)), Dot(edge, cut)) * kRadToDeg;
}

std::optional<float> BladeToNeck(const HeroRig& rig) {
    constexpr int kSteps = 20;
    const Handle<Node> neck = rig.FindT("Neck");
    if (!neck) {
        return std::nullopt;
    }
    const Handle<Node> head = rig.FindT("Head");
    const Vec3 from = neck->Position();
    const Vec3 along = (head ? head : neck)->Position() - from;
    // Without a head the line has no length. The bound covers the division, and the distance is
    // then taken to the neck itself.
    const float lengthSquared = std::max(LengthSquared(along), kNoLength);
    float nearest = std::numeric_limits<float>::max();
    for (int step = 0; step <= kSteps; ++step) {
        const Vec3 point = Lerp(rig.marks.mRoot->Position(), rig.marks.mTip->Position(),
                                static_cast<float>(step) / kSteps);
        const float share = Clamp01(Dot(point - from, along) / lengthSquared);
        nearest = std::min(nearest, Distance(point, from + along * share));
    }
    return nearest;
}

float PivotToHead(const HeroRig& rig) {
    const Handle<Node> pivot = rig.marks.wPivot;
    const Handle<Node> head = rig.FindT("Head");
    return pivot && head ? Distance(pivot->Position(), head->Position()) : -1;
}

PosePeek::PosePeek(HeroRig& rig) : rig_(rig), mixer_(rig.graph), coreW_(rig.graph.coreW) {
    for (const Handle<Node>& bone : rig.model->Tree()) {
        bones_.push_back({bone, bone->LocalPosition(), bone->LocalRotation(), bone->LocalScale()});
    }
}

PosePeek::~PosePeek() {
    // The bones are written back directly, without another evaluation, so changes that layers made
    // after the mixer ran return as well. Poses are local, so the order of the bones does not
    // matter.
    rig_.graph.coreW = coreW_;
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
    // Frames count from 1: frame 1 is time 0, and frame 31 lies 30 frame lengths in.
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
    // Weights left over from the running attack would blend into the pose, so they go to 0 first.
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
