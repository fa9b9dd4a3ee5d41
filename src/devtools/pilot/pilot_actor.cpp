/*
 * Turns a figure toward a point and loops one clip on it. The constructor keeps the figure's
 * stance without its heading, and Face puts each new heading on top of that. Play sets up the
 * player and graph that Update then moves on.
 */
#include "devtools/pilot/pilot_actor.hpp"

#include "engine/math/directions.hpp"

namespace Orvessa::Keepwright {

PilotActor::PilotActor(Handle<Node> figure, Clips clipsOfIt)
    : go(figure), clips(std::move(clipsOfIt)) {
    if (go) {
        const Quat rotation = go->Rotation();
        // A figure that leans by 10 degrees and is turned by 30 keeps only the lean here.
        baseRot_ = glm::inverse(AngleAxis(EulerAngles(rotation).y, kUp)) * rotation;
    }
}

void PilotActor::Face(Vec3 target) {
    constexpr float kTooNear = 1e-4f;
    if (!go) {
        return;
    }
    const Vec3 way = target - go->Position();
    if (way.x * way.x + way.z * way.z >= kTooNear) {
        const float heading = HeadingOf(way);
        go->SetRotation(AngleAxis(heading + faceOffset, kUp) * baseRot_);
    }
}

void PilotActor::Play(const Ref<AnimationClip>& clip) {
    if (!go || !clip || (play_ && play_->Clip() == clip)) {
        return;
    }
    play_ = std::make_shared<ClipPlayer>(clip);
    graph_ = AnimationGraph(go, play_);
}

void PilotActor::Update(float seconds) {
    if (play_ && graph_.IsValid()) {
        play_->time = Repeat(play_->time + seconds, play_->Clip()->length);
        graph_.Evaluate();
    }
}

}  // namespace Orvessa::Keepwright
