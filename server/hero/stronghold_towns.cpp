#include "server/hero/stronghold_towns.hpp"

#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "server/hero/defenders.hpp"
#include "server/hero/rules.hpp"
#include "server/town/records.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::Building;

constexpr int kMiddle = Data::gridSize / 2;
constexpr int kMasterRow = 19;  ///< between the front gate and the hall
constexpr float kSlamSeconds = 9.0f;
constexpr float kSlamLineLength = 7.0f;
constexpr float kSlamLineWidth = 2.0f;
constexpr float kSlamRingRadius = 4.0f;
constexpr float kSlamRingInner = 1.5f;
constexpr int kRingSlam = 4;

Building Placed(Realm& realm, const StrongholdBuilding& planned) {
    Building building = BuildingRecord(realm, planned.id, planned.level);
    building.x = planned.x;
    building.y = planned.y;
    return building;
}

/// With a gate in the middle of the two sides that face the attacker.
void AddWall(Realm& realm, const Stronghold& stronghold, std::vector<Building>& buildings) {
    const int first = stronghold.wallFrom;
    const int last = 2 * kMiddle - first;
    for (int y = first; y <= last; ++y) {
        for (int x = first; x <= last; ++x) {
            if (x != first && x != last && y != first && y != last) {
                continue;
            }
            Building wall = Placed(
                realm,
                {.id = Data::BuildingID::wall, .level = stronghold.wallLevel, .x = x, .y = y});
            if (std::min(x, y) == first && std::max(x, y) == kMiddle) {
                wall.zarnTag = Data::BuildingTag::kGate;
            }
            buildings.push_back(wall);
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
        if (skill->kind == SkillKind::ACTIVE && skill->heroLevel <= master.level) {
            unit.zarnSlots.push_back(CastAt(realm, *skill, 1));
        }
    }
    return unit;
}

Building MasterOf(Realm& realm, const StrongholdMaster& planned) {
    Building master = MasterRecord(UnitOf(realm, planned), planned.route);
    master.x = kMiddle;
    master.y = kMasterRow;
    if (planned.IsBoss()) {
        master.zarnBoss = true;
        master.zarnSlamCooldown = kSlamSeconds;
        master.zarnSlamKind = planned.slamKind;
        master.zarnSlamLen = kSlamLineLength;
        master.zarnSlamWidth = kSlamLineWidth;
    }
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
    for (const StrongholdBuilding& planned : stronghold.buildings) {
        buildings.push_back(Placed(realm, planned));
    }
    buildings.push_back(MasterOf(realm, stronghold.master));
    AddWall(realm, stronghold, buildings);
    std::int64_t lastId = 0;
    for (Building& building : buildings) {
        building.databaseID = ++lastId;
    }
    ShareDestruction(buildings);
    return {.id = -stronghold.id,
            .data = Data::Player{.id = -stronghold.id,
                                 .name = Data::EncodeString(stronghold.name),
                                 .nowTime = realm.clock.Now(),
                                 .level = stronghold.master.level},
            .buildings = std::move(buildings)};
}

}  // namespace Orvessa::Keepwright::Server
