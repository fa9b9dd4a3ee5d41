// The per-level tables and research that arrive at sign-in.
#pragma once

#include "core/date_time.hpp"
#include "data/army.hpp"
#include "data/kinds.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

/// One level of a building kind. Times are in seconds.
struct ServerBuilding {
    std::string id;  ///< a `BuildingID` name
    int level = 0;
    std::int64_t databaseID = 0;
    int requiredGold = 0;
    int requiredElixir = 0;
    int requiredGems = 0;
    int requiredDarkElixir = 0;
    int columns = 0;
    int rows = 0;
    int buildTime = 0;
    int gainedXp = 0;
    int health = 0;
    float damage = 0.0f;
    float speed = 0.0f;  ///< seconds between attacks
    int capacity = 0;
};
RECORD(ServerBuilding, id, level, databaseID, requiredGold, requiredElixir, requiredGems,
       requiredDarkElixir, columns, rows, buildTime, gainedXp, health, damage, speed, capacity);

/// One level of a unit kind. Times are in seconds.
struct ServerUnit {
    UnitID id = UnitID::barbarian;
    int level = 0;
    int requiredGold = 0;  ///< cost of training one unit
    int requiredElixir = 0;
    int requiredGems = 0;
    int requiredDarkElixir = 0;
    int trainTime = 0;
    int health = 0;
    int housing = 0;
    int researchTime = 0;  ///< to reach this level
    int researchGold = 0;
    int researchElixir = 0;
    int researchDarkElixir = 0;
    int researchGems = 0;
    int researchXp = 0;
};
RECORD(ServerUnit, id, level, requiredGold, requiredElixir, requiredGems, requiredDarkElixir,
       trainTime, health, housing, researchTime, researchGold, researchElixir, researchDarkElixir,
       researchGems, researchXp);

/// One research of the player.
struct Research {
    std::int64_t id = 0;
    ResearchType type{};                  ///< has no name until set, and cannot be written so
    std::optional<std::string> globalID;  ///< a `UnitID` or `SpellID` name
    int level = 0;
    bool researching = false;
    DateTime end;  ///< done once this is at or before `Player::nowTime`
};
RECORD(Research, id, type, globalID, level, researching, end);

/// What the server hands out at sign-in.
struct InitializationData {
    std::int64_t accountID = 0;
    std::string password;                              ///< the sign-in token
    std::optional<std::vector<std::string>> versions;  ///< client versions that the server accepts
    std::vector<ServerBuilding> serverBuildings;
    std::vector<ServerUnit> serverUnits;
    std::vector<ServerSpell> serverSpells;
    std::vector<Research> research;
    bool zarnSnow = false;  ///< the snow season is on
};
RECORD(InitializationData, accountID, password, versions, serverBuildings, serverUnits,
       serverSpells, research, zarnSnow);

}  // namespace Orvessa::Keepwright::Data
