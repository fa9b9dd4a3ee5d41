// The camera's taps, wheel and zoom key.
#include "base/building/building.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/camera/camera_maths.hpp"
#include "base/hooks.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/input_field.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kDoubleTapSeconds = 0.38f;
constexpr float kDoubleTapReach = 0.07f;  ///< of the screen's height
// Readings below this on both wheel sources count as rest. WheelZoom has no case for 0 and would
// turn it into one notch outwards, so ReadWheel has to stop it first.
constexpr float kWheelAtRest = 0.01f;

bool ViewToggles() {
    const std::optional<ZoomSettings> settings = BaseHooks::zoomSettings();
    return settings && settings->toggles && !Stage::room.isOpen;
}

}  // namespace

bool CameraController::IsScreenPointOverUI(Vec2 position) {
    return static_cast<bool>(EventSystem::TopHit(position));
}

std::string CameraController::ZarnUiUnder() {
    const Handle<Node> hit = EventSystem::TopHit(Input::MousePosition());
    if (!hit) {
        return "-";
    }
    return hit->Parent() ? hit->Name() + "<" + hit->Parent()->Name() : hit->Name();
}

bool CameraController::ZarnTyping() {
    const Handle<Node> selected = EventSystem::Selected();
    return selected && selected->Get<InputField>();
}

// Takes down what lies under the tap now; HandleTaps acts on it later, when a widget may have
// closed or changed the selection.
void CameraController::ScreenClicked() {
    taps_.push_back(Tap::At(inputs.Main().PointerPosition().value));
}

// The queue is emptied before the first tap is routed, so a tap added meanwhile waits for the next
// call. The try stands inside the loop so that a failing tap does not cost the ones after it.
void CameraController::HandleTaps() {
    for (const Tap& tap : std::exchange(taps_, {})) {
        zarnClickStep = "start";
        try {
            RouteTap(*this, tap);
        } catch (const std::exception& failure) {
            Log::Error("[ZARN] CLICK loi o buoc '{}': {} {} | {}", zarnClickStep,
                       TypeName(typeid(failure)), failure.what(), Log::StackTrace());
        }
    }
}

// Waits until the end of the next frame, so that the tapped widget can still work with the
// selected building. If another building is selected by then, or this one is gone, nothing
// happens.
Steps CameraController::ZarnDeselectLater(Handle<Building> building) {
    co_await NextFrame();
    co_await EndOfFrame();
    if (building && building == Building::selectedInstanse) {
        building->Deselected();
    }
}

void CameraController::ReadWheel() {
    const float action = inputs.Main().MouseScroll().value.y;
    const float raw = Input::Wheel().y;
    const bool isTurned = std::abs(action) > kWheelAtRest || std::abs(raw) > kWheelAtRest;
    if (!isTurned || Stage::room.isWar) {  // a war zooms by itself
        return;
    }
    // The raw wheel gives only its direction, as one full step; the action's value, where there is
    // one, also tells how far the wheel was turned.
    const float wheel =
        std::abs(action) > kWheelAtRest ? action : Sign(raw) * InputActionSet::kWheelStep;
    const bool overUi = EventSystem::IsPointerOverWidget();
    if (zarnWheelLog.Take()) {
        Log::Info("[ZOOM] nguon: inputsystem {} legacy {} mousePresent {} touch {}",
                  Format::Number(action, "0.0"), Format::Number(raw, "0.00"),
                  Format::Bool(!Platform().IsMobile()), Format::Bool(Platform().touchScreen));
        Log::Info("[ZOOM] wheel {} overUi {} ({}) zoom {} min {} max {}",
                  Format::Number(wheel, "0"), Format::Bool(overUi), ZarnUiUnder(),
                  Format::Number(_zoom, "0.00"), Format::Number(_zoomMin, "0.00"),
                  Format::Number(_zoomMax, "0.00"));
    }
    if (!overUi) {
        _zoom = CameraMaths::WheelZoom(_zoom, wheel);
    }
}

void CameraController::ReadZoomKey() {
    if (Input::Pressed(Key::Z) && ViewToggles() && !ZarnTyping() &&
        Stage::AnyShowing({Stage::View::Home, Stage::View::Battle})) {
        ZarnToggleView(Input::MousePosition(), "phim Z");
    }
}

// A tap that comes soon and near enough after the stored one toggles the view; otherwise it is
// stored as the first of a new pair. On a screen 1000 pixels high, near means within 70 pixels.
void CameraController::ZarnTap(Vec2 position) {
    if (!ViewToggles()) {
        return;
    }
    if (Time::Unscaled() - zarnTapT < kDoubleTapSeconds &&
        Distance(position, zarnTapP) < kDoubleTapReach * Screen::Size().y) {
        // Forgotten before the toggle, or a third quick tap could pair with the first and toggle
        // back.
        ForgetTap();
        ZarnToggleView(position, "cham 2 lan");
    } else {
        zarnTapT = Time::Unscaled();
        zarnTapP = position;
    }
}

void CameraController::ZarnToggleView(Vec2 position, std::string_view how) {
    const float closeUp =
        std::max(_zoomMin, BaseHooks::zoomSettings().value_or(ZoomSettings{}).closeZoom);
    // The halfway mark decides: with a close-up of 4 and a _zoomMax of 10, a zoom of 6 goes out to
    // 10 and one of 8 goes in to 4.
    const bool wasClose = _zoom < (_zoomMax + closeUp) / 2;
    if (!wasClose) {
        // Shifting the root by the tapped point's distance from the middle of the screen brings
        // that point to the middle. Zooming out keeps the centre.
        const Vec3 offCentre = CameraScreenPositionToWorldPosition(position) -
                               CameraScreenPositionToWorldPosition(Screen::Size() / 2.0f);
        _root->SetPosition(_root->Position() + offCentre);
    }
    _zoom = wasClose ? _zoomMax : closeUp;
    AdjustBounds();
    Log::Info("[ZOOMREAD] {} -> {} zoom {}", how, wasClose ? "BO CUC" : "CAN CANH",
              Format::Number(_zoom, "0.00"));
}

}  // namespace Orvessa::Keepwright
