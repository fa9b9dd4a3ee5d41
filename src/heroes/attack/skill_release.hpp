// Plays a sect's skill clips, and holds their effects back until the hero lets the technique go.
#pragma once

#include <functional>
#include <optional>

#include "engine/scene/steps.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/figure/hero_clips.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// A skill's clip takes the `ATTACK` slot. See also `WaitRelease`.
class SkillRelease {
public:
    struct Options {
        bool SkillClipsOn = true;
        bool SkillAct = true;  ///< skills wait for the stop, and effects for the release
        bool RelMarkerOn = true;
        bool stopsFirst = true;
        bool measures = false;  ///< releases are found from the motion itself
    };

    explicit SkillRelease(HeroRig& rig);

    /// Seconds from the start of the clip to its release; 0 without one.
    float RelT(const Clip& clip) const;
    /// The skill's own clip, or that of its alias; or none.
    Clip ClipOf(std::string_view skillId) const;

    /// Starts the skill towards a point of the 2D view, at once or when the hero is free.
    /// Gives the length of its clip, or 0 when there is none.
    float SectPlaySkill(std::string_view skillId, Vec3 target);
    /// It was the last one asked for, a moment ago.
    bool SkillJustStarted(std::string_view skillId) const;
    void EnsureSkillAction(std::string_view skillId, Vec3 target);
    /// Ends the clip, and drops the skill and the actions that wait.
    void InterruptSkill();

    /// Runs the action at the release of the skill that waits or plays, or soon after that has
    /// come to nothing. False when there is no such skill: the caller then acts at once.
    /// The action must hold what it needs by handles.
    bool QueueSkillRelease(std::function<void()> action);

    bool Plays(const Clip& clip) const;
    bool PlaysSkillClip() const;
    /// One plays, and is not about to end.
    bool SectSkillBusy() const;
    /// With `SkillAct`: one plays, and is less than `margin` seconds past its release.
    bool IsWindingUp(float margin) const;
    bool PrevSkillBeforeRelease() const { return IsWindingUp(0.05f); }
    bool SkillPending() const { return pending_.has_value(); }

    // ---- For the other layers

    float PendingFor() const;
    void StartPending(std::string_view reason);
    void DropPending() { pending_.reset(); }
    /// The clip's step in this frame: a wind-up hurries to keep up with the simulation.
    float SkillWindupDt(float dt) const;
    void SectReleaseTick();
    void OnAttackClipSet();

    const Options options;

    static inline int SkillQueuedBehind = 0;
    static inline int SkInterrupted = 0;
    static inline int WindupSynced = 0;
    static inline float WindupLateMax = 0;
    static inline int RelQueued = 0;
    static inline int RelNoClip = 0;
    static inline int RelOnRelease = 0;
    static inline int RelTimeout = 0;

private:
    struct Cast {
        Clip clip;
        Vec3 target{0};
        float time = 0;  ///< when it was asked for
    };

    struct RelItem {
        Clip clip;
        std::function<void()> a;
        float t = 0;  ///< when it was queued
    };
    enum class Due { NotYet, Released, Gone, Overdue };

    Clip NextClipFor(std::string_view skillId);
    void StartSectSkill(const Cast& cast, std::string_view label);
    Due DueOf(const RelItem& item) const;
    void Run(const RelItem& item) const;

    HeroRig& rig_;
    std::optional<Cast> pending_;
    std::vector<RelItem> relQ_;
    float windupMul_ = 1;
    std::string lastSkillKey_;
    float lastSkillT_ = -9;
    int advSkI_ = 0;
};

// ---- Lets the sequence of a skill's effect wait for the hero's clip

/// Ends `lead` seconds before the release of the skill's clip, or when that clip is cut or its
/// figure is gone. If the clip never plays, the release is `fallback` seconds from now.
Steps WaitRelease(Handle<ZARN_Char3D> figure, std::string skillId, float fallback, float lead);

// How the waits ended.
inline int SkWaitEvent = 0;
inline int SkWaitCut = 0;
inline int SkWaitTimer = 0;

}  // namespace Orvessa::Keepwright
