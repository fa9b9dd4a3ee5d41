// The walls and gates of a town on the war map.
#pragma once

#include "realtime/war/village/kv_village.hpp"

namespace Orvessa::Keepwright {

/// `map`, if there is one, learns which wall of the layout holds up which piece.
ZARN_KvVillage::WallCount BuildVillageWalls(Handle<Node> parent,
                                            std::span<const Data::Building> layout,
                                            ZARN_KvVillage::WallMap* map);

}  // namespace Orvessa::Keepwright
