// Series of screenshots around the effects that play, to judge their art by. Off, unless the option
// "-zarnefkncshot" names a folder.
#pragma once

#include "effects/hooks.hpp"

namespace Orvessa::Keepwright::EffectShots {

void ShotSeq(const EffectHooks::ShotSeq& series);
/// Four moments of a particle effect that has just started at a point of the screen.
void ShotAfter(const std::string& name, Vec2 screen);

}  // namespace Orvessa::Keepwright::EffectShots
