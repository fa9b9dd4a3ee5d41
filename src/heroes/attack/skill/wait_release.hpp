// Lets the sequence of a skill's effect wait for the hero's clip.
#pragma once

#include "engine/scene/steps.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {

/// Ends `lead` seconds before the release of the skill's clip, or when that clip is cut or its
/// figure is gone. If the clip never plays, the release is `fallback` seconds from now.
Steps WaitRelease(Handle<ZARN_Char3D> figure, std::string skillId, float fallback, float lead);

// How the waits ended.
inline int SkWaitEvent = 0;
inline int SkWaitCut = 0;
inline int SkWaitTimer = 0;

}  // namespace Orvessa::Keepwright
