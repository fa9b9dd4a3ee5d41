// The player's hero in the town, as they are seen.
#pragma once

#include "engine/animation/animation_graph.hpp"
#include "engine/animation/pose_mixer.hpp"
#include "heroes/figure/plain_model.hpp"

namespace Orvessa::Keepwright {

/// Wears and wields what their sect does, and keeps hold of the weapon on the way.
class HeroBody {
public:
    /// Shows nobody.
    HeroBody() = default;
    /// The model must exist. `code` is the sect's, and empty for one without a model of its own.
    /// Everything hangs below `hero`.
    HeroBody(Handle<Node> hero, const std::string& path, const std::string& code);

    Handle<Node> Model() const { return model.node; }
    void Step(float metres, float seconds);

private:
    void BuildGraph(const std::string& path, const std::string& code);
    Ref<AnimationClip> WalkFor(const std::string& path, const std::string& code);
    void HoldWeapon(const std::string& code);

    PlainModel model;
    AnimationGraph graph;
    Ref<BlendMixer> mixer;
    Ref<LayerMixer> holdLayer;  ///< null for those who walk with free hands
    Ref<ClipPlayer> cIdle;      ///< null without a clip, as are the others
    Ref<ClipPlayer> cWalk;
    Ref<ClipPlayer> cHold;
    bool maleWalk = false;

    float walkDist = 0;  ///< metres
    float idleT = 0;
    float speedSm = 0;  ///< how much of the walk shows, 0..1
};

}  // namespace Orvessa::Keepwright
