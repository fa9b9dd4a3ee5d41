// A running effect, and what its step writes with. See docs/skills.md.
#pragma once

#include <functional>
#include <limits>
#include <ranges>
#include <string>
#include <vector>

#include "services/audio/voices.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/toolkit/aim.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright::Skills {

/// Part of an effect's time, without its ends.
struct Span {
    float from = 0;
    float to = std::numeric_limits<float>::max();
};

/// Several moments, evenly apart.
struct Series {
    float from = 0;
    float every = 0;
    int count = 0;
};

/// Tells which moments of an effect have come since its last frame.
struct StepClock {
    bool First() const { return t0 == 0; }
    /// In the one frame in which that time comes.
    bool Once(float time) const { return time <= t && (t0 < time || First()); }
    bool In(const Span& span) const { return span.from < t && t < span.to; }
    /// At most once a frame.
    bool Every(float seconds, const Span& span = {}) const;
    /// The numbers, from 0, of those moments that have come in this frame.
    std::ranges::iota_view<int, int> Due(const Series& series) const;

    float t = 0;   ///< the effect's age in seconds
    float t0 = 0;  ///< what it was in the last frame
};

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
    /// Lights up the whole screen.
    void Flash(Color color, float seconds) const;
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
