#pragma once

#include "engine/animation/animation_graph.hpp"
#include "engine/animation/clip_player.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/light.hpp"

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

/// Measures a benchmark scene by itself: its hero patrols and its fighters fight, while it times
/// the frames for `pilot_perf.txt` and then films them. It goes on to the next scene, and ends the
/// program after the last one.
class ZARN_PilotDirector : public Component {
public:
    /// What the scene gives it.
    struct Plan {
        std::string sceneLabel = "SCENE";
        PilotActor hero{};
        PilotActor soldier{};
        PilotActor bandit{};
        PilotActor archer{};
        /// The ends of the hero's patrol, of which he makes for B first.
        Vec3 pathA{1.2f, 0, -13};
        Vec3 pathB{1, 0, -1.5f};
        float walkSpeed = 1.25f;  ///< units a second
        Handle<Camera> cam{};
        float camHalfH = 7.5f;
        AmbientLight ambient{};
        float measureSec = 10;  ///< of real time
        float captureSec = 6;   ///< of the game's
    };

    explicit ZARN_PilotDirector(Plan plan) : plan_(std::move(plan)) {}

private:
    void Start() override;
    void Update() override;

    void PatrolHero(float seconds);
    void FollowHero(float seconds);

    /// From the warm-up to the next scene.
    Steps Direct();
    Steps Measure();
    Steps Capture();

    Plan plan_;
    int heroLeg = 0;     ///< legs of the patrol behind him
    float heroWait = 0;  ///< seconds that he still strikes at the end of one
};

}  // namespace Orvessa::Keepwright
