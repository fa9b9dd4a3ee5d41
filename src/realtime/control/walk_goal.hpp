// Where a hero goes for a click on a place that he cannot reach.
#pragma once

#include "sim/rooms/mp_grid.hpp"

namespace Orvessa::Keepwright {

/// As near to the goal as there is a way.
MpPoint NearestReachable(const ZarnMpGrid& grid, MpPoint own, MpPoint goal, int team);

}  // namespace Orvessa::Keepwright
