/*
 * Turns presses, drags and pinches into changes of the camera's wanted view or of a building's
 * place. A press either takes up a building or holds the ground, and a pinch ends both when it
 * starts. A gesture stores its starting values, and MoveView measures from those each frame, so
 * what the bounds cut off does not pile up. CameraMaths holds the formulas that confine and ease
 * the view.
 */
#include "base/camera/camera_gestures.hpp"

#include <algorithm>

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "base/input/action_set.hpp"
#include "core/numbers.hpp"
#include "engine/platform/screen.hpp"
#include "engine/ui/event_system.hpp"
#include "stage/room.hpp"
#include "ui/layout/on_screen.hpp"

namespace Orvessa::Keepwright {
namespace {

using Stage::View;

bool TownTakesGestures() {
    return !Stage::room.inWorld && ShownTownView() &&
           !Stage::AnyOpen(&Stage::PanelRow::stopsCamera);
}

bool HudKeepsPress(Vec2 pointer) {
    return Stage::IsShowing(View::Battle) && BaseHooks::hudBlocksCamera(pointer);
}

// In the war layout a press on a widget is kept from the camera, while at home a press on a
// control may still pan.
bool ScreenKeepsPress(Vec2 pointer) {
    return HudKeepsPress(pointer) ||
           (Stage::IsShowing(View::WarLayout) && CameraController::IsScreenPointOverUI(pointer));
}

/// The town stands still behind a page that is dragged on.
bool PageCovers(Vec2 pointer) {
    // Looks at every hit and not just the top one, so a page also counts when the finger is on a
    // button in front of it.
    return Stage::IsShowing(View::Home) &&
           std::ranges::any_of(EventSystem::Raycast(pointer), [](const Handle<Node>& hit) {
               return CoversScreen(*hit->Get<LayoutRect>());
           });
}

/// A building's cells lie behind its own roof, by which players take it.
bool IsUnder(Vec2 pointer, Int2 cell, Handle<Building> building) {
    return building->GetFootprint().Contains(cell) || BaseHooks::buildingUnder(pointer) == building;
}

bool CanBeMoved(Handle<Building> building) {
    return building && building->id != Data::BuildingID::obstacle && !building->scout &&
           building->databaseID > 0;
}

}  // namespace

Vec2 CameraGestures::Pointer() const {
    return camera_.inputs.Main().PointerPosition().value;
}

// Each axis is a share of the screen, so resolution does not change a pinch: on 1000 by 500
// pixels, fingers 500 apart sideways or 250 apart upright both give 0.5.
float CameraGestures::FingerDistance() const {
    const Controls::MainActions actions = camera_.inputs.Main();
    return Length((actions.TouchPosition0().value - actions.TouchPosition1().value) /
                  Screen::Size());
}

// GrabBuilding has to come last, because it already starts to move what it finds.
void CameraGestures::MoveStarted() {
    if (_zooming || !TownTakesGestures() || ScreenKeepsPress(Pointer()) || PageCovers(Pointer()) ||
        GrabBuilding()) {
        return;
    }
    HoldGround();
}

void CameraGestures::HoldGround() {
    _moveRootBasePosition = camera_._root->Position();
    _moveInputBaseScreenPosition = Pointer();
    // World units for each pixel: a zoom of 5 on a screen 500 pixels high gives 10 / 500, or 0.02.
    _moveBaseDirection =
        Vec2(camera_._camera->Aspect(), 1.0f) * camera_._zoom * 2.0f / Screen::Size();
    _moving = true;
}

bool CameraGestures::GrabBuilding() {
    if (Stage::IsShowing(View::Home) && CameraController::IsScreenPointOverUI(Pointer())) {
        return false;  // a press on a control pans the view, and moves no building below it
    }
    const Vec3 point = camera_.CameraScreenPositionToWorldPosition(Pointer());
    const Int2 cell = UI_Main::instanse->_grid->WorldToCell(point);
    _grabbedAt = Pointer();
    _hasPulled = false;
    const Handle<Building> placed = Building::buildInstanse;
    if (camera_.isPlacingBuilding && placed && IsUnder(Pointer(), cell, placed)) {
        _buildBasePosition = point;
        placed->StartMovingOnGrid();
        _movingBuilding = true;
    }
    const Handle<Building> selected = Building::selectedInstanse;
    if (CanBeMoved(selected) && IsUnder(Pointer(), cell, selected)) {
        _replaceBasePosition = point;
        camera_.isReplacingBuilding = true;
        selected->StartMovingOnGrid();
        _replacingBuilding = true;
    }
    return _movingBuilding || _replacingBuilding;
}

// The last drag runs before the flags are cleared, since it moves nothing without them. The
// exchange makes sure that one drag is saved once, though both a release and ZoomStarted come
// here.
void CameraGestures::MoveCanceled() {
    // The pointer may have moved in the frame of its release.
    DragBuildings();
    _moving = false;
    _movingBuilding = false;
    const Handle<Building> moved = Building::selectedInstanse;
    if (std::exchange(_replacingBuilding, false) && moved) {
        if (camera_.inputs.Main().Move().isAbandoned) {  // back to where this drag began
            moved->UpdateGridPosition(_replaceBasePosition, _replaceBasePosition);
        }
        moved->SaveLocation(false);
    }
}

void CameraGestures::ZoomStarted() {
    const Controls::MainActions actions = camera_.inputs.Main();
    // One thumb on the joystick and one on a skill are no pinch.
    if (!TownTakesGestures() || HudKeepsPress(actions.TouchPosition0().value) ||
        HudKeepsPress(actions.TouchPosition1().value) ||
        PageCovers(actions.TouchPosition0().value)) {
        return;
    }
    _moveRootBasePosition = camera_._root->Position();
    _zoomPositionOnScreen =
        (actions.TouchPosition0().value + actions.TouchPosition1().value) / 2.0f;
    _zoomPositionInWorld = camera_.CameraScreenPositionToWorldPosition(_zoomPositionOnScreen);
    _zoomBaseValue = camera_._zoom;
    _zoomBaseDistance = FingerDistance();
    _zooming = true;
    // Ends what the first finger had begun; a selected building that it was dragging is saved
    // where it is.
    MoveCanceled();
}

// Lets go of the view only; a building that is being dragged stays in hand.
void CameraGestures::Stop() {
    _zooming = false;
    _moving = false;
}

void CameraGestures::MoveView() {
    if (Stage::room.inWorld) {
        Stop();
    } else if (_zooming) {
        // Spreading the fingers from 0.3 to 0.5 at a speed of 5 takes a zoom of 8 to 7.
        camera_._zoom =
            _zoomBaseValue - (FingerDistance() - _zoomBaseDistance) * camera_._zoomSpeed;
        const Vec3 underFingers =
            camera_.CameraScreenPositionToWorldPosition(_zoomPositionOnScreen);
        camera_._root->SetPosition(_moveRootBasePosition + _zoomPositionInWorld - underFingers);
    } else if (_moving) {
        // The centre goes against the finger: 100 pixels to the right at 0.02 units each move it 2
        // units left, so the ground follows the hand.
        const Vec2 travel = (Pointer() - _moveInputBaseScreenPosition) * _moveBaseDirection;
        camera_._root->SetPosition(_moveRootBasePosition - Vec3(travel, 0.0f));
    }
}

bool CameraGestures::HasPulled() {
    constexpr float kTremor = 6;  // pixels: less than half a cell at the farthest zoom
    // Once passed, the limit stays passed until the next grab, so a building can be carried back
    // to where it was taken up.
    _hasPulled = _hasPulled || Distance(Pointer(), _grabbedAt) > kTremor;
    return _hasPulled;
}

void CameraGestures::DragBuildings() {
    if (!HasPulled()) {
        return;
    }
    const Vec3 point = camera_.CameraScreenPositionToWorldPosition(Pointer());
    if (camera_.isPlacingBuilding && _movingBuilding && Building::buildInstanse) {
        Building::buildInstanse->UpdateGridPosition(_buildBasePosition, point);
    }
    if (camera_.isReplacingBuilding && _replacingBuilding && Building::selectedInstanse) {
        Building::selectedInstanse->UpdateGridPosition(_replaceBasePosition, point);
    }
}

namespace CameraMaths {

// A small grid can push the zoom below zoomMin. With bounds from (0, 0) to (40, 20), an aspect of
// 2.5 and an allowed zoom of 9, the view would be 45 wide, so the zoom becomes 8. That fixes x at
// 20 and leaves y between 8 and 12.
Framing Confine(Framing wanted, const Limits& limits) {
    const Rect& bounds = limits.bounds;
    const float allowed = std::min(std::max(wanted.zoom, limits.zoomMin), limits.zoomMax);
    float zoom = allowed;
    if (2 * allowed > bounds.height) {
        zoom = bounds.height / 2;
    }
    if (2 * allowed * limits.aspect > bounds.width) {
        zoom = bounds.width / limits.aspect / 2;
    }
    // Where both limits bind, the lower one wins.
    const Vec2 half(zoom * limits.aspect, zoom);
    return {.centre = glm::max(glm::min(wanted.centre, bounds.Max() - half), bounds.Min() + half),
            .zoom = zoom};
}

// One notch in takes 10 to 8.8, and one out takes it back. Less than a notch counts as one, more
// than three as three. A wheel of 0 would zoom out, so the caller must rule it out, as ReadWheel
// does.
float WheelZoom(float zoom, float wheel) {
    constexpr float kStepIn = 0.88f;
    const float notches = Clamp(std::abs(wheel) / InputActionSet::kWheelStep, 1.0f, 3.0f);
    return zoom * std::pow(wheel > 0 ? kStepIn : 1 / kStepIn, notches);
}

float EaseZoom(float size, float zoom, float share) {
    constexpr float kCloseEnough = 0.01f;
    // Easing by shares comes ever closer without arriving, so the last hundredth is jumped.
    return std::abs(size - zoom) >= kCloseEnough ? Lerp(size, zoom, share) : zoom;
}

// With 5 frames x is 0.4 and decay about 0.67, which leaves about 94 percent of the distance after
// a call. It counts calls, not seconds.
Vec3 Follow(Vec3 position, Vec3 target, float smoothFrames) {
    const float x = 2 / smoothFrames;
    // A cheap stand-in for exp(-x).
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    return target + (position - target) * (1 + x) * decay;
}

}  // namespace CameraMaths

}  // namespace Orvessa::Keepwright
