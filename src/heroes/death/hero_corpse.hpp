// A fallen 3D hero. It takes over the figure's room and quad, and so outlives the unit.
#pragma once

#include "engine/animation/animation_clip.hpp"
#include "engine/animation/animation_graph.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "heroes/figure/hero_room.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// It plays the death that all heroes share, lies still, fades and destroys itself.
class HeroCorpse : public Component {
public:
    static constexpr float HOLD = 2.5f;
    static constexpr float FADE = 1;

    /// Leaves the figure inert. False, with the figure untouched, when it cannot or may not.
    static bool PlayDeathAndDetach(HeroRig& rig);
    /// For the end of a real-time room.
    static void ClearCorpses();

    HeroCorpse(HeroRig& rig, Ref<AnimationClip> clip);

private:
    void LateUpdate() override;
    void OnDestroyed() override { room_.reset(); }

    std::optional<HeroRoom> room_;
    Handle<Node> model_;
    Handle<MeshRenderer> quad_;
    Handle<SpriteRenderer> shadow_;
    float shadowAlpha_;
    Ref<AnimationClip> clip_;
    AnimationGraph graph_;
    Vec3 standsAt_;
    float age_ = 0;
};

}  // namespace Orvessa::Keepwright
