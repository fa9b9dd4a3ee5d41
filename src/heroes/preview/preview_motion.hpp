// How the hero moves on the gear screen: an idle without a seam, and now and then another clip.
#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>

#include "engine/animation/animation_graph.hpp"
#include "engine/render/camera.hpp"
#include "heroes/preview/preview_source.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

struct PreviewClips {
    static PreviewClips Of(const PreviewSource& source);

    Ref<AnimationClip> idleClip;
    Ref<AnimationClip> varClip;
    Ref<AnimationClip> settleClip;             ///< after a change of gear
    std::vector<Ref<AnimationClip>> varClips;  ///< those of a presentation model
};

class PreviewMotion {
public:
    PreviewMotion(Handle<Node> model, const PreviewSource& source);

    /// False without an idle clip: the model then keeps the pose that it came in.
    bool Moves() const { return graph_.IsValid(); }
    const PreviewClips& Clips() const { return clips_; }
    float IdleTime() const { return idleTime_; }

    /// Moves the clips on and poses the model.
    void Step(float seconds);
    /// Plays a clip once over the idle, in place of any other. `tag` becomes the `LastEvent`.
    void PlayOne(const Ref<AnimationClip>& clip, const std::string& tag);
    void ForceVariation() { PlayOne(clips_.varClip, "VAR"); }

    /// Calls `look` with the model in poses from all through every clip.
    void Sweep(const std::function<void()>& look);

    std::string LastEvent;

private:
    void FindWeaponPivot(Handle<Node> model);
    /// Each gives the weight of what it fades in.
    float StepIdle(float seconds);
    float StepOneShot(float seconds);
    void WaitForVariation(float seconds);
    void TurnWeaponPivot();

    PreviewClips clips_;
    AnimationGraph graph_;
    Ref<BlendMixer> mixer_;
    std::array<Ref<ClipPlayer>, 2> idles_;  ///< the end of one fades into the start of the other
    int front_ = 0;
    float idleTime_ = 0;
    std::optional<float> fadeTime_;
    Ref<ClipPlayer> oneShot_;  ///< while one plays
    float nextVar_ = 0;
    Handle<Node> pivot_;
    Quat pivotRotation_;
};

// ---- Places the preview's camera so that nothing the hero does there leaves the picture

/// The hero fills most of the gear screen's stage.
constexpr OnUnlessZero HasLargeStage{"-zarngearbigstage"};

/// The box, in the room, that the hero's limbs and weapon sweep through, with head room and floor.
Bounds SweptBounds(Handle<Node> model, PreviewMotion& motion, const PreviewSource& source);

/// Gives a report. `aspect` is the picture's width over its height.
std::string FrameToLoop(Camera& camera, const Bounds& swept, float aspect,
                        const PreviewSource& source);

}  // namespace Orvessa::Keepwright
