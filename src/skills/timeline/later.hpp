// Lets the effects of a move follow it.
#pragma once

#include <functional>

namespace Orvessa::Keepwright {

class HeroRig;

namespace ZARN_TLSkillFx {

class Pieces;

/// Skipped when the hero has gone by then, or the battle has closed. At once for no delay.
void Later(const HeroRig& rig, float seconds, std::function<void(const Pieces&)> show);

}  // namespace ZARN_TLSkillFx
}  // namespace Orvessa::Keepwright
