#pragma once

namespace Orvessa::Keepwright {

/// Tells the interface which troops have a 3D figure.
void InstallTroopFigures();

}  // namespace Orvessa::Keepwright
