// When a skill clip lets its technique go: by tables, or measured in its motion.
#pragma once

#include <map>
#include <span>
#include <string>
#include <string_view>

#include "engine/animation/animation_clip.hpp"
#include "heroes/figure/hero_clips.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// The release by the tables.
namespace ReleaseTimes {

/// Seconds by model code + "|" + clip name.
using Markers = std::map<std::string, float>;

/// Lines of key, an unused field and seconds, between tabs. "#" starts a comment line.
Markers ParseMarkers(std::string_view text);

/// The clip's line of "ZARN_RELEASE_MARKERS", held to its length; -1 when it has none.
float MarkerOf(std::string_view code, const Ref<AnimationClip>& clip);

/// The time of the few clips that are known by name, else a share of the clip's length.
float ReleaseOf(const Ref<AnimationClip>& clip);

inline int RelMarkerHits = 0;
inline int RelMarkerMiss = 0;

}  // namespace ReleaseTimes

/// Finds the release of a clip in its motion: it is where the weapon, or a hand, moves fastest.
namespace KinematicRelease {

/// The striking point at one of evenly spaced times, from the start of a clip to its end.
struct Sample {
    float speed = 0;  ///< since the sample before
    float height = 1;
};

/// Times are seconds of the clip.
struct KinEv {
    float len = 0;
    float release = 0;
    float ground = 0;       ///< the lowest point after the peak
    float peak = -1;        ///< metres a second
    float fracRelease = 0;  ///< by the tables
    float rawRelease = 0;   ///< at the peak
    bool blade = false;     ///< measured on the weapon, not on the hands
    bool reliable = false;  ///< the peak is fast enough to be a blow
    int samples = 0;
    float ms = 0;  ///< what it cost
};

KinEv Derive(std::span<const Sample> samples, float length, float fracRelease);

/// Measures the attack or skill in the `ATTACK` slot, once for each model code.
void RndKin(HeroRig& rig);
/// -1 until it has been measured.
float RndKinRelease(std::string_view code, const Clip& clip);

}  // namespace KinematicRelease

// ---- From the id of a skill to the clip that shows it

/// The id without its "SKILL_".
std::string_view SkillKeyOf(std::string_view skillId);

/// The key whose clip stands in for a skill that has none of its own; empty when there is none.
std::string_view SkillClipAlias(std::string_view key);

/// Which of the fixed inputs SK_A, SK_B and SK_C shows the skill; -1 for none.
int SkillIndexOf(std::string_view skillId);

}  // namespace Orvessa::Keepwright
