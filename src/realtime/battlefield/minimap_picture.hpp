// The ground of a battlefield from above, for its minimap.
#pragma once

#include "engine/render/assets/bitmap.hpp"
#include "net/wire/battlefield/map.hpp"

namespace Orvessa::Keepwright {

/// The grid may be null. Fortresses have the colours of friend and foe.
Bitmap BfMiniTexture(const BfMap& map, const ZarnMpGrid* grid, int ownTeam);

/// The place on a lane that is nearest to an x. The lane must not be empty.
MpPoint BfLaneAtX(const BfRoute& lane, float x);

}  // namespace Orvessa::Keepwright
