// What a war of this server starts from: the land, the numbers, and what players bring, which is a
// copy of their town, their trained troops and their gold.
#pragma once

#include <memory>

#include "server/frame/peers.hpp"
#include "server/frame/realm.hpp"
#include "server/war/simulation/setup.hpp"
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

const Kharu::Rules& WarRulesOf(Realm& realm);

/// The town itself loses and gains nothing by the war.
Kharu::Muster MusterOf(Realm& realm, AccountId account);

/// A war among the computer's players, about as strong as a town with that hall. Both sides have
/// the same towns; the same seed gives the same ones.
Kharu::Setup BotWar(Realm& realm, const Kharu::Rules& rules, int hallLevel, std::uint64_t seed);

}  // namespace Orvessa::Keepwright::Server
