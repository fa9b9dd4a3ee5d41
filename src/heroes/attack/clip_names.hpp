// The names of a hero's clips, as the logs of its attacks print them.
#pragma once

#include "heroes/figure/hero_clips.hpp"

namespace Orvessa::Keepwright {

inline std::string_view ShortName(const Clip& clip, std::string_view fallback = "-") {
    return clip ? HeroClips::ShortName(clip) : fallback;
}

inline std::string_view FullName(const Clip& clip, std::string_view fallback = "-") {
    return clip ? std::string_view(clip->Name()) : fallback;
}

}  // namespace Orvessa::Keepwright
