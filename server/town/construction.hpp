// The builders' work: new buildings, upgrades, and ending either early.
#pragma once

#include "net/wire/town.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// The building stands at level 0 until its time is up.
BuildStatus Build(Town& town, Data::BuildingID kind, Cell cell);

/// On an obstacle, this starts to clear it.
UpgradeStatus Upgrade(Town& town, std::int64_t id);

/// For the gems that the options bar shows.
FinishStatus FinishNow(Town& town, std::int64_t id);

/// Hands back what was paid, as far as it finds room, and takes a new building away. Gives the
/// words for the player.
std::string CancelWork(Town& town, std::int64_t id, bool confirmed);

}  // namespace Orvessa::Keepwright::Server
