// A player's town while a rule looks at it or changes it. `storage.hpp` loads and stores it.
#pragma once

#include <optional>
#include <vector>

#include "server/town/rules.hpp"

namespace Orvessa::Keepwright::Server {

/// The first cell of a footprint.
struct Cell {
    int x = 0;
    int y = 0;

    bool operator==(const Cell&) const = default;
};
RECORD(Cell, x, y);

/// A builder at work: toward a building's next level, or clearing an obstacle.
struct Work {
    DateTime end;
    int seconds = 0;
    Goods paid;
};
RECORD(Work, end, seconds, paid);

struct TownBuilding {
    std::int64_t id = 0;  ///< unique over all towns
    Data::BuildingID kind = Data::BuildingID::townhall;
    int level = 0;  ///< 0 until its first construction ends
    Cell home;
    std::optional<Cell> war;  ///< its place in the war layout
    std::optional<Work> work;
    double produce = 0.0;  ///< what waits in a mine
    std::optional<DateTime> boostEnd;
    bool gate = false;
    int doorSide = 0;      ///< 1 to 4; 0 leaves it to the client
    bool planted = false;  ///< a tree that the player has planted
};
RECORD(TownBuilding, id, kind, level, home, war, work, produce, boostEnd, gate, doorSide, planted);

/// What is stored of a town.
struct TownRecord {
    DateTime time;  ///< up to when its mines and builders have worked
    Goods stock;
    int level = 1;
    int xp = 0;  ///< within the level
    int trophies = 0;
    DateTime shieldEnd;
    std::vector<DateTime> shieldCooldowns;  ///< an end for each pack of the store
    std::vector<TownBuilding> buildings;
    int buildingsAdded = 0;
    int givenGems = 0;  ///< of the stock's: presents of the game, which never go to another player
};
RECORD(TownRecord, time, stock, level, xp, trophies, shieldEnd, shieldCooldowns, buildings,
       buildingsAdded, givenGems);

struct Town : TownRecord {
    Realm& realm;
    AccountId account = 0;
    /// The buildings that reached a level since the town was loaded.
    std::vector<TownBuilding> completed;

    /// Null when the town has no such building. Good until one is added or removed.
    TownBuilding* Find(std::int64_t id);
    /// How many buildings of a kind there are, with those under construction.
    int Count(Data::BuildingID kind) const;
    /// The highest of the kind; 0 without one.
    int LevelOf(Data::BuildingID kind) const;
    int HallLevel() const { return LevelOf(Data::BuildingID::townhall); }
    /// The places for troops or spells in all the buildings of a kind together.
    int Housing(Data::BuildingID kind) const;

    /// What the hall and the storages can hold. Gems need no room.
    Goods Capacity() const;
    /// Pays all of the price, or nothing. Given gems go first.
    [[nodiscard]] bool Spend(const Goods& price);
    /// What would find room of these.
    Goods Fitting(const Goods& goods) const;
    /// Gives what was taken in: whatever finds no room is lost.
    Goods Grant(const Goods& goods);
    void GrantXp(int gained);

    /// Neither its place nor the limits are checked.
    TownBuilding& Add(Data::BuildingID kind, int buildingLevel, Cell cell);
    void Remove(std::int64_t id);
};

// ---- What a town does by itself: builders finish and mines produce

/// Brings the town from its own time to `now`. One long step gives what many short ones do.
void PassTime(Town& town, DateTime now);

/// Ends the work on a building: it gains its level, or is gone if it is an obstacle.
void FinishWork(Town& town, TownBuilding& building);

}  // namespace Orvessa::Keepwright::Server
