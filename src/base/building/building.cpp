// A building's life, its record and its level.
#include "base/building/building.hpp"

#include "base/home/ui_main.hpp"
#include "base/options/ui_building_options.hpp"
#include "base/options/ui_selected_building.hpp"
#include "base/widgets/ui_bar.hpp"
#include "base/widgets/ui_button.hpp"
#include "session/player.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

void ScaleRing(Handle<Node> ring, float radius) {
    if (ring && radius > 0) {
        ring->SetLocalScale({radius, radius, ring->LocalScale().z});
    }
}

}  // namespace

int TownLayout::Current() {
    return Stage::IsShowing(Stage::View::WarLayout) ? kWar : kHome;
}

Handle<Building> Building::Instantiate() const {
    const Handle<Building> building = GetNode()->Copy()->Get<Building>();
    building->lastChange = Clock::Now();
    return building;
}

void Building::OnDestroyed() {
    for (const Handle<Node>& widget :
         {Handle<Node>(buildBar), Handle<Node>(collectButton), Handle<Node>(healthBar)}) {
        Orvessa::Destroy(widget);
    }
    // Its name and its options must not outlive it.
    if (selectedInstanse.Get() == this) {
        selectedInstanse = {};
        if (UI_SelectedBuilding::instance) {
            ShowIfPresent(UI_SelectedBuilding::instance->_elements, false);
        }
        if (UI_BuildingOptions::instanse) {
            UI_BuildingOptions::instanse->SetStatus(false);
        }
    }
}

bool Building::HasPendingChange() const {
    return lastChange >= Player::instanse->lastUpdateSent;
}

void Building::SetData(const Data::Building& record) {
    const bool stale = HasPendingChange() && Stage::IsShowing(Stage::View::Home);
    const bool lower = record.level < _data.level && !trustsNextRecord_;
    if (!stale && !lower) {
        ForceData(record);
    }
}

void Building::ForceData(const Data::Building& record) {
    _data = record;
    trustsNextRecord_ = false;
    DataSet();
}

void Building::DataSet() {
    lastChange = Player::instanse->lastUpdate;
    ScaleRing(look._rangeEffects, _data.radius);
    ScaleRing(look._blindRangeEffects, _data.blindRange);
}

Int2 Building::GetBuildingPosition(const Data::Building& record, int layout) {
    if (layout == TownLayout::kCurrent) {
        layout = TownLayout::Current();
    }
    return layout == TownLayout::kWar ? Int2(record.warX, record.warY) : Int2(record.x, record.y);
}

void Building::CheckLevel() {
    look.ShowLevel(_data.level);
    CheckWall();
}

void Building::CheckWall() {
    if (id != Data::BuildingID::wall) {
        return;
    }
    bool joinsAlongX = false;
    bool joinsAlongY = false;
    for (const Handle<Building>& other : UI_Main::instanse->_grid->buildings) {
        if (other && other->id == Data::BuildingID::wall) {
            joinsAlongX |= other->current_ == current_ + Int2(1, 0);
            joinsAlongY |= other->current_ == current_ + Int2(0, 1);
        }
    }
    look.ShowWall(joinsAlongX, joinsAlongY);
}

std::string Building::GetProjectile() const {
    const Level* shown = look.ShownLevel();
    return shown != nullptr ? shown->projectile : "";
}

}  // namespace Orvessa::Keepwright
