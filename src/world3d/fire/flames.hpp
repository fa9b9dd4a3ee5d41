// The flames and smoke that show how far a building's fire has come.
#pragma once

#include "world3d/fire/building_burn.hpp"

namespace Orvessa::Keepwright {

/// The flames stop, and are destroyed that much later.
void LetFlamesDie(BurnState& state, float seconds);
/// Those of the state's stage, or the embers of its ash.
void ShowStage(BurnState& state, const BurningBuilding& building);

}  // namespace Orvessa::Keepwright
