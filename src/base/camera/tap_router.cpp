/*
 * Turns a tap into a selection, a deselection, a placed unit or half of a double tap. Tap::At
 * takes down the widget, view and selection at the moment of the tap, and RouteTap later decides
 * from that record, not from what is showing by then. The camera holds the pending first tap of a
 * pair: ground taps with no other use go to ZarnTap, while taps that select or deploy call
 * ForgetTap so that they cannot become half of a pair.
 */
#include "base/camera/tap_router.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "base/ui_building_options.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"
#include "stage/view_push.hpp"

namespace Orvessa::Keepwright {
namespace {

using Stage::View;

/// A tree is tapped on its crown, which stands beside its cells.
constexpr float kObstacleReach = 2.5f;

void Deselect() {
    if (Building::selectedInstanse) {
        Building::selectedInstanse->Deselected();
    }
}

// Starting from the squared reach makes one comparison serve for both "near enough" and "nearest".
// A 2 by 2 obstacle at (10, 10) has its centre at (11, 11): cell (12, 13) gives 5, under 6.25, and
// finds it, but (13, 13) gives 8 and does not.
Handle<Building> ObstacleNear(const BuildGrid& grid, Int2 cell) {
    Handle<Building> nearest;
    float least = kObstacleReach * kObstacleReach;
    for (const Handle<Building>& building : grid.buildings) {
        if (!building || building->id != Data::BuildingID::obstacle) {
            continue;
        }
        const Footprint place = building->GetFootprint();
        const Vec2 centre = Vec2(place.x, place.y) + Vec2(place.columns, place.rows) / 2.0f;
        const float distance = LengthSquared(centre - Vec2(cell));
        if (distance < least) {
            least = distance;
            nearest = building;
        }
    }
    return nearest;
}

/// What the player sees at that point; else whatever has the cell there.
Handle<Building> BuildingAt(Vec2 position, Int2 cell) {
    const Handle<Building> seen = BaseHooks::buildingUnder(position);
    return seen ? seen : UI_Main::instanse->_grid->GetBuildingAt(cell);
}

void TapHomeGround(CameraController& camera, Vec2 position, Int2 cell) {
    if (BaseHooks::claimsGroundTap(cell)) {
        camera.ForgetTap();
        return;
    }
    Handle<Building> building = BuildingAt(position, cell);
    if (!building) {
        // Tried last, so that a tree's wide reach cannot take a tap from a building that was hit
        // directly.
        building = ObstacleNear(*UI_Main::instanse->_grid, cell);
    }
    if (building) {
        building->Selected();
        camera.ForgetTap();
    } else {
        Deselect();
        camera.ZarnTap(position);
    }
}

/// Whoever taps on after his last soldier means to deploy, not to look nearer.
bool IsStillDeploying(bool deploys) {
    constexpr float kPause = 0.6f;  // seconds
    static std::optional<float> lastTap;
    const float now = Time::Unscaled();
    // Such taps renew the pause: after a deployment at 0 s, taps at 0.5 s and 1.0 s still count,
    // but one at 1.7 s does not and clears the memory.
    const bool isStill = deploys || (lastTap && now - *lastTap < kPause);
    lastTap = isStill ? std::optional(now) : std::nullopt;
    return isStill;
}

void TapBattle(CameraController& camera, const Tap& tap, Int2 cell) {
    if (BaseHooks::hudClaimsWorldTap(tap.position) || tap.isOnWidget) {
        camera.ForgetTap();
        return;
    }
    // Asked before placeUnit, so the tap that places the last soldier still counts as deploying.
    if (IsStillDeploying(BaseHooks::hasDeployChoice())) {
        camera.ForgetTap();
    } else {
        camera.ZarnTap(tap.position);
    }
    BaseHooks::placeUnit(cell.x, cell.y);
}

void TapViewer(const Tap& tap, Int2 cell) {
    const Handle<Building> building = BuildingAt(tap.position, cell);
    if (!tap.isOnWidget && building) {
        building->Selected();
    } else {
        Deselect();
    }
}

}  // namespace

std::optional<View> ShownTownView() {
    for (const View view : {View::Home, View::Battle, View::WarLayout, View::Scout}) {
        if (Stage::IsShowing(view)) {
            return view;
        }
    }
    return std::nullopt;
}

Tap Tap::At(Vec2 position) {
    const Handle<Node> top = EventSystem::TopHit(position);
    // The selection is copied too, because ZarnDeselectLater must know which building was selected
    // before the widget reacted.
    return {.position = position,
            .isOnWidget = bool(top),
            .isOnOptions = top && top->IsInside(UI_BuildingOptions::instanse->_elements),
            .view = ShownTownView(),
            .selected = Building::selectedInstanse};
}

void RouteTap(CameraController& camera, const Tap& tap) {
    if (!tap.view) {
        return;
    }
    const Int2 cell = UI_Main::instanse->_grid->WorldToCell(
        camera.CameraScreenPositionToWorldPosition(Stage::viewPush.AtRest(tap.position)));
    if (tap.view == View::Battle) {
        TapBattle(camera, tap, cell);
    } else if (tap.view != View::Home) {
        TapViewer(tap, cell);
    } else if (!tap.isOnWidget) {
        TapHomeGround(camera, tap.position, cell);
    } else if (!tap.isOnOptions) {
        // A widget away from the building's own buttons ends the selection, but late, so that it
        // can act first. Those buttons keep it.
        camera.Run(CameraController::ZarnDeselectLater(tap.selected));
    }
}

}  // namespace Orvessa::Keepwright
