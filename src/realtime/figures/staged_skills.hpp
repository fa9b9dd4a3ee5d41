// Two skills that go for many foes at once when they are cast in a room.
#pragma once

#include "realtime/layer.hpp"

/// False when the skill is to be shown in its ordinary way.
namespace Orvessa::Keepwright::MpStaged {

/// Swords rain on everybody round the caster.
bool VkRain(ZARN_MpLab& lab, const Ent& caster);
/// Dragons fly out like a fan, and go for those ahead.
bool CbDragonFan(ZARN_MpLab& lab, const Ent& caster);

}  // namespace Orvessa::Keepwright::MpStaged
