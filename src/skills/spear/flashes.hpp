// Warms the striker and the struck for a moment.
#pragma once

#include "heroes/figure/char_3d.hpp"
#include "skills/spear/target.hpp"

namespace Orvessa::Keepwright::SpearSect {

/// Both may be missing. A building that still flashes does not start anew.
void GlowAt(Handle<ZARN_Char3D> hero, const Tgt& target, float strength);
void TickFlashes(float seconds);

/// A normal attack of the player's spearman lands at that point of the 2D view.
void NormalReact(Handle<ZARN_Char3D> hero, Vec3 point);

}  // namespace Orvessa::Keepwright::SpearSect
