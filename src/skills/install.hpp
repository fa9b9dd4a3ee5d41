#pragma once

namespace Orvessa::Keepwright {

/// Connects the 3D skills of the player's hero.
void InstallSkills();

}  // namespace Orvessa::Keepwright
