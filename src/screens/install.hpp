// The start of the screens of this module: training, the clan, the hero, the settings and the
// tower.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Attaches the screens to the town, to battles and to the session.
void InstallScreens();

// For the game scene.

/// Training, brewing and research, with the information panel that their cards open.
void BuildArmyScreens(Handle<Node> canvas);
/// The clan screen and what goes with it: the war-layout editor, the chat and the ranking.
void BuildClanScreens(Handle<Node> canvas);

}  // namespace Orvessa::Keepwright
