// The one entry by which the game starts an effect from a profile. See docs/effects.md.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/ordered_map.hpp"
#include "effects/profiles.hpp"
#include "effects/vfx_host.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Counts the sounds that effects ask for. What is heard comes from `ZARN_SkillAudio`.
class ZARN_VfxSound {
public:
    static void Play(const std::string& id) {
        if (!id.empty()) {
            ++calls;
            ++byId[id];
        }
    }

    static inline int calls = 0;
    static inline OrderedMap<std::string, int> byId;
};

class ZARN_VfxRun;

/// One use of a skill. Either host may be missing.
struct VfxSkill {
    Handle<ZARN_VfxHost> caster{};
    Handle<ZARN_VfxHost> target{};
    Vec3 at{0};        ///< the target point, on the ground
    float flight = 0;  ///< seconds; at 0 or less it follows from the profile's speed
    /// Those who react and get the status; without, the target alone.
    std::optional<std::vector<Handle<ZARN_VfxHost>>> targets{};
    float scale = 1;
    float castTime = -1;  ///< seconds; below 0, the profile's
    bool applyStatus = true;
};

/// An unknown profile or key, a missing host and the off switches make a request do nothing.
///
///     ZARN_Vfx::PlaySkill("VFX_PALM_FIRE_01", {.caster = hero, .target = foe, .at = foe->Feet()});
class ZARN_Vfx {
public:
    /// The height of a character in world units, which effects are measured in.
    static float CharH();
    /// Skills are not drawn.
    static bool NoVfx();
    static constexpr OnWhenOne UseOld{"-zarnvfxold"};
    /// The id of the profile's "_OLD" form, if those are asked for and it has one.
    static std::string OldOr(std::string_view id);

    static Handle<ZARN_VfxRun> PlaySkill(std::string_view profileId, const VfxSkill& skill);
    /// A status that lasts until it is ended. `team` is the fainter form that allies wear.
    static Handle<ZARN_VfxStatus> Aura(std::string_view profileId, Handle<ZARN_VfxHost> host,
                                       bool team = false);

    /// Starts a status, or lets the one that is live last at least `duration` more. It pulses
    /// every `tick` seconds. Without a profile it is grey.
    static void Status(std::string_view moduleId, VfxProfile profile, Handle<ZARN_VfxHost> host,
                       float duration, float tick = 0);
    /// Makes it pulse now.
    static void StatusTick(std::string_view moduleId, Handle<ZARN_VfxHost> host);
    /// Fades it out.
    static void ClearStatus(std::string_view moduleId, Handle<ZARN_VfxHost> host);

    static void Reflect(std::string_view profileId, Handle<ZARN_VfxHost> defender,
                        Handle<ZARN_VfxHost> attacker, float scale = 1);

    /// Makes now what would be made on first use, and gives the real seconds that took.
    static float Prewarm();

    static inline int active = 0;  ///< modules alive now
    static inline int skillsPlayed = 0;
    static inline int reflects = 0;
    static inline int statusesApplied = 0;  ///< refreshes apart
};

}  // namespace Orvessa::Keepwright
