// The trees and shrubs round the lanes of a battlefield.
#pragma once

#include "net/wire/battlefield/map.hpp"
#include "realtime/scene/scene_kit.hpp"

namespace Orvessa::Keepwright {

/// They stand where nobody can walk: shrubs along the edge of the field, then low trees, and tall
/// ones behind those. The same map gives the same forest.
std::vector<MpKit::Plant> PlanBfForest(const BfMap& map, const ZarnMpGrid& grid, int most);

}  // namespace Orvessa::Keepwright
