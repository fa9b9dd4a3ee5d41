// What the recordings of a fight wait for, and what they write down about it.
#pragma once

#include "autopilot/steps/hud.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {

/// Waits until the hero has struck so many blows, but no longer than that many game seconds.
Wait UntilHeroHits(int hits, float seconds);
/// The hits of all its skills; -1 without a battle.
int CastHits();
/// Of the simulation; -1 without one.
int SimFrame();

/// The hero's 3D figure. Without one the run has failed, and `name` says whose.
Handle<ZARN_Char3D> NeedFigure(Autopilot& run, std::string_view name);

/// "0.000", as the tables have seconds.
std::string Precise(float seconds);

}  // namespace Orvessa::Keepwright
