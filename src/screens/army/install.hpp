#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Puts training, brewing and research behind the buttons of their buildings.
void InstallArmyScreens();

/// Adds the three screens to the game scene, with the information panel that their cards open.
void BuildArmyScreens(Handle<Node> canvas);

}  // namespace Orvessa::Keepwright
