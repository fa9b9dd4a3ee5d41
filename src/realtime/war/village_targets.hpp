// What of the villages can be attacked, tapped, or trains troops.
#pragma once

#include <vector>

#include "realtime/war/command/map_gestures.hpp"
#include "realtime/war/command/orders.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

namespace VillageTargets {

inline constexpr float kVillage = 60.0f;  ///< metres to the middle of one that a point may be in

/// The buildings and walls that stand in the enemy's villages whose middle is near a point.
std::vector<WarEnemyBuilding> EnemiesNear(const ZARN_MpLab& lab, MpPoint point,
                                          float reach = kVillage);

/// The place of the building or wall there that the player sees at a point of the screen, though
/// the ground that he would see without it is `ground`.
std::optional<MpPoint> EnemyUnder(const ZARN_MpLab& lab, Vec2 screen, MpPoint ground);

/// A place of each wall that stands there, in the room.
std::vector<Vec3> EnemyWalls(const ZARN_MpLab& lab);

/// The plot of the player's own village; -1 without a map.
int OwnPlot(const ZARN_MpLab& lab);

/// The buildings of the village that trains the player's troops, in the order of
/// `WarVillage::blds`.
std::vector<WarTapGround::Building> OwnOnMap(const ZARN_MpLab& lab);
/// That one of them whose name says that it trains troops, and lies under a point of the screen.
std::optional<std::size_t> OwnNamedAt(const ZARN_MpLab& lab, Vec2 screen);
/// The one that the player sees there.
std::optional<std::size_t> OwnUnder(const ZARN_MpLab& lab, Vec2 screen);
/// The kinds of those that still stand.
std::vector<Data::BuildingID> OwnStanding(const ZARN_MpLab& lab);

}  // namespace VillageTargets
}  // namespace Orvessa::Keepwright
