// The builders' work: new buildings, upgrades, and ending either early.
#pragma once

#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

enum class BuildStatus {
    Unknown = 0,
    Started = 1,
    NoResources = 2,
    NoLevelAllowed = 3,  ///< this town hall does not offer the kind
    PlaceTaken = 4,
    NoBuilder = 5,
    LimitReached = 6,
};

/// The building stands at level 0 until its time is up.
BuildStatus Build(Town& town, Data::BuildingID kind, Cell cell);

enum class UpgradeStatus {
    Unknown = 0,
    Started = 1,
    NoResources = 2,
    TopLevel = 3,
    Busy = 4,
    NoBuilder = 5,
    HallTooLow = 6,
    RequirementsUnmet = 7,
    StorageTooSmall = 8,
    NoRoomToGrow = 9,
};

/// On an obstacle, this starts to clear it.
UpgradeStatus Upgrade(Town& town, std::int64_t id);

enum class FinishStatus { NothingToFinish = 0, Finished = 1, NoGems = 2 };

/// For the gems that the options bar shows.
FinishStatus FinishNow(Town& town, std::int64_t id);

/// Hands back what was paid, as far as it finds room, and takes a new building away. Gives the
/// words for the player.
std::string CancelWork(Town& town, std::int64_t id, bool confirmed);

}  // namespace Orvessa::Keepwright::Server
