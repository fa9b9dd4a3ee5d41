// What flies off buildings and trees.
#pragma once

#include "skills/scenery/wr_obj.hpp"

namespace Orvessa::Keepwright::Skills {

/// Chips, dust and the blow's element, where a building is hit.
void WrMaterialBurst(const WrObj& object, const WorldImpact& impact, float weight, Vec3 at);
/// Leaves, or embers for fire. `outward` is the way in which the tree is pushed.
void ShedLeaves(WorldImpact::El element, Vec3 crown, Vec3 outward, float weight);
/// Fire has met ice or water.
void WrSteam(const WrObj& object);
/// A drop falls from melting frost.
void WrDrip(const WrObj& object);
/// A piece falls off a ruinous building.
void WrDebrisFall(const WrObj& object);

}  // namespace Orvessa::Keepwright::Skills
