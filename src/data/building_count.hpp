// The rows of the town-hall limit table.
#pragma once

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

}  // namespace Orvessa::Keepwright::Data
