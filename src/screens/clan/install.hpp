// The clan screen and what goes with it: the war-layout editor, the chat and the ranking.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Puts them behind the town's buttons.
void InstallClanScreens();
void BuildClanScreens(Handle<Node> canvas);

}  // namespace Orvessa::Keepwright
