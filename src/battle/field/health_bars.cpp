/*
 * Creates the bars under one common node and decides from health and time whether each should
 * show. The ShowsFor overloads remember the last health seen for each unit or building, so they
 * must be asked regularly, and Reset must run before a new battle reuses the same indices.
 */
#include "battle/field/health_bars.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

// Keeps buildings apart from units in the shared map: unit 7 has key 7 and building 7 has key
// 100007. Unit indices must stay below this number.
constexpr int kFirstBuildingKey = 100000;
constexpr float kUnitHoldSeconds = 2.5f;
constexpr float kBuildingHoldSeconds = 4;

}  // namespace

void HealthBars::Show(Handle<UI_Bar> bar, bool shown, float fill, Vec3 point) {
    if (!bar) {
        return;
    }
    bar->GetNode()->SetActive(shown);
    if (shown) {
        bar->bar->fillAmount = fill;
        bar->rect->SetAnchoredPosition(CameraController::instanse->WorldToScreen(point));
    }
}

HealthBars::HealthBars(std::string name)
    : healthBarGrid(AddRect(UI_Main::instanse->buttonsParent->Parent(), std::move(name))) {}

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
    // A unit with slots shows its bar for as long as it is hurt, with no time limit.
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
    // The first sight counts as a change. Smaller changes are not stored, so they add up until
    // they pass the threshold. A building last changed at second 10 shows its bar until second 14,
    // unless its health is full.
    if (isNew || std::abs(last.health - health) > kLeastChange) {
        last = {.health = health, .time = Time::Now()};
    }
    return health < maxHealth && Time::Now() - last.time <= hold;
}

}  // namespace Orvessa::Keepwright
