/*
 * Turns a row of the strongholds table into a town that can be attacked. OpponentOf places the
 * planned buildings, then the master, then a wall on each fenced cell, and only when the list is
 * complete numbers it and passes it to ShareDestruction. The master starts as a unit put together
 * from his route's sect, his tier and his skills, which MasterRecord turns into a building.
 */
#include "server/hero/stronghold_towns.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "data/player_text.hpp"
#include "server/hero/defenders.hpp"
#include "server/hero/rules.hpp"
#include "server/town/records.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::Building;

constexpr float kSlamSeconds = 9.0f;
constexpr float kSlamLineLength = 7.0f;
constexpr float kSlamLineWidth = 2.0f;
constexpr float kSlamRingRadius = 4.0f;
constexpr float kSlamRingInner = 1.5f;
constexpr int kRingSlam = 4;
constexpr float kArmsLength = 1.5f;

Building Placed(Realm& realm, Data::BuildingID id, int level, Cell cell) {
    Building building = BuildingRecord(realm, id, level);
    building.x = cell.x;
    building.y = cell.y;
    return building;
}

// Makes the guard one cell in size, with a radius of 1.5 and no ranged speed, in place of what
// BuildingRecord gave.
void GiveFigure(Building& guard, const std::string& figure) {
    guard.zarnVisual = figure;
    guard.columns = guard.rows = 1;
    guard.radius = kArmsLength;
    guard.rangedSpeed = 0;
}

bool IsAmong(const std::vector<Cell>& cells, Cell cell) {
    return Includes(cells, cell);
}

/// Once each, where fences meet too.
std::vector<Cell> WalledCellsOf(const Stronghold& stronghold) {
    std::vector<Cell> walled;
    for (const Fence& fence : stronghold.fences) {
        // The test reads the same list that the copy is adding to, so a cell is caught whether it
        // repeats within one fence or between two.
        std::ranges::copy_if(CellsOf(fence), std::back_inserter(walled),
                             [&](Cell cell) { return !IsAmong(walled, cell); });
    }
    return walled;
}

void AddWalls(Realm& realm, const Stronghold& stronghold, std::vector<Building>& buildings) {
    for (const Cell cell : WalledCellsOf(stronghold)) {
        Building& wall = buildings.emplace_back(
            Placed(realm, Data::BuildingID::wall, stronghold.wallLevel, cell));
        // A gate is a wall with a tag; a gate cell that lies on no fence yields nothing.
        if (IsAmong(stronghold.gates, cell)) {
            wall.zarnTag = Data::BuildingTag::kGate;
        }
    }
}

Data::Unit UnitOf(Realm& realm, const StrongholdMaster& master) {
    const Sect& sect = SectOfRoute(realm, master.route);
    Data::Unit unit{.level = master.level,
                    .health = master.health,
                    .moveSpeed = HeroRulesOf(realm).moveSpeed,
                    .attackSpeed = sect.attackSpeed,
                    .attackRange = sect.attackRange,
                    .damage = master.damage,
                    .rangedSpeed = sect.shotSpeed,
                    .zarnVisual = VisualOf(sect, TierOf(realm, master.tier).FullLook()),
                    .zarnSect = sect.id,
                    .zarnElement = sect.element};
    for (const Skill* skill : SkillsOfRoute(realm, master.route)) {
        // Casts are at level 1 whatever the master's own level, which decides only which of them
        // he has: at level 10 he gets a skill of hero level 10, but not one of 11.
        if (skill->kind == SkillKind::ACTIVE && skill->heroLevel <= master.level) {
            unit.zarnSlots.push_back(CastAt(realm, *skill, 1));
        }
    }
    return unit;
}

Building MasterOf(Realm& realm, const StrongholdMaster& planned) {
    Building master = MasterRecord(UnitOf(realm, planned), planned.route);
    master.x = planned.at.x;
    master.y = planned.at.y;
    if (planned.IsBoss()) {
        master.zarnBoss = true;
        master.zarnSlamCooldown = kSlamSeconds;
        master.zarnSlamKind = planned.slamKind;
        master.zarnSlamLen = kSlamLineLength;
        master.zarnSlamWidth = kSlamLineWidth;
    }
    // Kind 4 counts as a boss too, so it carries the line's sizes as well as the ring's.
    if (planned.slamKind == kRingSlam) {
        master.zarnSlamRadius = kSlamRingRadius;
        master.zarnSlamInner = kSlamRingInner;
    }
    return master;
}

}  // namespace

const std::vector<Stronghold>& AllStrongholds(Realm& realm) {
    return realm.tables.Get<std::vector<Stronghold>>("strongholds");
}

Data::OpponentData OpponentOf(Realm& realm, const Stronghold& stronghold) {
    std::vector<Building> buildings;
    for (const StrongholdBuildings& planned : stronghold.buildings) {
        for (const Cell cell : planned.at) {
            // The reference holds only until the next emplace_back, which may move the list, so
            // the figure is given at once.
            Building& building =
                buildings.emplace_back(Placed(realm, planned.id, planned.level, cell));
            if (!planned.figure.empty()) {
                GiveFigure(building, planned.figure);
            }
        }
    }
    buildings.push_back(MasterOf(realm, stronghold.master));
    AddWalls(realm, stronghold, buildings);
    std::int64_t lastId = 0;
    // Numbers run from 1 without gaps, over the master and the walls too.
    for (Building& building : buildings) {
        building.databaseID = ++lastId;
    }
    ShareDestruction(buildings);
    // Stronghold 3 gets the id -3 in both places.
    return {.id = -stronghold.id,
            .data = Data::Player{.id = -stronghold.id,
                                 .name = Data::EncodeString(stronghold.name),
                                 .nowTime = realm.clock.Now(),
                                 .level = stronghold.master.level},
            .buildings = std::move(buildings)};
}

}  // namespace Orvessa::Keepwright::Server
