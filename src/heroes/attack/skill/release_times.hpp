// When a skill clip lets its technique go, as far as tables can tell.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/animation/animation_clip.hpp"

namespace Orvessa::Keepwright::ReleaseTimes {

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

}  // namespace Orvessa::Keepwright::ReleaseTimes
