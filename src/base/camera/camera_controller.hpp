// Drives the 2D camera of every view that shows a town.
#pragma once

#include <functional>
#include <vector>

#include "base/camera/camera_gestures.hpp"
#include "base/camera/tap_router.hpp"
#include "base/input/controls.hpp"
#include "core/log.hpp"
#include "engine/render/camera.hpp"
#include "stage/view_push.hpp"

namespace Orvessa::Keepwright {

class Building;

/// Gestures move `_root` and `_zoom`; the camera follows them smoothly, inside the grid's bounds.
/// A zoom is half the height in view, in world units. Screen points are pixels.
class CameraController : public Component {
public:
    static inline Handle<CameraController> instanse;
    /// Raised while the camera starts, once its least zoom is settled.
    static inline Signal<> initializing;
    /// The step that the running tap has reached, for the log of a failure.
    static inline std::string zarnClickStep;

    explicit CameraController(Handle<Camera> camera) : _camera(camera) {}

    /// 1 at the farthest zoom, and smaller closer in.
    float zoomScale() const { return _camera->orthographicSize / _zoomMax; }
    Vec3 CameraScreenPositionToWorldPosition(Vec2 position) const;
    /// Where a widget that follows a world point belongs in this frame.
    Vec2 WorldToScreen(Vec3 position) const;
    static bool IsScreenPointOverUI(Vec2 position);
    /// "name<parent" of the widget under the mouse, or "-".
    static std::string ZarnUiUnder();
    static bool ZarnTyping();

    void AdjustBounds();
    float ZarnZoom() const { return _zoom; }
    float ZarnZoomMax() const { return _zoomMax; }
    /// Lowers the least zoom when it must.
    void ZarnSetZoom(float zoom);
    /// 0 restores the scene's own.
    void ZarnSetZoomMax(float zoomMax);
    /// Goes as far as the bounds allow in a direction.
    void ZarnPanEdge(float dx, float dy, float zoom);
    void ZarnRecenter();
    /// Centres the view on a world point.
    void FocusCamera(Vec3 point, float zoom);
    /// Centres the view on a world point at once, as a film cuts.
    void CutTo(Vec3 point, float zoom);
    /// Shows at once what it would glide to.
    void Arrive();
    /// Shows the middle of the own town at once, after a fight elsewhere.
    void ComeHome(float zoom);

    /// Where the player sees by now what lay there when the pointer went down.
    Vec2 MeantAt(Vec2 pointer) const { return Stage::SeenNow(pointer, pushAtPress_); }
    /// A tap that the widgets do not hear of: it presses the selected building's buttons itself.
    void ScreenClickedAt(Vec2 position);
    /// Carries out a part of a tap. A failure is logged with the step that it had reached.
    static void Attempt(const std::function<void()>& part);
    /// A tap on empty ground; the second in quick succession toggles the view.
    void ZarnTap(Vec2 position);
    void ForgetTap() { zarnTapT = kNoTap; }
    /// Between the overview and a close-up of that point. `how` is for the log.
    void ZarnToggleView(Vec2 position, std::string_view how);
    /// Lets whatever a tap hit act on the selected building first.
    static Steps ZarnDeselectLater(Handle<Building> building);

    /// Before the buildings, whose widgets follow the view.
    int ExecutionOrder() const override { return -10; }

    const Handle<Camera> _camera;
    float _moveSmooth = 5;  ///< frames
    float _zoomSpeed = 5;   ///< zoom for each screen of finger distance
    float _zoomSmooth = 5;  ///< a second
    float _zoom = 5;
    float _zoomMax = 10;
    float _zoomMin = 1;
    Handle<Node> _root;  ///< the centre of the view

    Controls inputs;
    CameraGestures gestures{*this};
    bool isPlacingBuilding = false;    ///< drags move `Building::buildInstanse`
    bool isReplacingBuilding = false;  ///< the selected building has been taken up
    // The world points under two corners of the screen.
    Vec3 planDownLeft{0.0f};
    Vec3 planTopRight{0.0f};

private:
    static constexpr float kNoTap = -9;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void Start() override { Initialize(); }
    void Update() override;

    void Initialize();
    void ScreenClicked();
    void HandleTaps();
    void ReadWheel();
    void ReadZoomKey();
    /// Moves the view's centre to a world point while it zooms.
    void GlideTo(Vec3 point, float zoom);
    void FollowTarget();

    Handle<Node> _pivot;
    Handle<Node> _target;
    Vec3 behind_{0.0f};  ///< how far the view has still to go while it zooms
    Subscriber listening_;
    std::vector<Tap> taps_;
    // When the pointer last went down:
    bool pressedInRoom_ = false;
    Stage::ViewPush pushAtPress_;
    float zarnZoomMaxBase = -1;
    float zarnTapT = kNoTap;
    Vec2 zarnTapP{0.0f};
    LogQuota zarnWheelLog{12};
};

}  // namespace Orvessa::Keepwright
