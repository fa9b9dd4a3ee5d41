/*
 * Turns input into a wanted view of the town and eases the camera towards it. Gestures, wheel, key
 * and outside calls set the wanted centre in _root and the wanted zoom in _zoom; AdjustBounds
 * confines both to the grid, and the camera closes in on them frame by frame. Taps are queued as
 * input arrives and routed at the start of Update. The world points under two screen corners are
 * recorded at its end, and WorldToScreen answers from them until the next step. Arrive skips the
 * easing where the view must jump.
 */
#include "base/camera/camera_controller.hpp"

#include "base/building/building.hpp"
#include "base/camera/camera_gestures.hpp"
#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/frame.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/input_field.hpp"
#include "services/quality/quality_jump.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kDistanceFromGround = 50;

Rect BoundsOf(const BuildGrid& grid) {
    const Vec2 origin = grid.grid.origin;
    return Rect::Between(origin - Vec2(grid.left, grid.down), origin + Vec2(grid.right, grid.up));
}

Vec3 StartPoint(const BuildGrid& grid) {
    const Vec3 position = grid.GetNode()->Position();
    return {position.x, Lerp(grid.down, grid.up, 0.5f), position.z};
}

bool ViewToggles() {
    const std::optional<ZoomSettings> settings = BaseHooks::zoomSettings();
    return settings && settings->toggles && !Stage::room.isOpen;
}

}  // namespace

void CameraController::OnCreated() {
    instanse = this;
    _root = Node::Create("CameraHelper");
    _pivot = Node::Create("CameraPivot", _root);
    _target = Node::Create("CameraTarget", _pivot);
    _target->SetLocalPosition(-kForward * kDistanceFromGround);
    _camera->orthographic = true;
    _camera->nearPlane = 0;
}

void CameraController::OnEnabled() {
    const Controls::MainActions actions = inputs.Main();
    inputs.Enable();
    Frame::inputRead.Connect(&listening_, [this] { inputs.asset().Update(); });
    // Both are noted at the press, before the gesture starts, because the room may have closed or
    // the push may have changed by the time the click is performed.
    actions.Move().started.Connect(&listening_, [this](auto&) {
        pressedInRoom_ = Stage::room.isOpen;
        pushAtPress_ = Stage::viewPush;
        gestures.MoveStarted();
    });
    actions.Move().canceled.Connect(&listening_, [this](auto&) { gestures.MoveCanceled(); });
    actions.TouchZoom().started.Connect(&listening_, [this](auto&) { gestures.ZoomStarted(); });
    actions.TouchZoom().canceled.Connect(&listening_, [this](auto&) { gestures.ZoomCanceled(); });
    actions.PointerClick().performed.Connect(&listening_, [this](auto&) { ScreenClicked(); });
}

void CameraController::OnDisabled() {
    listening_.DisconnectAll();
    inputs.Disable();
}

void CameraController::Initialize() {
    _camera->nearPlane = 0.1f;
    _camera->farPlane = 2 * kDistanceFromGround;
    if (const std::optional<ZoomSettings> settings = BaseHooks::zoomSettings()) {
        // Settings can lower the least zoom but not raise it. This precedes the signal, whose
        // listeners are promised a settled value.
        _zoomMin = std::min(_zoomMin, settings->min);
    }
    initializing.Raise();
    ZarnRecenter();
    Arrive();
}

// Clears behind_ as well, or FollowTarget would go on easing out the offset of an earlier glide.
void CameraController::Arrive() {
    behind_ = Vec3(0.0f);
    _camera->GetNode()->SetPosition(_target->Position());
    _camera->orthographicSize = _zoom;
}

void CameraController::ComeHome(float zoom) {
    ZarnSetZoom(zoom);
    ZarnRecenter();
    Arrive();
}

// The order matters: input changes the wanted view, the bounds confine it and the camera moves.
// Only then are buildings dragged and the corners recorded, so that both use the view of this
// frame.
void CameraController::Update() {
    HandleTaps();
    ReadWheel();
    ReadZoomKey();
    gestures.MoveView();
    AdjustBounds();
    _camera->orthographicSize = CameraMaths::EaseZoom(_camera->orthographicSize, _zoom,
                                                      _zoomSmooth * Time::UnscaledDelta());
    FollowTarget();
    gestures.DragBuildings();
    planDownLeft = CameraScreenPositionToWorldPosition({0, 0});
    planTopRight = CameraScreenPositionToWorldPosition(Screen::Size());
}

