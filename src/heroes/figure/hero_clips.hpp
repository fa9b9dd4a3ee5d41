// A hero's clips, sorted by their names, and the ground that its walk and run cover.
#pragma once

#include <array>
#include <map>
#include <span>

#include "engine/animation/animation_clip.hpp"

namespace Orvessa::Keepwright {

using Clip = Ref<AnimationClip>;

/// The inputs of a hero's base mixer. Those from `CORE_A` on exist only with a core sequence.
namespace HeroSlot {
enum : int { IDLE, WALK, RUN, ATTACK, SK_A, SK_B, SK_C, CORE_A, CORE_B, CORE_C, GUARD, SK24 };
inline constexpr int NCLIP = SK_C + 1;
}  // namespace HeroSlot

/// Any clip may be missing.
struct HeroClips {
    /// Those of the code's model, and the shared ones that stand in for what it lacks.
    static HeroClips Load(const std::string& code);
    /// Only the model's own, by the rules for their names.
    static HeroClips Sort(std::span<const Clip> all, const std::string& code);

    /// What follows the last "|": a name may begin with that of its model.
    static std::string_view ShortName(const Clip& clip);
    /// Its name contains "SK_". False without a clip.
    static bool IsSkill(const Clip& clip);
    /// The first clip of a file whose name ends so, in any case.
    static Clip FirstEnding(std::string_view path, std::string_view suffix);

    /// The sect runs with both hands on its weapon.
    static bool Run2HSect(std::string_view code);
    /// The sect aims its weapon on the run, however short that is.
    static bool RevSect(std::string_view code);
    /// The sect walks with the shared walk of the men.
    static bool MaleWalkSect(std::string_view code);
    /// The shared idle that some sects take in the real-time rooms.
    static Clip MpIdleOverride(std::string_view code);
    /// Metres for one cycle of a model's own walk, and of its own run.
    static float WALK_STRIDE_M(std::string_view code);
    static float RUN_STRIDE_M();
    /// Model units, from a text such as "stride=1.3", whatever it calls them; 0 for any other.
    static float RunStrideOf(std::string_view path);

    /// Seconds, at least 0.001; 1 for an empty slot.
    float Len(int slot) const;

    /// `ATTACK` is changed through `HeroGraph::SetAttackClip`.
    std::array<Clip, HeroSlot::NCLIP> slots;
    std::array<Clip, 3> coreClips;
    /// By what follows "SK_": "TV_41".
    std::map<std::string, Clip, std::less<>> sectSkillClips;
    Clip tvThrustClip;  ///< set here only by the advanced motion set
    Clip tvSweepClip;
    Clip tvThirdClip;
    Clip sk24Clip;
    Clip sk26Base;
    Clip sk26Seal;

    // The advanced motion set
    Clip advClip;
    Clip advBaseAtk;
    std::vector<Clip> advAtk;
    std::vector<Clip> advSk;

    Clip sectWalk;               ///< the sect's own, when the shared walk has taken its slot
    bool sharedRunClip = false;  ///< the run is a shared one,
    bool run2h = false;          ///< and that for two hands
    float WalkStride = 1;        ///< metres for one cycle of the clips in the slots
    float RunStride = 1;
};

inline std::string_view ShortName(const Clip& clip, std::string_view fallback = "-") {
    return clip ? HeroClips::ShortName(clip) : fallback;
}

inline std::string_view FullName(const Clip& clip, std::string_view fallback = "-") {
    return clip ? std::string_view(clip->Name()) : fallback;
}

}  // namespace Orvessa::Keepwright
