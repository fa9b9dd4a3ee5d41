#pragma once

#include "engine/animation/animation_graph.hpp"
#include "engine/animation/clip_player.hpp"

namespace Orvessa::Keepwright {

/// A figure of a benchmark scene. One that is missing does nothing.
class PilotActor {
public:
    struct Clips {
        Ref<AnimationClip> move;
        Ref<AnimationClip> attack;
    };

    PilotActor() = default;
    PilotActor(Handle<Node> figure, Clips clipsOfIt);

    void Face(Vec3 target);
    /// Without end, from its start unless it is playing already.
    void Play(const Ref<AnimationClip>& clip);
    void Update(float seconds);

    Handle<Node> go;
    Clips clips;
    float faceOffset = 0;  ///< added to every facing

private:
    Quat baseRot_;  ///< how it stands when it faces ahead
    AnimationGraph graph_;
    Ref<ClipPlayer> play_;
};

}  // namespace Orvessa::Keepwright