// The eye stands at a followed point plus behind_. The point is eased by Follow, while behind_
// shrinks by the same share that EaseZoom gets, so a glide's pan keeps pace with its zoom. With
// _zoomSmooth at 5 and a frame of 0.02 seconds the share is 0.1, and an offset of 10 units becomes
// 9.
void CameraController::FollowTarget() {
    constexpr float kSameRotation = 0.999999f;
    const Handle<Node> eye = _camera->GetNode();
    const Vec3 followed = eye->Position() - behind_;
    behind_ *= 1 - Clamp01(_zoomSmooth * Time::UnscaledDelta());
    eye->SetPosition(behind_ + CameraMaths::Follow(followed, _target->Position(), _moveSmooth));
    if (glm::dot(eye->Rotation(), _target->Rotation()) <= kSameRotation) {
        eye->SetRotation(_target->Rotation());
    }
}

/// By the zoom's own curve, for the view would leap to its new centre first, and zoom only then.
void CameraController::GlideTo(Vec3 point, float zoom) {
    AdjustBounds();  // what follows a hero may have set the centre beyond them
    const Vec3 before = _root->Position();
    FocusCamera(point, zoom);
    AdjustBounds();
    // With the eye settled at x 2 and the centre moved to 6, behind_ becomes -4: the followed
    // point is already at 6 and the eye still at 2. It is measured after AdjustBounds, so that
    // only the distance the bounds allow is counted.
    behind_ += before - _root->Position();
}

// Writes the confined values back, so callers find the permitted centre and zoom right after the
// call. A battle zoom can tighten the maximum but not widen it.
void CameraController::AdjustBounds() {
    const Vec3 position = _root->Position();
    const float farthest = ZARN_QualityJump::BattleZoom().value_or(_zoomMax);
    const CameraMaths::Framing framing = CameraMaths::Confine(
        {.centre = position, .zoom = _zoom}, {.bounds = BoundsOf(*UI_Main::instanse->_grid),
                                              .zoomMin = _zoomMin,
                                              .zoomMax = std::min(_zoomMax, farthest),
                                              .aspect = _camera->Aspect()});
    _zoom = framing.zoom;
    _root->SetPosition({framing.centre, position.z});
}

// Reads the camera as it stands now, not the wanted _root and _zoom. With a size of 5 and an
// aspect of 2 the view is 20 by 10 units, so a point at three quarters of the width lies 5 units
// right of the centre.
Vec3 CameraController::CameraScreenPositionToWorldPosition(Vec2 position) const {
    const Handle<Node> eye = _camera->GetNode();
    const Vec2 view = Vec2(_camera->Aspect(), 1.0f) * _camera->orthographicSize * 2.0f;
    const Vec2 offset = (position / Screen::Size() - 0.5f) * view;
    return {Vec2(eye->Position() + eye->Right() * offset.x + eye->Up() * offset.y), 0.0f};
}

// Uses the corners that Update recorded. With corners at (-10, -5) and (10, 5) and a screen of
// 1000 by 500, the world point (5, 0) lands on (750, 250).
Vec2 CameraController::WorldToScreen(Vec3 position) const {
    const Vec2 view = planTopRight - planDownLeft;
    // Before the first frame step there is no view yet.
    if (view.x == 0 || view.y == 0) {
        return Vec2(0.0f);
    }
    return Vec2(position - planDownLeft) / view * Screen::Size();
}

void CameraController::ZarnSetZoom(float zoom) {
    _zoomMin = std::min(_zoomMin, zoom);
    _zoom = zoom;
}

void CameraController::ZarnSetZoomMax(float zoomMax) {
    // Kept once, before the first change: with a scene maximum of 10, setting 14, then 12, then 0
    // ends at 10 again.
    if (zarnZoomMaxBase < 0) {
        zarnZoomMaxBase = _zoomMax;
    }
    _zoomMax = zoomMax > 0 ? zoomMax : zarnZoomMaxBase;
}

// Overshoots and lets AdjustBounds pull the centre back, so (1, 0) ends at the right edge. The
// gestures must stop, or MoveView would set _root from its old base in the next frame.
void CameraController::ZarnPanEdge(float dx, float dy, float zoom) {
    constexpr float kBeyondAnyBounds = 100000;
    if (!_root) {
        return;
    }
    _zoom = zoom;
    _root->SetPosition(_root->Position() + Vec3(dx, dy, 0.0f) * kBeyondAnyBounds);
    gestures.Stop();
    AdjustBounds();
}

void CameraController::FocusCamera(Vec3 point, float zoom) {
    _zoom = zoom;
    _root->SetPosition({point.x, point.y, _root->Position().z});
}

// Confined before Arrive, or the cut would show a view outside the bounds and then slide back from
// it.
void CameraController::CutTo(Vec3 point, float zoom) {
    FocusCamera(point, zoom);
    AdjustBounds();
    Arrive();
}

