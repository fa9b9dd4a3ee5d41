// The moment at which a sect hero's attack lands.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "effects/numbers/held_numbers.hpp"
#include "engine/animation/animation_clip.hpp"
#include "heroes/blade/held_blade.hpp"
#include "heroes/figure/hero_clips.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// The named moments of the spear sect's clips, which its effects are timed by.
class TvEvents {
public:
    /// The events whose time has come, in order; each comes once in a run of its clip.
    std::vector<std::string_view> TvqEventTick(const Ref<AnimationClip>& clip, float time);

    static inline std::string TvqLastEvent;
    static inline int TvqEvents = 0;

private:
    Ref<AnimationClip> tvqEvClip_;
    int tvqEvNext_ = 0;
};

/// The spear sect flashes the tip of its spear; every other shows the numbers that were held.
class SectContact {
public:
    /// An action that is younger, in seconds, is at its first frame.
    static constexpr float kFirstFrame = 0.0001f;

    explicit SectContact(HeroRig& rig);

    /// When the clip of a sect other than the spear's lands.
    static float NmhContactS(const Clip& clip);

    /// In every frame of the `ATTACK` slot, with its time before that frame's step.
    void SectAttackTick(float time);
    /// An attack plays that has not landed yet.
    bool SectAttacking() const;

    struct SpearTip {
        Vec3 point{0};
        Vec3 direction{0};
    };
    /// In the room; nothing without a spear or a hand.
    std::optional<SpearTip> SpearTipRoom();

    int tvTwinLeft = 0;  ///< thrusts that the attack still has to make

    static inline int NmhEvents = 0;
    static inline std::string NmhLastEvent;

private:
    void SectGenericContact(float time);
    void NmhEvent(const Clip& clip) const;
    void SpearContact(float time);
    void FlashTip(float time, bool isOfSkill);

    HeroRig& rig_;
    const bool raisesEvents_;
    TvEvents events_;
    HeldBlade spear_;
    bool sectGenDone_ = false;
    bool tvFlashDone_ = false;
};

/// Holds the damage numbers of the player's sect hero until its attack lands.
namespace SectNumbers {

/// True when the number was held or shown. The modular hero and the spear sect hold their own.
bool SectDeferNum(const HeldNumbers::Show& show);
/// Holds it behind the numbers; false when none is held.
bool SectDeferExtra(const HeldNumbers::Show& show);

/// The attack of that clip has landed.
void OnContact(std::string_view clipName);
/// Every frame: shows what has waited too long.
void SectNumTick();
/// Drops what is held.
void Clear();

// How the numbers fared.
inline int SectNumQueued = 0;
inline int SectNumOnContact = 0;
inline int SectNumTimeout = 0;
inline int SectNumJustAfter = 0;
inline int SectNumNoClip = 0;  ///< times that no attack came to release them

}  // namespace SectNumbers

}  // namespace Orvessa::Keepwright
