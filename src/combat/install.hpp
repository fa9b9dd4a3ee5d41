// Connects the combat HUD to the raids and the town's camera.
#pragma once

namespace Orvessa::Keepwright {

void InstallCombat();

}  // namespace Orvessa::Keepwright
