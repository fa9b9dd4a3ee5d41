// Everything that the generals' panel tells of one general.
#pragma once

#include "screens/hero/generals/generals.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Fills an empty stage of the reference size. `choose` makes the general the army's commander.
void FillGeneralStage(Handle<Node> stage, const ZARN_GeneralDef& general, const Action& choose);

/// Rows of figures from (1100, 424) down: those of the player's own unit of the kind, or else what
/// the server says of the kind.
void AddGeneralStats(Handle<Node> stage, const ZARN_GeneralDef& general);

}  // namespace Orvessa::Keepwright
