#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Attaches the search, the battle screen and the reports to the town and to the session.
void InstallBattle();

/// Builds the battle's screens into the game scene. The town must have been built.
void BuildBattleScreens(Handle<Node> canvas);

}  // namespace Orvessa::Keepwright
