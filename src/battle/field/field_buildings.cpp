// What the field does when the simulation tells of the defender's buildings.
#include <functional>

#include "base/building/building.hpp"
#include "battle/field/battle_field.hpp"
#include "battle/field/field_templates.hpp"
#include "battle/presentation/building_reactions.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/device.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The muzzle stays at the post of a defender who walks.
Vec3 ShotFrom(const Building& shooter, const Node& muzzle) {
    // Adds the distance between the building's visible centre and its cell's centre: a defender
    // who has walked 2 units to the right shoots from 2 units right of the muzzle, one at the post
    // from the muzzle itself.
    return muzzle.Position() + VisualCenter(shooter) - CellCenter(shooter);
}

}  // namespace

// The callbacks hold a plain pointer to this field, so it must outlive any further run of the
// simulation.
Sim::BuildingCallbacks BattleField::BuildingCallbacks() {
    return {.attackCallback = std::bind_front(&BattleField::BuildingAttackCallBack, this),
            .destroyCallback = std::bind_front(&BattleField::BuildingDestroyedCallBack, this),
            .damageCallback = std::bind_front(&BattleField::BuildingDamageCallBack, this),
            .starCallback = [this] { scoreChanged.Raise(); }};
}

void BattleField::BuildingAttackCallBack(std::int64_t id, std::int64_t target) {
    const Handle<Building> building = FindBuilding(id);
    const Handle<BattleUnit> figure = FindUnit(target);
    // The building reacts even when its target has no figure; only the projectile below needs
    // both, along with a positive radius and shot speed.
    if (building) {
        BuildingReactions::OnBuildingAttack(building, figure);
    }
    if (!building || !figure || building->data().radius <= 0 || building->data().rangedSpeed <= 0) {
        return;
    }
    // Turns before the muzzle is read, so the shot starts from where the muzzle is after the turn.
    building->LookAt(figure->GetNode()->Position());
    const auto pattern = FieldTemplates::instance->Projectile(building->GetProjectile());
    const Handle<Node> muzzle = building->GetMuzzle();
    if (pattern && muzzle) {
        // Aims at the figure's target point, or at its node if it has none. The speed is
        // multiplied by the cell size to give world units: 8 with cells of 0.5 becomes 4.
        Fire(pattern, ShotFrom(*building, *muzzle),
             {.shooter = building,
              .aim = figure->targetPoint ? figure->targetPoint : figure->GetNode(),
              .targetGround = figure,
              .speed = building->data().rangedSpeed * UI_Main::instanse->_grid->cellSize,
              .fromTower = true},
             UI_Projectile::GetCutveHeight(building->id));
    }
}

void BattleField::BuildingDamageCallBack(std::int64_t id, float /*damage*/) {
    if (const Handle<Building> building = FindBuilding(id)) {
        BuildingReactions::OnBuildingDamaged(building);
    }
    // Raised even if the building is not on the field, since the simulation also holds buildings
    // that were never drawn.
    lootChanged.Raise();
}

void BattleField::BuildingDestroyedCallBack(std::int64_t id, double percentage) {
    if (IsLive() && ZARN_Device::TestMode()) {
        Log::Info("[ZARN_DESTROY] db={} p={} total={} f={}", id,
                  Format::Number(percentage, "0.0000"),
                  Format::Number(battle->percentage, "0.0000"), battle->frameCount);
    }
    // A building that adds nothing to the percentage leaves the score display alone.
    if (percentage > 0) {
        scoreChanged.Raise();
    }
    if (const Handle<Building> building = FindBuilding(id)) {
        // The reaction comes first, while the node still exists. The entry is erased last, so that
        // UpdateBuildings and FindBuilding no longer meet the building; the remaining entries keep
        // their indices into the simulation.
        BuildingReactions::OnBuildingDestroyed(building);
        building->GetNode()->Destroy();
        std::erase_if(buildingsOnGrid,
                      [&](const BuildingOnGrid& entry) { return entry.building == building; });
    }
}

}  // namespace Orvessa::Keepwright
