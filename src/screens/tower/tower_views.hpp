// What the tower's panel shows, built from the state that `ZARN_Tower` holds.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::TowerViews {

/// The background and the title bar. Gives "R", the parent of either view.
Handle<Node> BuildFrame(Handle<Node> canvas);
/// The strip of floor cards.
void BuildGrid(Handle<Node> root);
/// One floor, with what can be done there.
void BuildFloor(Handle<Node> root, int index);

}  // namespace Orvessa::Keepwright::TowerViews
