// In the rooms, the sect's great skill falls on many at once.
#pragma once

#include <span>

#include "skills/voz_eved/dragons.hpp"

namespace Orvessa::Keepwright::Skills {

/// Swords gather over the hero and fall in three waves: one on each target, the others within
/// `radiusM` metres. False when nothing is drawn.
bool VdVanKiemRain(Handle<ZARN_Char3D> hero, std::span<const FanTarget> targets, float radiusM);

}  // namespace Orvessa::Keepwright::Skills
