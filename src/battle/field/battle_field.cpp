/*
 * Mirrors a simulation on the home grid. Open clears the field, places the buildings, then hands
 * them to a new Battle whose callbacks lead back here; after that, UpdateUnits and UpdateBuildings
 * read the simulation's state and bring figures and bars into line with it. Stored indices lead
 * from a figure or building to its simulation entry, database ids lead from a callback to the
 * object on the field. HealthBars remembers the last health seen under each key to decide which
 * bars show, and shifts them all together when the camera is pushed.
 */
#include "battle/field/battle_field.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "battle/field/field_templates.hpp"
#include "battle/presentation/shots.hpp"
#include "core/clock.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/raid.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

// Units and buildings share one map of changes: a unit's key is its index, building 7 has key
// 100007. Unit indices must stay below this number, or the two would overwrite each other's
// entries.
constexpr int kFirstBuildingKey = 100000;
constexpr float kUnitHoldSeconds = 2.5f;
constexpr float kBuildingHoldSeconds = 4;

/// How far a unit's bar floats over its feet, in world units.
float BarLift(Data::UnitID kind) {
    const bool isTall = kind == Data::UnitID::chuongmon || ZARN_Siege::Is(kind);
    return isTall ? 1.7f : 1.3f;
}

BuildGrid& Grid() {
    return *UI_Main::instanse->_grid;
}

// The border comes off first, because the conversion expects a point without it; its result is in
// the grid node's space, hence ToWorld last.
Vec3 SimToWorld(Battle::BattleVector2 point) {
    return Grid().GetNode()->ToWorld(BattlePositionToWorldPosotion(Sim::WithoutBorder(point)));
}

}  // namespace

void HealthBars::Show(Handle<UI_Bar> bar, bool shown, float fill, Vec3 point) {
    if (!bar) {
        return;
    }
    bar->GetNode()->SetActive(shown);
    // A hidden bar keeps its old fill and place; both are set again when it next shows.
    if (shown) {
        bar->bar->fillAmount = fill;
        bar->rect->SetAnchoredPosition(CameraController::instanse->WorldToScreen(point));
    }
}

HealthBars::HealthBars(std::string name)
    : healthBarGrid(AddRect(UI_Main::instanse->buttonsParent->Parent(), std::move(name))) {
    WorldEvents::cameraSyncing.Connect(&subscriber_, [this] { FollowPush(); });
}

void HealthBars::FollowPush() const {
    const CameraController& view = *CameraController::instanse;
    const float placedHeight = view.planTopRight.y - view.planDownLeft.y;
    if (placedHeight == 0) {
        return;  // no bar has been placed yet
    }
    const Camera& camera = *view._camera;
    // Compares the view's height when the bars were placed with the present one: 10 units then and
    // an orthographic size of 4 now give 10 / 8 = 1.25.
    const float zoom = placedHeight / (2 * camera.orthographicSize);
    const Vec2 middle = view.WorldToScreen(camera.GetNode()->Position());
    healthBarGrid->SetLocalScale(zoom);
    // Moves the common parent instead of each bar. If the camera's centre now falls at (900, 500)
    // of a 1920 by 1080 screen, the bars shift by (60, 40) times the zoom.
    healthBarGrid->Get<LayoutRect>()->SetAnchoredPosition((Screen::Size() / 2.0f - middle) * zoom);
}

Handle<UI_Bar> HealthBars::Add(Handle<UI_Bar> pattern) const {
    return pattern->GetNode()->Copy(healthBarGrid)->Get<UI_Bar>();
}

void HealthBars::Reset() {
    lastChanges_.clear();
    showsAll_ = ZarnBarsAll();
}

bool HealthBars::ShowsFor(int index, const Battle::Unit& unit) {
    if (showsAll_) {
        return true;
    }
    // Units with slots show their bar for as long as they are hurt; for the others it goes out
    // once their health has been steady for the hold time.
    return unit.ZarnHasSlots() ? unit.IsHurt()
                               : BarVisible(index, unit.health, unit.MaxHealth(), kUnitHoldSeconds);
}

bool HealthBars::ShowsFor(int index, const Battle::Building& building) {
    // Walls, trees and hidden traps are no targets, and would only be clutter.
    return (showsAll_ && !building.IsWall() &&
            Battle::IsBuildingCanBeAttacked(building.building.id)) ||
           BarVisible(kFirstBuildingKey + index, building.health, building.MaxHealth(),
                      kBuildingHoldSeconds);
}

bool HealthBars::BarVisible(int key, float health, float maxHealth, float hold) {
    constexpr float kLeastChange = 0.001f;
    const auto [entry, isNew] = lastChanges_.try_emplace(key);
    Change& last = entry->second;
    // The first sight of a key counts as a change, so something already hurt shows its bar at
    // once. Health is compared with the last recorded value, not the last frame's, so tiny losses
    // add up until they pass the threshold. A unit hit at second 10 keeps its bar until 12.5.
    if (isNew || std::abs(last.health - health) > kLeastChange) {
        last = {.health = health, .time = Time::Now()};
    }
    return health < maxHealth && Time::Now() - last.time <= hold;
}

Vec3 BattlePositionToWorldPosotion(Battle::BattleVector2 point) {
    return Grid().PointToWorld({point.x, point.y});
}

