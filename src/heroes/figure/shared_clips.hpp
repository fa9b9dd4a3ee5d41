// Clips in files of their own, which many heroes play.
#pragma once

#include <string_view>

#include "heroes/figure/hero_clips.hpp"

namespace Orvessa::Keepwright::SharedClips {

/// Whether the model of a hero's code has any of the nodes that the clip moves. A clip for another
/// skeleton counts as missing.
bool Fits(const AnimationClip& clip, std::string_view code);

/// The first clip of the file whose name ends so, in any case; null if it does not fit.
Clip Ending(std::string_view path, std::string_view suffix, std::string_view code);

}  // namespace Orvessa::Keepwright::SharedClips
