/*
 * Moves and zooms the view of a war and tells taps from drags. The place looked at lives in
 * `MpBattlefield`; `Draw` copies it into `view_`, lets the input change it there, and `LookAt`
 * writes it back. A press runs from `Follow` to `Lift`, which hands a tap or long press on to
 * `MpWarTaps`. A pinch takes precedence over all of this.
 */
#include "realtime/war/control/war_camera.hpp"

#include "base/camera/camera_controller.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"
#include "launch/device.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/minimap.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "realtime/war/control/village_targets.hpp"
#include "realtime/war/control/war_taps.hpp"
#include "realtime/war/war.hpp"

namespace Orvessa::Keepwright {
namespace {

void SetZoom(float zoom) {
    CameraController::instanse->ZarnSetZoomMax(WarViewPoint::KV_ZOOM_MAX);
    CameraController::instanse->ZarnSetZoom(zoom);
}

}  // namespace

void MpWarCamera::LookAt(MpPoint place) {
    lab.Find<MpBattlefield>()->KvView = InRoom(place);
}

std::optional<MpPoint> MpWarCamera::KvView() const {
    const std::optional<Vec3> view = lab.Find<MpBattlefield>()->KvView;
    return view ? std::optional(OnFloor(*view)) : std::nullopt;
}

// Begins at the centre of the view, or the origin without one, and feeds each hit back in as the
// reference for the next. One miss ends the search with no result.
std::optional<MpPoint> MpWarCamera::GroundOf(Vec2 screen) const {
    constexpr int kSteps = 4;  // each comes nearer on hilly ground
    std::optional<Vec3> ground = InRoom(KvView().value_or(MpPoint()));
    for (int step = 0; step < kSteps && ground; ++step) {
        ground = lab.scene.GroundOf(screen, *ground);
    }
    return ground ? std::optional(OnFloor(*ground)) : std::nullopt;
}

/// In a war, no press on the map is the hero's stick or locks his target.
bool MpWarCamera::TakesPress(const MpPointer& /*pointer*/) {
    return lab.Find<MpWar>()->kv;
}

void MpWarCamera::Draw(float /*dt*/) {
    if (!lab.Find<MpWar>()->land.kvG || !CameraController::instanse) {
        return;
    }
    // Read afresh in each frame, because `LookAt` can be called from outside and would otherwise
    // be overwritten by an old place.
    view_.KvView = KvView();
    if (!view_.KvView) {
        LookAtHome();
    }
    // The player's input is left out only when all three test conditions hold.
    if (!(ZARN_MpLab::TestAuto && ZARN_Device::TestMode() && TestDrives)) {
        KvCameraInput();
    }
}

void MpWarCamera::LookAtHome() {
    const int plot = VillageTargets::OwnPlot(lab);
    // Without a plot of his own the view stays unset, and the next frame tries again.
    if (plot >= 0) {
        SetZoom(view_.LookAtHome(lab.Find<MpWar>()->land.kvG->Plots[plot].Ground()));
        LookAt(*view_.KvView);
    }
}

void MpWarCamera::KvCameraInput() {
    // Forgetting the held pointer keeps two fingers that leave together from ending in `Lift` as a
    // tap.
    if (Pinch()) {
        held_.reset();
        return;
    }
    const float turned = Input::Wheel().y;
    if (turned != 0.0f && !EventSystem::IsPointerOverWidget()) {
        SetZoom(WarViewPoint::Wheel(CameraController::instanse->ZarnZoom(), turned));
    }
    const std::vector<MpPointer> pointers = MpPointer::OfFrame();
    if (!pointers.empty()) {
        Follow(pointers.front());
    }
    // Runs after `Follow`, so the last position counts. A pointer that vanishes without a closing
    // phase is lifted too, at the last place held.
    if (held_ && (pointers.empty() || pointers.front().IsOver())) {
        Lift();
    }
}

bool MpWarCamera::Pinch() {
    const std::span<const Touch> touches = Input::Touches();
    if (touches.size() < 2) {
        view_.EndPinch();
        return false;
    }
    // A new second finger starts a new measure; compared with the distance of an earlier pair, the
    // zoom would jump.
    if (touches[1].phase == TouchPhase::Began) {
        view_.EndPinch();
    }
    const float apart = glm::distance(touches[0].position, touches[1].position);
    SetZoom(view_.Pinch(CameraController::instanse->ZarnZoom(), apart));
    return true;
}

void MpWarCamera::Follow(const MpPointer& pointer) {
    const BfMap& map = lab.Find<MpBattlefield>()->match.map;
    const MpMinimap& minimap = *lab.Find<MpMinimap>();
    const Vec2 screen = pointer.position;
    // Where the press begins decides for its whole length: one begun on the minimap never drags
    // the map, even when it slides off. `view_` also learns whether it began clear of minimap and
    // widgets.
    if (pointer.phase == TouchPhase::Began) {
        const int id = pointer.id == MpPointer::kMouse ? kMousePointer : pointer.id;
        onMinimap_ = minimap.PlaceAt(screen).has_value();
        view_.Press(screen, Time::Unscaled(), !onMinimap_ && !EventSystem::IsPointerOverWidget(id));
    }
    if (onMinimap_) {
        const std::optional<MpPoint> place = minimap.PlaceAt(screen);
        // Outside the minimap there is no place, and the last view is kept.
        view_.KvView = place ? place : view_.KvView;
    } else {
        view_.Drag(screen, Platform().dpi, {map.bfL, map.bfW},
                   [this](Vec2 point) { return GroundOf(point); });
    }
    if (view_.KvView) {
        LookAt(*view_.KvView);
    }
    held_ = screen;
}

void MpWarCamera::Lift() {
    // Needs `held_` to be set, as `KvCameraInput` checks. Emptying it here makes each press end
    // once.
    const Vec2 screen = *std::exchange(held_, std::nullopt);
    const bool armySelected = lab.Find<MpWar>()->armies.KvSelCount() > 0;
    const WarViewPoint::Release release = view_.Lift(Time::Unscaled(), armySelected);
    if (release != WarViewPoint::Release::Nothing) {
        lab.Find<MpWarTaps>()->KvTap(screen, release == WarViewPoint::Release::LongPress);
    }
}

}  // namespace Orvessa::Keepwright