// Members are initialised in the order the class declares them: bars comes before mode_ and must
// test the parameter, while shots_ comes after it and can ask IsLive.
BattleField::BattleField(Mode mode)
    : bars(mode == Mode::Live ? "BattleBars" : "ReplayBars"),
      mode_(mode),
      shots_(Node::Create(IsLive() ? "BattleShots" : "ReplayShots")) {}

void BattleField::Open(std::vector<Battle::Building> battleBuildings, Town town) {
    Close();
    // Must run before the vector is moved into the simulation; the position in it is kept as the
    // building's index there.
    for (int index = 0; index < Count(battleBuildings); ++index) {
        AddBuilding(index, battleBuildings[index].building);
    }
    Grid().RefreshBuildings();
    bars.Reset();

    battle = std::make_shared<Battle>();
    battle->Initialize(std::move(battleBuildings), Clock::Steady(), BuildingCallbacks());

    Stage::BattleShow show{.battle = battle,
                           .isReplay = !IsLive(),
                           .isOwnTown = town == Town::Own,
                           .simToWorld = SimToWorld};
    for (const auto& [id, index, building] : buildingsOnGrid) {
        show.buildings.push_back({.id = id, .index = index, .node = building});
    }
    Stage::ShowBattle(std::move(show));
    isOpen_ = true;
    scoreChanged.Raise();
    lootChanged.Raise();
}

void BattleField::AddBuilding(int index, Data::Building record) {
    const BuildingPrefab prefab = FieldTemplates::BattleTemplate(record.id);
    // A building without a template is not drawn but still takes part in the simulation, so
    // callbacks can name an id that FindBuilding does not know.
    if (!prefab) {
        return;
    }
    // The record is a private copy; taking off the battle's border turns its cell into one of the
    // home grid.
    record.x -= Data::battleGridOffset;
    record.y -= Data::battleGridOffset;

    const Handle<Building> building = PlaceForeignBuilding(prefab, record);
    building->scout = !IsLive();
    building->healthBar = bars.Add(FieldTemplates::instance->healthBarTemplate);
    buildingsOnGrid.push_back({.id = record.databaseID, .index = index, .building = building});
}

void BattleField::LeaveStage() {
    // Clearing the flag in the same step means that Close after LeaveStage, or a repeated Close,
    // does not tell Stage twice.
    if (std::exchange(isOpen_, false)) {
        Stage::CloseBattle();
    }
}

void BattleField::Close() {
    LeaveStage();
    ClearEffects();
    ClearUnitsOnGrid();
    ClearBuildingsOnGrid();
}

void BattleField::ClearEffects() {
    for (const Handle<Node> effect : std::exchange(spellEffects, {})) {
        Destroy(effect);
    }
    shots_->DestroyChildren();
}

void BattleField::ClearUnitsOnGrid() {
    // The member list is emptied before the first figure is destroyed, so nothing can find a dying
    // figure through it.
    for (const Handle<Node> figure : std::exchange(unitsOnGrid, {})) {
        Destroy(figure);
    }
}

void BattleField::ClearBuildingsOnGrid() {
    buildingsOnGrid.clear();
    Grid().Clear();
}

void BattleField::UpdateUnits() {
    for (const Handle<BattleUnit>& figure : unitsOnGrid) {
        const Battle::Unit& unit = battle->_units.at(figure->i);
        if (!unit.IsAlive()) {
            continue;
        }
        figure->moving = unit.moving;
        figure->positionTarget = BattlePositionToWorldPosotion(unit.positionOnGrid());
        // The bar follows the figure's present position, not the target just set, so it stays with
        // a figure that is still on its way there.
        HealthBars::Show(figure->healthBar,
                         IsLive() ? bars.ShowsFor(figure->i, unit) : unit.IsHurt(),
                         unit.health / unit.MaxHealth(),
                         figure->GetNode()->Position() + kUp * BarLift(figure->data.id));
    }
    Stage::RaidEvents::figuresPlaced.Raise();
}

void BattleField::UpdateBuildings() {
    for (const auto& [id, index, building] : buildingsOnGrid) {
        // The stored index is used because destroyed buildings leave this list, so places in it no
        // longer match those in the simulation.
        const Battle::Building& state = battle->_buildings.at(index);
        if (building && state.IsStanding()) {
            const bool shown =
                IsLive() ? bars.ShowsFor(index, state) : state.health < state.MaxHealth();
            HealthBars::Show(building->healthBar, shown, state.health / state.MaxHealth(),
                             Grid().GetEndPosition(building));
        }
    }
}

Handle<BattleUnit> BattleField::FindUnit(std::int64_t id) const {
    // Callbacks may name something already gone, so callers must check the handle for empty.
    const auto found = std::ranges::find(unitsOnGrid, id, &BattleUnit::_id);
    return found == unitsOnGrid.end() ? Handle<BattleUnit>() : *found;
}

Handle<Building> BattleField::FindBuilding(std::int64_t id) const {
    const auto found = std::ranges::find(buildingsOnGrid, id, &BuildingOnGrid::id);
    return found == buildingsOnGrid.end() ? Handle<Building>() : found->building;
}

}  // namespace Orvessa::Keepwright
