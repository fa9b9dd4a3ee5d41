// The building record that the town, the battle and the hero layer share, and a village as its
// raiders see it.
#pragma once

#include <algorithm>

#include "core/date_time.hpp"
#include "data/kinds.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

/// Values of `Building::zarnTag`. The character of a master building moves and fights like a unit.
namespace BuildingTag {
inline constexpr int kOrdinary = 0;
inline constexpr int kGate = 1;
inline constexpr int kDefendingMaster = 3;  ///< a sect master or a city owner
inline constexpr int kGarrisonMaster = 4;
}  // namespace BuildingTag

/// One building of a town. Distances are in cells, times in seconds, `Pct` fields from 0 to 100.
struct Building {
    BuildingID id = BuildingID::townhall;
    int level = 0;
    std::int64_t databaseID = 0;  ///< names the building in requests and battles
    int x = 0;                    ///< first cell of the footprint
    int y = 0;
    int warX = -1;  ///< clan-war layout; -1 while not placed
    int warY = -1;
    int columns = 0;
    int rows = 0;

    int goldStorage = 0;  ///< stock, or what a mine has not yet handed over
    int elixirStorage = 0;
    int darkStorage = 0;
    DateTime boost;  ///< when a mine's production boost ends
    int health = 100;
    float damage = 0.0f;
    int capacity = 0;  ///< housing of a camp, spell space of a factory
    int goldCapacity = 0;
    int elixirCapacity = 0;
    int darkCapacity = 0;
    float speed = 0.0f;         ///< seconds between attacks
    float radius = 0.0f;        ///< attack range
    DateTime constructionTime;  ///< when the running construction ends
    bool isConstructing = false;
    int buildTime = 0;  ///< whole length of the running construction
    BuildingTargetType targetType = BuildingTargetType::none;
    float blindRange = 0.0f;  ///< cannot hit inside this distance
    float splashRange = 0.0f;
    float rangedSpeed = 5.0f;  ///< projectile speed, cells a second
    double percentage = 0.0;   ///< share (0 to 1) of the town's destruction

    int zarnTag = 0;  ///< see `BuildingTag`
    int zarnRot = 0;  ///< door side: 0 automatic, else side + 1

    std::string zarnVisual;  ///< the master's look, composed by the server
    std::string zarnSect;
    std::string zarnRoute;
    float zarnMoveSpeed = 0.0f;
    float zarnAttackRange = 0.0f;
    float zarnLeash = 0.0f;          ///< how far a master strays from its post
    float zarnSkillCooldown = 0.0f;  ///< 0: no first skill
    float zarnSkillMult = 1.0f;
    float zarnSkillSplash = 0.0f;
    float zarnSkill2Cooldown = 0.0f;  ///< 0: no second skill
    float zarnSkill2Mult = 1.0f;
    float zarnSkill2Splash = 0.0f;

    float zarnSlamCooldown = 0.0f;  ///< 0: no ground slam
    float zarnSlamDelay = 1.5f;     ///< from the warning marker to the hit
    float zarnSlamRadius = 2.5f;
    float zarnSlamMult = 3.0f;
    int zarnSlamKind = 1;  ///< 1 circle, 2 line, 3 three circles, 4 ring
    float zarnSlamLen = 0.0f;
    float zarnSlamWidth = 0.0f;
    float zarnSlamInner = 0.0f;  ///< inner radius of a ring

    std::string zarnSkillFx;
    std::string zarnSkill2Fx;
    std::string zarnSkillName;
    std::string zarnSkill2Name;
    float zarnSkillFlat = 0.0f;
    float zarnSkill2Flat = 0.0f;
    float zarnSkillCap = 0.0f;  ///< bound of a skill hit; 0 or less: none

    int zarnElement = 0;  ///< 0 none, or 1 to 5
    float zarnElemPower = 0.0f;
    int zarnWeaponElem = 0;
    float zarnWeaponElemRatio = 0.0f;
    float zarnWeaponFx = 0.0f;  ///< strength of the weapon element's extra effect
    int zarnCritPct = 0;
    float zarnCritMul = 1.5f;
    int zarnDodgePct = 0;
    int zarnResistElem = 0;
    float zarnResistPct = 0.0f;
    bool zarnBoss = false;
    std::string zarnOwner;  ///< a city owner's name; empty for a sect master
};
RECORD(Building, id, level, databaseID, x, y, warX, warY, columns, rows, goldStorage, elixirStorage,
       darkStorage, boost, health, damage, capacity, goldCapacity, elixirCapacity, darkCapacity,
       speed, radius, constructionTime, isConstructing, buildTime, targetType, blindRange,
       splashRange, rangedSpeed, percentage, zarnTag, zarnRot, zarnVisual, zarnSect, zarnRoute,
       zarnMoveSpeed, zarnAttackRange, zarnLeash, zarnSkillCooldown, zarnSkillMult, zarnSkillSplash,
       zarnSkill2Cooldown, zarnSkill2Mult, zarnSkill2Splash, zarnSlamCooldown, zarnSlamDelay,
       zarnSlamRadius, zarnSlamMult, zarnSlamKind, zarnSlamLen, zarnSlamWidth, zarnSlamInner,
       zarnSkillFx, zarnSkill2Fx, zarnSkillName, zarnSkill2Name, zarnSkillFlat, zarnSkill2Flat,
       zarnSkillCap, zarnElement, zarnElemPower, zarnWeaponElem, zarnWeaponElemRatio, zarnWeaponFx,
       zarnCritPct, zarnCritMul, zarnDodgePct, zarnResistElem, zarnResistPct, zarnBoss, zarnOwner);

/// Larger rows lie to the north, and larger columns to the east.
enum class TownSide { South, North, West, East };

/// The cells that the buildings take up, first and last included. Walls, decorations and trees
/// stand outside of it.
struct VillageExtent {
    int minX = 99;
    int minY = 99;
    int maxX = -1;
    int maxY = -1;

    void Include(BuildingID kind, int x, int y, int columns, int rows) {
        if (kind == BuildingID::wall || kind == BuildingID::decoration ||
            kind == BuildingID::obstacle) {
            return;
        }
        minX = std::min(minX, x);
        minY = std::min(minY, y);
        maxX = std::max(maxX, x + columns - 1);
        maxY = std::max(maxY, y + rows - 1);
    }
};

}  // namespace Orvessa::Keepwright::Data
