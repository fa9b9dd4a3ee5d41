/*
 * Makes small records with round numbers for tests of the battle. The other buildings start from
 * `House` and the units from `Troop`, and each changes only what sets it apart. Ids and shares of
 * the destruction are left out there, because `Town` fills them in for the whole list.
 * `StartBattle` does this itself and returns a battle that is ready for `RunFrames`.
 */
#include "tests/support/sim/builders.hpp"

#include <algorithm>

#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Samples {

// The size serves for both sides of a square. Fields not named here keep their defaults.
Data::Building House(Data::BuildingID kind, int x, int y, int size, int health) {
    return {
        .id = kind, .level = 1, .x = x, .y = y, .columns = size, .rows = size, .health = health};
}

Data::Building Wall(int x, int y, int health) {
    return House(Data::BuildingID::wall, x, y, 1, health);
}

// Both bounds belong to the ring: from 3 to 6 it has 12 walls around a free square of 2 by 2.
// Equal bounds give one wall, and a low above the high gives none.
std::vector<Data::Building> WallRing(int low, int high, int health) {
    std::vector<Data::Building> walls;
    for (int x = low; x <= high; ++x) {
        for (int y = low; y <= high; ++y) {
            if (x == low || x == high || y == low || y == high) {
                walls.push_back(Wall(x, y, health));
            }
        }
    }
    return walls;
}

Data::Building Defence(Data::BuildingID kind, int x, int y) {
    Data::Building defence = House(kind, x, y, 3, 1000);
    defence.damage = 10.0f;
    defence.speed = 1.0f;
    defence.radius = 6.0f;
    defence.rangedSpeed = 0.0f;
    defence.targetType = Data::BuildingTargetType::all;
    return defence;
}

Data::Building Master(int x, int y) {
    Data::Building master = House(Data::BuildingID::kingaltar, x, y, 1, 1000);
    // Without the tag this would be a plain altar of one tile.
    master.zarnTag = Data::BuildingTag::kDefendingMaster;
    master.damage = 10.0f;
    master.speed = 1.0f;
    master.radius = 5.0f;
    master.zarnMoveSpeed = 2.0f;
    master.zarnAttackRange = 1.0f;
    master.zarnLeash = 3.0f;
    return master;
}

Data::Unit Troop(Data::UnitID kind) {
    return {.id = kind,
            .level = 1,
            .health = 100,
            .attackRange = 0.0f,
            .damage = 10.0f,
            .rangedSpeed = 0.0f,
            .priority = Data::TargetPriority::all};
}

// Differs from `Troop` in its priority alone, and keeps the damage of 10.
Data::Unit Bystander(Data::UnitID kind) {
    Data::Unit unit = Troop(kind);
    unit.priority = Data::TargetPriority::none;
    return unit;
}

Data::Unit Hero(std::vector<Data::ZarnHeroSlot> skills) {
    Data::Unit hero = Troop(Data::UnitID::chuongmon);
    // `Town` numbers buildings only, so a unit gets its id here or from the test.
    hero.databaseID = Data::zarnHeroDatabaseID;
    hero.health = 1000;
    hero.damage = 30.0f;
    hero.zarnResourceMax = 100.0f;
    hero.zarnSlots = std::move(skills);
    return hero;
}

Data::ZarnHeroSlot Skill(int targetMode) {
    return {.skillId = "SKILL_SAMPLE", .targetMode = targetMode, .autoCast = false};
}

// The effect is described by the `server` row rather than by the spell itself. Radius and time
// between pulses are fixed; tests choose the number of pulses and the two values.
Data::Spell Spell(Data::SpellID kind, int pulses, float value, float value2) {
    const Data::ServerSpell row{.id = kind,
                                .radius = 3.0f,
                                .pulsesCount = pulses,
                                .pulsesDuration = 1.0f,
                                .pulsesValue = value,
                                .pulsesValue2 = value2};
    return {.id = kind, .level = 1, .server = row};
}

// Overwrites ids and percentages that were set before. Ids count from 1 in the order of the list,
// walls included. Two houses and four walls give each house 0.5 and each wall 0, so the shares add
// up to 1.
std::vector<Data::Building> Town(std::vector<Data::Building> buildings) {
    const auto counts = [](const Data::Building& building) {
        return building.id != Data::BuildingID::wall;
    };
    // A double, as whole numbers would divide 1 by 2 to 0. With walls alone it is 0, but then
    // nothing is divided by it.
    const auto shares = static_cast<double>(std::ranges::count_if(buildings, counts));
    std::int64_t id = 0;
    for (Data::Building& building : buildings) {
        building.databaseID = ++id;
        building.percentage = counts(building) ? 1.0 / shares : 0.0;
    }
    return buildings;
}

// The buildings pass through `Town` here, so a test can foretell their ids: the first one listed
// is 1.
std::unique_ptr<Battle> StartBattle(std::vector<Data::Building> buildings, Sim::Switches switches,
                                    const Sim::BuildingCallbacks& callbacks) {
    auto battle = std::make_unique<Battle>(std::move(switches));
    battle->Initialize(
        Data::BuildingsToBattleBuildings(Town(std::move(buildings)), Data::BattleType::normal), {},
        callbacks);
    return battle;
}

void RunFrames(Battle& battle, int frames) {
    // The battle moves only by these calls, so a test decides exactly how many frames have passed.
    for (int frame = 0; frame < frames; ++frame) {
        battle.ExecuteFrame();
    }
}

}  // namespace Orvessa::Keepwright::Samples
