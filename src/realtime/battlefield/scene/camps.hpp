// The camp of each side of a battlefield: its store, its depot, and the rings on the ground.
#pragma once

#include "net/wire/battlefield/map.hpp"
#include "realtime/scene/scene.hpp"

namespace Orvessa::Keepwright {

void BfCampProps(const MpScene& scene, const BfCamp& camp, int team, bool isOwn);

}  // namespace Orvessa::Keepwright
