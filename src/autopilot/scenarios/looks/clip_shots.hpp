// Steps for the 3D hero's pictures: a still at a moment of its clip, a target for its skill, and
// what it costs to draw.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {

/// Saves the still when the figure's attack or skill is `t` seconds old, or when that has ended
/// before. A script can take several of one clip, since it goes on at once.
Steps ShotAtT(Autopilot& run, Handle<ZARN_Char3D> figure, float t, std::string name);

/// Walks the hero, who is under manual control, until the slot's skill has a target, but no longer
/// than that many game seconds.
Steps Approach(Autopilot& run, int slot, float maxSeconds);

/// Logs the frame rate of so many seconds, and their longest frame.
Steps FpsWindow(Autopilot& run, std::string name, float seconds);

/// Twice so many bursts of a skill's contact, all around the figure.
Steps StressFx(Handle<ZARN_Char3D> figure, int count);

}  // namespace Orvessa::Keepwright
