// The players' towns on their plots, and how they fall.
#pragma once

#include <optional>
#include <vector>

#include "data/building.hpp"
#include "server/war/simulation/ground.hpp"
#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// A building, a wall or a gate.
struct House {
    int village = 0;
    int team = 0;
    Data::BuildingID kind = Data::BuildingID::townhall;
    Footprint footprint;
    float health = 0.0f;
    float maxHealth = 0.0f;
    double hitAt = -1e9;  ///< seconds of the war

    // How it shoots. Distances are in metres.
    float damage = 0.0f;
    float reload = 0.0f;
    float range = 0.0f;
    float blindRange = 0.0f;
    float splash = 0.0f;
    float reloadIn = 0.0f;

    bool Stands() const { return health > 0; }
    bool IsWall() const { return kind == Data::BuildingID::wall; }
    bool Shoots() const { return damage > 0; }
    MpPoint At() const { return footprint.Middle(); }
    float Radius() const { return (footprint.high.x - footprint.low.x) / 2; }
};

struct Village {
    int team = 0;
    MpPoint centre;
    MpPoint gate;  ///< before the village, on the side of the enemy
    std::vector<Data::Building> layout;
    // Indices of houses, each list in the order of the layout.
    std::vector<int> buildings;
    std::vector<int> walls;
    std::vector<int> towers;       ///< the buildings that shoot
    std::vector<int> fallenWalls;  ///< by their place in `walls`, in the order of their fall
    int hall = Ground::kNobody;
    bool fallen = false;
    double attackedAt = -1e9;  ///< seconds of the war
    double alarmAt = 0.0;      ///< when the next attack on it is news
};

struct Villages {
    std::vector<Village> all;  ///< by lord
    std::vector<House> houses;

    /// The health of all its buildings but walls. A village without a hall has none.
    int HealthOf(const Village& village) const;
    int MaxHealthOf(const Village& village) const;
};

/// Sets a town out on its plot, as the client draws it. A town has one hall.
void Settle(Villages& villages, Ground& ground, int village, const WarPlot& plot,
            const std::vector<Data::Building>& layout);

}  // namespace Orvessa::Keepwright::Server::Kharu
