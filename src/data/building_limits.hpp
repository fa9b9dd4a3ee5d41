// How many buildings of each kind a town may hold at each town-hall level, and up to which level.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "data/kinds.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

/// How many buildings of a kind a town-hall level allows, and up to which level.
struct BuildingCount {
    std::string id = "global_id";  ///< a `BuildingID` name
    int count = 0;
    int maxLevel = 1;
    int have = 0;  ///< filled in by the screens that show the limits
};
RECORD(BuildingCount, id, count, maxLevel, have);

/// The limits of one town-hall level.
struct BuildingAvailability {
    int level = 1;
    std::optional<std::vector<BuildingCount>> buildings;
};
RECORD(BuildingAvailability, level, buildings);

/// The wall cap of the player's town once the server has sent one, else 0. Main thread only.
inline int zarnWallCapFromServer = 0;
/// The environment variable ZARN_WALLCAP_CANDIDATE was "1" at start: try the tighter wall caps.
extern const bool ZarnWallCapCandidate;

/// One row for each town-hall level from 0 to 15; row 0 has no list.
const std::vector<BuildingAvailability>& buildingAvailability();

/// For the server, and for halls that the player has yet to build. Empty outside levels 1 to 15,
/// and for a kind that the level does not list.
std::optional<BuildingCount> LimitsByTable(int townHallLevel, std::string_view globalID);
std::optional<BuildingCount> LimitsByTable(int townHallLevel, BuildingID kind);
/// The same for the player's town, where the server's wall cap counts.
std::optional<BuildingCount> GetBuildingLimits(int townHallLevel, std::string_view globalID);
std::optional<BuildingCount> GetBuildingLimits(int townHallLevel, BuildingID kind);

/// The table's own row: the server's wall cap is not applied.
std::optional<BuildingAvailability> GetTownHallLimits(int targetTownHallLevel);

/// How many walls the player's town may hold.
int ZarnWallCap(int townHallLevel, bool triesCandidate = ZarnWallCapCandidate);

/// The name, alike in every language, of the laboratory and of the kinds that the hero's game adds
/// to the town; empty for the others.
std::string_view ZarnBuildingName(BuildingID kind);

}  // namespace Orvessa::Keepwright::Data
