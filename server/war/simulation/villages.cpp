/*
 * Turns the layout of a town into houses in metres on the map, enters them on the ground as
 * barriers, and adds up their health. Settle makes each house through HouseOf and BarrierOf and
 * appends it to the list that all villages share. Its index there is its name everywhere: on the
 * ground and in the village's lists. So houses of an earlier town are left in the list, dead, and
 * not erased.
 */
#include "server/war/simulation/villages.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

// Two opposite corners are placed on the map and then sorted on each axis, since either may come
// out as the lower one. A building at x = 3 with 2 columns spans 3 to 5 on the plot; a size of 0
// counts as one cell.
Footprint FootprintOf(const WarPlot& plot, const Data::Building& building) {
    const auto corner = [&](int columns, int rows) {
        return plot.Place(static_cast<float>(building.x + columns),
                          static_cast<float>(building.y + rows));
    };
    const MpPoint a = corner(0, 0);
    const MpPoint b = corner(std::max(building.columns, 1), std::max(building.rows, 1));
    return {.low = {std::min(a.x, b.x), std::min(a.z, b.z)},
            .high = {std::max(a.x, b.x), std::max(a.z, b.z)}};
}

bool HitsTheGround(const Data::Building& building) {
    return building.targetType == Data::BuildingTargetType::ground ||
           building.targetType == Data::BuildingTargetType::all;
}

// Health is at least 1, so that a new house stands even if its data give none.
House HouseOf(int village, int team, const WarPlot& plot, const Data::Building& building) {
    House house{.village = village,
                .team = team,
                .kind = building.id,
                .footprint = FootprintOf(plot, building),
                .health = static_cast<float>(std::max(building.health, 1))};
    house.maxHealth = house.health;
    // For other buildings damage stays 0, so Shoots() is false and Settle keeps them out of
    // `towers`.
    if (building.damage > 0 && HitsTheGround(building)) {
        house.damage = building.damage;
        house.reload = building.speed;
        house.range = building.radius * WarPlot::kCellOnTheMap;
        house.blindRange = building.blindRange * WarPlot::kCellOnTheMap;
        house.splash = building.splashRange * WarPlot::kCellOnTheMap;
    }
    return house;
}

// A gate is a wall with a tag, so Settle lists it among the walls too; only the ground tells them
// apart.
Ground::Barrier BarrierOf(const Data::Building& building) {
    if (building.id != Data::BuildingID::wall) {
        return Ground::Barrier::House;
    }
    return building.zarnTag == Data::BuildingTag::kGate ? Ground::Barrier::Gate
                                                        : Ground::Barrier::Wall;
}

template <class Amount>
int Sum(const Villages& villages, const Village& village, Amount amount) {
    float sum = 0.0f;
    for (const int house : village.buildings) {
        // A house struck below 0 must not eat into the others: 120 and -30 give 120, not 90.
        sum += std::max(villages.houses[house].*amount, 0.0f);
    }
    // Rounded up, so that a last scrap of health still shows as 1 and not as 0.
    return CeilToInt(sum);
}

}  // namespace

int Villages::HealthOf(const Village& village) const {
    return Sum(*this, village, &House::health);
}

int Villages::MaxHealthOf(const Village& village) const {
    return Sum(*this, village, &House::maxHealth);
}

void Settle(Villages& villages, Ground& ground, int number, const WarPlot& plot,
            const std::vector<Data::Building>& layout) {
    Village& village = villages.all[number];
    // The old town goes first, while its lists still tell which houses to clear from the ground.
    // On the first call the lists are empty and nothing happens.
    for (const auto* old : {&village.buildings, &village.walls}) {
        for (const int house : *old) {
            ground.Clear(house, villages.houses[house].footprint);
            villages.houses[house].health = 0;
        }
    }
    village.buildings.clear();
    village.walls.clear();
    village.towers.clear();
    village.fallenWalls.clear();
    village.layout = layout;
    village.centre = plot.centre;

    for (const Data::Building& building : layout) {
        if (building.id == Data::BuildingID::obstacle) {
            continue;
        }
        // Taken before the push, the count is the index that the new house gets. Obstacles are
        // skipped, so it does not follow the place in the layout.
        const int house = Count(villages.houses);
        villages.houses.push_back(HouseOf(number, village.team, plot, building));
        ground.Build(house, villages.houses.back().footprint, BarrierOf(building), village.team);
        const bool isWall = building.id == Data::BuildingID::wall;
        (isWall ? village.walls : village.buildings).push_back(house);
        if (villages.houses[house].Shoots()) {
            village.towers.push_back(house);
        }
        if (building.id == Data::BuildingID::townhall) {
            village.hall = house;
        }
    }
    constexpr float kBeforeTheVillage = 2.0f;
    constexpr float kMiddle = WarPlot::kSide / 2.0f;
    // Halfway along the plot's side and 2 cells beyond its edge. The search for open ground comes
    // after the building, so that it takes the new walls into account.
    const MpPoint before = plot.Place(kMiddle, WarPlot::kSide + kBeforeTheVillage);
    village.gate = ground.CentreOf(ground.NearestOpen(before, village.team));
}

}  // namespace Orvessa::Keepwright::Server::Kharu
