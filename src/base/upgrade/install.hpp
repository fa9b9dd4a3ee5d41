#pragma once

namespace Orvessa::Keepwright {

/// The upgrade panel, the footprint preview and the added kinds of building.
void InstallUpgrade();

}  // namespace Orvessa::Keepwright
