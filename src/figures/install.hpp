#pragma once

namespace Orvessa::Keepwright {

/// Tells the interface which troops have a 3D figure.
void InstallFigures();

}  // namespace Orvessa::Keepwright
