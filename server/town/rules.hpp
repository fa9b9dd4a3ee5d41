// The numbers of the town: what each kind of building costs, takes and does at each level.
#pragma once

#include <vector>

#include "data/initialization_data.hpp"
#include "server/frame/realm.hpp"
#include "server/town/goods.hpp"

namespace Orvessa::Keepwright::Server {

/// How a defence shoots. Distances are in cells.
struct Weapon {
    Curve damage;
    float seconds = 0.0f;  ///< between shots
    float radius = 0.0f;
    float blindRange = 0.0f;
    float splashRange = 0.0f;
    float shotSpeed = 0.0f;  ///< cells a second; 0 hits at once
    Data::BuildingTargetType targets = Data::BuildingTargetType::none;
};
RECORD(Weapon, damage, seconds, radius, blindRange, splashRange, shotSpeed, targets);

/// A row of server/tables/buildings.json.
struct BuildingKind {
    Data::BuildingID id = Data::BuildingID::townhall;
    int levels = kTopLevel;
    Curve side;       ///< of the square footprint
    GoodsCurve cost;  ///< of reaching a level; for an obstacle, of clearing it
    Curve seconds;
    Curve health;
    GoodsCurve holds;
    Curve hourly;   ///< what a mine makes of the one currency that it holds
    Curve housing;  ///< for troops, for the garrison, for spells, or for listings in the market
    Weapon weapon;

    bool IsMine() const { return !hourly.empty(); }
    /// What a mine makes.
    int Goods::* Product() const;
    /// For completing a level: longer work gives more.
    int Xp(int level) const;
};
RECORD(BuildingKind, id, levels, side, cost, seconds, health, holds, hourly, housing, weapon);

/// server/tables/town.json.
struct TownRules {
    Goods startingStock;
    int boostSeconds = 0;
    double boostFactor = 1.0;
    int playersPerPage = 1;
    bool snow = false;
};
RECORD(TownRules, startingStock, boostSeconds, boostFactor, playersPerPage, snow);

const TownRules& TownRulesOf(Realm& realm);

/// Throws when the table lacks the kind.
const BuildingKind& KindOf(Realm& realm, Data::BuildingID id);

/// Every level of every kind, as a sign-in hands them out.
std::vector<Data::ServerBuilding> BuildingRows(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
