// The land of the war, as the rooms and the simulation need it.
#pragma once

#include <memory>

#include "server/frame/realm.hpp"
#include "sim/rooms/mp_grid.hpp"
#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright::Server {

/// The land that all wars of a server share.
struct WarLand {
    WarMap map;
    /// Where generals can walk. It knows only the land: a client cannot open a cell when a wall
    /// falls.
    ZarnMpGrid grid;
};

/// Loads the file on first use. Throws when it is missing or damaged.
std::shared_ptr<const WarLand> WarLandOf(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
