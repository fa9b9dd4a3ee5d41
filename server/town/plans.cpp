/*
 * Fills a town from the ready-made plans in the table `town_plans`. Buildings go in first, because
 * AddWalls reads the hall level from the town itself; walls and obstacles follow. The full town is
 * a grown town with one more building. Nothing here calls Fits, so the cells of a plan must not
 * overlap.
 */
#include "server/town/plans.hpp"

#include "core/lookup.hpp"
#include "data/building_limits.hpp"
#include "server/town/layout.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;

/// Buildings of one kind. A town that may not have them all gets the first.
struct PlannedKind {
    BuildingID kind = BuildingID::townhall;
    std::vector<Cell> at;
    int doorSide = 0;  ///< as `TownBuilding::doorSide`
};
RECORD(PlannedKind, kind, at, doorSide);

struct Plan {
    std::vector<PlannedKind> buildings;
    std::vector<Fence> fences;
    std::vector<Cell> gates;
    std::vector<Cell> obstacles;
};
RECORD(Plan, buildings, fences, gates, obstacles);

/// server/tables/town_plans.json.
struct Plans {
    Plan starter;
    Plan grown;
    Cell spellFactory;
};
RECORD(Plans, starter, grown, spellFactory);

const Plans& PlansOf(Realm& realm) {
    return realm.tables.Get<Plans>("town_plans");
}

Data::BuildingCount LimitsOf(BuildingID kind, int hallLevel) {
    return Data::LimitsByTable(hallLevel, kind).value_or(Data::BuildingCount());
}

void AddWalls(Town& town, const Plan& plan) {
    const Data::BuildingCount limits = LimitsOf(BuildingID::wall, town.HallLevel());
    for (const Fence& fence : plan.fences) {
        const std::vector<Cell> cells = CellsOf(fence);
        // A fence goes up whole or not at all, and the first that passes the cap ends the walls,
        // so the order of the fences matters. With a cap of 50 and 30 walls standing, a ring of 24
        // is left out, and so are those after it.
        if (town.Count(BuildingID::wall) + std::ssize(cells) > limits.count) {
            return;
        }
        for (const Cell cell : cells) {
            town.Add(BuildingID::wall, limits.maxLevel, cell).gate = Includes(plan.gates, cell);
        }
    }
}

/// An obstacle's level is its look: they take turns.
void AddObstacles(Town& town, const Plan& plan) {
    const int looks = KindOf(town.realm, BuildingID::obstacle).levels;
    int added = 0;
    for (const Cell cell : plan.obstacles) {
        // With 3 looks the levels run 1, 2, 3, 1. `looks` must not be 0, as it divides.
        town.Add(BuildingID::obstacle, 1 + added++ % looks, cell);
    }
}

}  // namespace

void LayOutStarterTown(Town& town) {
    const Plan& plan = PlansOf(town.realm).starter;
    for (const PlannedKind& planned : plan.buildings) {
        for (const Cell cell : planned.at) {
            town.Add(planned.kind, 1, cell).doorSide = planned.doorSide;
        }
    }
    AddWalls(town, plan);
    AddObstacles(town, plan);
}

void LayOutGrownTown(Town& town, int hallLevel) {
    const Plan& plan = PlansOf(town.realm).grown;
    town.buildings.clear();
    for (const PlannedKind& planned : plan.buildings) {
        const Data::BuildingCount limits = LimitsOf(planned.kind, hallLevel);
        const int level = planned.kind == BuildingID::townhall ? hallLevel : limits.maxLevel;
        for (int index = 0; index < limits.count; ++index) {
            // The inner `at` throws if the plan has fewer cells for a kind than the limit asks
            // for; spare cells go unused.
            town.Add(planned.kind, level, planned.at.at(index));
        }
    }
    AddWalls(town, plan);
    // Comes before the obstacles, so that their cells are not copied to the war layout.
    for (TownBuilding& building : town.buildings) {
        building.war = building.home;
    }
    AddObstacles(town, plan);

    const Goods capacity = town.Capacity();
    for (const auto currency : kStoredGoods) {
        town.stock.*currency = capacity.*currency / 2;
    }
}

void LayOutFullTown(Town& town) {
    constexpr int kFullTownHall = 9;
    constexpr int kLevelOfAllSpells = 5;
    LayOutGrownTown(town, kFullTownHall);
    // Must follow LayOutGrownTown, which clears the buildings. The copy to the war layout is done
    // by then and does not cover this one.
    town.Add(BuildingID::spellfactory, kLevelOfAllSpells, PlansOf(town.realm).spellFactory);
}

}  // namespace Orvessa::Keepwright::Server
