// What an upgrade needs, and what of it is missing.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/building.hpp"
#include "data/initialization_data.hpp"

namespace Orvessa::Keepwright {

/// One thing that forbids an upgrade.
struct Obstacle {
    enum class Kind { TopLevel, TownHall, Building, Storage, Goods, Room, Builders };

    Kind kind;
    std::optional<Data::BuildingID> wanted{};  ///< what has to rise first
    int level = 0;                             ///< to which it has to rise; 0 if none is enough
    int held = 0;                              ///< the town hall's present level
    bool inSummary = true;                     ///< `NeedsOf` has a line for it
};

/// What the player has to see to first comes first.
std::vector<Obstacle> ObstaclesTo(const Data::Building& building, const Data::ServerBuilding& next,
                                  int townHallLevel);

/// In a few words: "còn thiếu 700 Vàng".
std::string InWords(const Obstacle& obstacle, const Data::ServerBuilding& next);

/// What the upgrade panel says below the summary, unless that tells of the first obstacle.
std::string NoticeOf(const std::vector<Obstacle>& obstacles, const Data::ServerBuilding& next);

/// The summary's lines about what has to be there, in rich text. Some may be empty.
std::vector<std::string> NeedsOf(const Data::Building& building, const Data::ServerBuilding& next,
                                 int townHallLevel);

/// The last level that the town hall can reach, once it is there.
std::optional<int> TopReached(const Data::Building& building, int townHallLevel);

/// The lowest of the first eight town halls that allows the kind at that level; 0 when none does.
int RequiredTownHall(Data::BuildingID kind, int level);

}  // namespace Orvessa::Keepwright