void CameraController::ZarnRecenter() {
    if (!UI_Main::instanse || !UI_Main::instanse->_grid || !_root) {
        return;
    }
    _root->SetPosition(StartPoint(*UI_Main::instanse->_grid));
    gestures.Stop();
    AdjustBounds();
}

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

/// A press that leaves a room ends in the town, and means nothing there. Nor does the second half
/// of a double click whose first half has closed a window, or brought the buttons under it.
void CameraController::ScreenClicked() {
    zarnClickStep = "start";
    Tap tap = Tap::At(inputs.Main().PointerPosition().value);
    const bool endsDoubleClick = tap.isOnWidget ? EventSystem::EndsDoubleTap(tap.position)
                                                : EventSystem::EndsDoubleClick(tap.position);
    // The widgets were looked up at the true pointer above. From here on the tap counts where the
    // ground that was pressed is seen now.
    tap.position = MeantAt(tap.position);
    if (!pressedInRoom_ && !endsDoubleClick) {
        taps_.push_back(std::move(tap));
    }
}

void CameraController::HandleTaps() {
    // The queue is emptied before routing, so a tap queued meanwhile waits for the next frame and
    // cannot disturb this loop. Each tap has its own Attempt, so one that throws a std::exception
    // does not cost the others.
    for (const Tap& tap : std::exchange(taps_, {})) {
        Attempt([&] { RouteTap(*this, tap); });
    }
}

void CameraController::Attempt(const std::function<void()>& part) {
    try {
        part();
    } catch (const std::exception& failure) {
        Log::Error("[ZARN] CLICK loi o buoc '{}': {} {} | {}", zarnClickStep,
                   TypeName(typeid(failure)), failure.what(), Log::StackTrace());
    }
}

// Takes the position as it is given, without the double click test or MeantAt. A tap on the
// options is sent to the widget and is then routed as well.
void CameraController::ScreenClickedAt(Vec2 position) {
    const Tap tap = Tap::At(position);
    if (tap.isOnOptions) {
        SendEventUpward(EventSystem::TopHit(position), &ClickHandler::OnClick,
                        {.position = position});
    }
    RouteTap(*this, tap);
}

Steps CameraController::ZarnDeselectLater(Handle<Building> building) {
    co_await NextFrame();
    co_await EndOfFrame();
    // After the two waits the building may be gone, or the tap may have selected another one,
    // which must stay selected.
    if (building && building == Building::selectedInstanse) {
        building->Deselected();
    }
}

void CameraController::ReadWheel() {
    constexpr float kWheelAtRest = 0.01f;
    const float action = inputs.Main().MouseScroll().value.y;
    const float raw = Input::Wheel().y;
    const bool isTurned = std::abs(action) > kWheelAtRest || std::abs(raw) > kWheelAtRest;
    if (!isTurned || Stage::room.isWar) {  // a war zooms by itself
        return;
    }
    // The action's value comes first. The raw wheel stands in only while the action is at rest,
    // and then counts as one notch whatever its size.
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
        GlideTo(_root->Position(), CameraMaths::WheelZoom(_zoom, wheel));
    }
}

void CameraController::ReadZoomKey() {
    if (Input::Pressed(Key::Z) && ViewToggles() && !ZarnTyping() &&
        Stage::AnyShowing({Stage::View::Home, Stage::View::Battle})) {
        ZarnToggleView(Input::MousePosition(), "phim Z");
    }
}

void CameraController::ZarnTap(Vec2 position) {
    constexpr float kDoubleTapSeconds = 0.38f;
    constexpr float kDoubleTapReach = 0.07f;  // of the screen's height
    if (!ViewToggles()) {
        return;
    }
    // On a screen 1000 pixels high the second tap must land within 70 pixels of the first. One
    // that misses in time or place becomes the first of a new pair; a match is forgotten, so a
    // third tap does not toggle again.
    if (Time::Unscaled() - zarnTapT < kDoubleTapSeconds &&
        Distance(position, zarnTapP) < kDoubleTapReach * Screen::Size().y) {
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
    // The midpoint decides: with a maximum of 10 and a close-up of 4 it is 7, so the view goes out
    // from 6 and in from 8.
    const bool wasClose = _zoom < (_zoomMax + closeUp) / 2;
    const Vec3 meant = CameraScreenPositionToWorldPosition(Stage::viewPush.AtRest(position));
    GlideTo(wasClose ? _root->Position() : meant, wasClose ? _zoomMax : closeUp);
    if (gestures.IsPanning()) {
        gestures.HoldGround();  // or the hand would take the view back
    }
    Log::Info("[ZOOMREAD] {} -> {} zoom {}", how, wasClose ? "BO CUC" : "CAN CANH",
              Format::Number(_zoom, "0.00"));
}

}  // namespace Orvessa::Keepwright
