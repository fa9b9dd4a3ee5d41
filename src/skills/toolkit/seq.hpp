// A running effect, and what its step writes with. See docs/skills.md.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "services/audio/voices.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/toolkit/aim.hpp"
#include "skills/toolkit/step_clock.hpp"
#include "world3d/impact.hpp"

namespace Orvessa::Keepwright::Skills {

using enum WorldImpact::El;
using enum WorldImpact::Force;

struct EffectSound {
    ZarnPrio priority = ZarnPrio::PlayerHitConfirm;
    float volume = 1;
    float delay = 0;
    std::optional<Vec3> at{};  ///< in the 3D world; none: the target
    bool screen = true;        ///< heard wherever on the screen it is
};

/// One effect that plays. Its step is called once a frame, never while the game stands still.
/// What it owns goes when it ends, however it ends; its quads live on by their own lives.
class Seq : public StepClock {
public:
    explicit Seq(const Aim& where) : aim(where) {}
    Seq(const Seq&) = delete;
    Seq& operator=(const Seq&) = delete;
    ~Seq();

    // ---- Quads

    QuadRef Bill(const Picture& picture, const QuadLook& look) const;
    QuadRef Ground(const Picture& picture, const QuadLook& look) const;
    QuadRef Stretch(const Picture& picture, const QuadLook& look) const;
    /// Quads within some metres of it are not hidden by buildings. It holds for all effects.
    void BiasAt(Vec3 point) const;

    // ---- The world

    /// Marks the scenery, and lights the ground.
    void Impact(WorldImpact::El element, WorldImpact::Force force, Vec3 at, float radius,
                std::string_view source) const;
    /// Jolts the camera.
    void Kick(Vec3 direction, float pixels, float seconds) const;
    void Sound(const std::string& name, const EffectSound& sound = {}) const;

    /// Starts from where its hero is now. False when it has played without one for a moment.
    bool FollowHero();

    // ---- What ends with it

    /// Destroys the node at the end.
    Handle<Node> Own(Handle<Node> node);
    void AtEnd(std::function<void()> action) { ends_.push_back(std::move(action)); }
    /// Called in every frame after the step: for things that move by themselves.
    void AfterStep(std::function<void(const Seq&)> action) { moves_.push_back(std::move(action)); }

    Aim aim;

private:
    friend class RunningEffects;

    std::vector<Handle<Node>> gos;
    std::vector<std::function<void()>> ends_;
    std::vector<std::function<void(const Seq&)>> moves_;
};

/// One frame of an effect: false ends it. Either a function, or a small struct that keeps what
/// the effect must remember from frame to frame.
using EffectStep = std::function<bool(Seq& fx)>;

}  // namespace Orvessa::Keepwright::Skills
