#pragma once

namespace Orvessa::Keepwright {

/// Gives the town's screens their 3D icons, and the button that turns a building.
void InstallCity();

}  // namespace Orvessa::Keepwright
