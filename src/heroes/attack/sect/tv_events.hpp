// The named moments of the spear sect's clips, which its effects are timed by.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animation_clip.hpp"

namespace Orvessa::Keepwright {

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

}  // namespace Orvessa::Keepwright
