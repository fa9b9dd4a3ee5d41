// Particles at the moments of a 3D hero's blows: each only with its part of "-zarnefknc".
#pragma once

namespace Orvessa::Keepwright {

/// Has them follow the heroes' signals.
void InstallBlowEffects();

}  // namespace Orvessa::Keepwright
