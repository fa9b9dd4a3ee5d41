// The death of a unit that has a 3D hero's figure.
#pragma once

#include "engine/animation/animation_clip.hpp"
#include "engine/animation/animation_graph.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "heroes/figure/hero_room.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// A fallen 3D hero. It takes over the figure's room and quad, and so outlives the unit. It plays
/// the death that all heroes share, lies still, fades and destroys itself.
class HeroCorpse : public Component {
public:
    static constexpr float HOLD = 2.5f;
    static constexpr float FADE = 1;

    /// Leaves the figure inert. False, with the figure untouched, when it cannot or may not.
    static bool PlayDeathAndDetach(HeroRig& rig);
    /// At the end of every fight.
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

/// As a component it is the poorer of two deaths: the figure's last picture topples and fades.
class ZARN_Death3D : public Component {
public:
    static constexpr float FALL = 0.45f;
    static constexpr float HOLD = 1.1f;
    static constexpr float FADE = 1.3f;
    static inline int Spawned = 0;  ///< deaths of both kinds

    /// Makes a `HeroCorpse`, or else the falling picture. False when the caller has to show the
    /// death itself.
    static bool TrySpawn(Handle<Node> unit);

    explicit ZARN_Death3D(Handle<MeshRenderer> still);

private:
    void Update() override;

    Handle<MeshRenderer> still_;
    Vec3 start_;
    Quat upright_;
    Vec3 pivot_;
    float side_;  ///< 1 or -1
    float age_ = 0;
};

}  // namespace Orvessa::Keepwright
