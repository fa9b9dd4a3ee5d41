/*
 * Moves the view of a war by drag, wheel, pinch and minimap, and turns presses that were no drag
 * into orders. The view that counts is `KvView` of `MpBattlefield`: `Draw` copies it into `view_`,
 * input changes that, and `Follow` writes it back, so other layers can move the view through
 * `LookAt`. When the pointer goes up, `Lift` passes a tap or long press to `MpWarTaps::KvTap`.
 * That finds the ground under it, gathers what lies there, and calls the commander, the market or
 * the toast.
 */
#include "realtime/war/war_camera.hpp"

#include <algorithm>

#include "base/camera/camera_controller.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/ui/event_system.hpp"
#include "launch/device.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/minimap.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/hud/army_bar.hpp"
#include "realtime/war/hud/troop_market.hpp"
#include "realtime/war/hud/war_toast.hpp"
#include "realtime/war/village_targets.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_commander.hpp"
#include "services/language/wording.hpp"
#include "stage/view_push.hpp"

namespace Orvessa::Keepwright {
namespace {

// The war's own limit is put in force before the zoom is set. There must be a `CameraController`;
// `Draw` makes sure of that before it calls anything that zooms.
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

std::optional<MpPoint> MpWarCamera::GroundOf(Vec2 screen) const {
    const std::optional<Vec3> ground =
        lab.scene.GroundOf(screen, InRoom(KvView().value_or(MpPoint())));
    return ground ? std::optional(OnFloor(*ground)) : std::nullopt;
}

std::optional<Vec3> MpWarCamera::PointAt(Vec2 screen) const {
    return lab.scene.PointAt(screen, InRoom(KvView().value_or(MpPoint())));
}

/// Measured in the view at rest: or a map that shakes under blows would shake back while it is
/// held.
std::optional<Vec3> MpWarCamera::ViewWith(Vec3 place, Vec2 screen) const {
    const Stage::ViewPush& push = Stage::viewPush;
    // On a screen 800 wide, a place at x = 500 that should be at 450 gives 400 + 500 - 450 = 450.
    // What is seen 50 pixels right of the middle becomes the new middle, and the place moves 50 to
    // the left. The push is taken off before this sum and put back for `PointAt`, which works on
    // the screen as it is seen.
    const Vec2 lies = push.AtRest(Vec2(lab.scene.ScreenOf(place, 0)));
    return PointAt(push.AsSeen(Screen::Size() / 2.0f + lies - screen));
}

/// In a war, no press on the map is the hero's stick or locks his target.
bool MpWarCamera::TakesPress(const MpPointer& /*pointer*/) {
    return lab.Find<MpWar>()->kv;
}

void MpWarCamera::Draw(float dt) {
    constexpr float kMostAFrame = 0.2f;
    // A frame of 1.5 seconds counts as 0.2, so the time of a press grows only by what the player
    // could have noticed.
    clock_ += std::min(dt, kMostAFrame);
    // Everything below dereferences the map or the camera controller without asking again.
    if (!lab.Find<MpWar>()->land.kvG || !CameraController::instanse) {
        return;
    }
    view_.KvView = lab.Find<MpBattlefield>()->KvView;
    if (!view_.KvView) {
        LookAtHome();
    }
    if (!(ZARN_MpLab::TestAuto && ZARN_Device::TestMode() && TestDrives)) {
        KvCameraInput();
    }
}

// Without a plot the view stays empty, and `Draw` tries again in the next frame.
void MpWarCamera::LookAtHome() {
    const int plot = VillageTargets::OwnPlot(lab);
    if (plot >= 0) {
        // `view_.LookAtHome` gives the zoom and also sets `view_.KvView`, which the next line
        // needs.
        SetZoom(view_.LookAtHome(lab.Find<MpWar>()->land.kvG->Plots[plot].Ground()));
        LookAt(OnFloor(*view_.KvView));
    }
}

void MpWarCamera::KvCameraInput() {
    if (Pinch()) {
        // While two fingers are down no press is held, so `Lift` cannot make a tap of them.
        held_.reset();
        return;
    }
    if (const float turned = Input::Wheel().y; std::abs(turned) > 0.01f) {
        SetZoom(WarViewPoint::Wheel(CameraController::instanse->ZarnZoom(), turned));
    }
    const std::vector<MpPointer> pointers = MpPointer::OfFrame();
    if (!pointers.empty() && pointers.front().phase == TouchPhase::Canceled) {
        held_.reset();
    } else if (!pointers.empty()) {
        Follow(pointers.front());
    }
    // Comes after `Follow`, so that a release uses the position stored in this same frame.
    if (held_ && !Input::IsPointerDown()) {
        Lift();
    }
}

bool MpWarCamera::Pinch() {
    const std::span<const Touch> touches = Input::Touches();
    if (touches.size() < 2) {
        view_.EndPinch();
        return false;
    }
    // A finger may be replaced between two frames without the count ever falling below two. The
    // old pinch is ended here, so the new pair starts with its own distance.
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
    if (pointer.phase == TouchPhase::Began) {
        // Decided once, when the pointer goes down, and kept until the next press: a drag that
        // began on the map does not jump when it crosses the minimap. A press that begins on a
        // widget or on the minimap hands no place to `view_`.
        onMinimap_ = minimap.PlaceAt(screen).has_value();
        const bool isOnMap = !onMinimap_ && !pointer.BeginsOnWidget();
        view_.Press(screen, clock_, isOnMap ? PointAt(screen) : std::nullopt);
    }
    if (onMinimap_) {
        const std::optional<MpPoint> place = minimap.PlaceAt(screen);
        // A finger that slides off the minimap leaves the view where it was.
        view_.KvView = place ? std::optional(InRoom(*place)) : view_.KvView;
    } else {
        view_.Drag(screen, Platform().dpi, {map.bfL, map.bfW},
                   [this](Vec3 place, Vec2 point) { return ViewWith(place, point); });
    }
    // Without this, the next `Draw` would overwrite the moved view with the old one.
    lab.Find<MpBattlefield>()->KvView = view_.KvView;
    held_ = screen;
}

void MpWarCamera::Lift() {
    // `held_` must be set here, as `KvCameraInput` checks; emptying it makes each press end once.
    const Vec2 screen = *std::exchange(held_, std::nullopt);
    const bool armySelected = lab.Find<MpWar>()->armies.KvSelCount() > 0;
    const WarViewPoint::Release release = view_.Lift(clock_, armySelected);
    if (release != WarViewPoint::Release::Nothing) {
        lab.Find<MpWarTaps>()->KvTap(screen, release == WarViewPoint::Release::LongPress);
    }
}

// ---- Taps

void MpWarTaps::KvTap(Vec2 screen, bool isLong) {
    if (lab.Find<MpBattlefield>()->match.state.bfPhase == BfCodes::OVER) {
        return;
    }
    const std::optional<MpPoint> ground = lab.Find<MpWarCamera>()->GroundOf(screen);
    // A tap is dropped when it meets no ground or when something of the interface lies under it.
    if (!ground || EventSystem::TopHit(screen)) {
        return;
    }
    if (isLong) {
        MpWarCommander& commander = *lab.Find<MpWarCommander>();
        commander.KvCommand(commander.PlaceUnder(screen, *ground), /*append=*/true);
    } else {
        KvOnTap(*ground, screen);
    }
}

void MpWarTaps::KvOnTap(MpPoint point, Vec2 screen) {
    const MpWar& war = *lab.Find<MpWar>();
    const std::vector<WarTapGround::Building> buildings = VillageTargets::OwnOnMap(lab);
    const MpWarCommander& commander = *lab.Find<MpWarCommander>();
    const WarOverviewTail::Squad* squad = commander.SquadUnder(point);
    const MpPoint general = lab.hero.pred.Place();
    // The namespace is spelled out because the plain name would find this method itself.
    // `buildings`, `onName` and `onBuilding` all go by the order of `OwnOnMap`. The meaning is
    // judged by the bare ground point, while an order goes to `PlaceUnder`, so that a tap on the
    // face of a wall leads to the wall and not to the ground behind it.
    Follow(Keepwright::KvOnTap(point, war.armies, war.squads,
                               {.general = general,
                                .kvHeroSel = war.general.kvHeroSel,
                                .onGeneral = commander.Covers(general, point),
                                .onSquad = squad != nullptr && squad->own ? squad->sid : 0,
                                .buildings = buildings,
                                .onName = VillageTargets::OwnNamedAt(lab, screen),
                                .onBuilding = VillageTargets::OwnUnder(lab, screen)}),
           commander.PlaceUnder(screen, point));
}

void MpWarTaps::Follow(const WarTap& tap, MpPoint point) const {
    MpWar& war = *lab.Find<MpWar>();
    MpWarCommander& commander = *lab.Find<MpWarCommander>();
    switch (tap.meaning) {
        case WarTap::SelectGeneral:
            return commander.KvSelectHero(true);
        case WarTap::SelectArmy:
            // `tap.army` must name an army that exists, since the result of `Find` is dereferenced
            // for its name.
            war.armies.SelectOnly(tap.army);
            return lab.Find<MpWarToast>()->KvToast(
                Worded("Chọn {}", KvArmyName(*war.armies.Find(tap.army))));
        case WarTap::SendGeneral:
            return commander.KvHeroCommand(point);
        case WarTap::OpenShop:
            return lab.Find<MpTroopMarket>()->KvOpenBuy(tap.building);
        case WarTap::CloseShop:
            // Asked before `Close`, while it can still be told whether a shop was open. If none
            // was, the tap had nothing to close, and the player gets a hint instead.
            if (!lab.Find<MpTroopMarket>()->IsOpen()) {
                lab.Find<MpWarToast>()->KvToast(lab.Find<MpArmyBar>()->FirstStep());
            }
            return lab.Find<MpTroopMarket>()->Close();
        case WarTap::SendArmies:
            return commander.KvCommand(point, /*append=*/false);
    }
}

}  // namespace Orvessa::Keepwright
