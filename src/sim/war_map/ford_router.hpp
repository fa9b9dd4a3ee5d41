// The way that a player's order takes round deep water.
#pragma once

#include <vector>

#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright {

/// Appends the points of the way: up to two fords, then the end itself, even when no ford helps.
void KvRoute(const WarMap& map, MpPoint from, MpPoint to, std::vector<MpPoint>& way);

}  // namespace Orvessa::Keepwright
