// What a press or a pinch on the town does: pan, zoom, or drag a building.
#pragma once

#include "engine/math/rect.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

class CameraController;

class CameraGestures {
public:
    explicit CameraGestures(CameraController& camera) : camera_(camera) {}

    void MoveStarted();
    void MoveCanceled();
    void ZoomStarted();
    void ZoomCanceled() { _zooming = false; }
    /// Begins a pan, from where the view is heading.
    void HoldGround();
    /// Ends a pan and a pinch.
    void Stop();
    /// Since a press on the ground, even if the pointer has not moved yet.
    bool IsPanning() const { return _moving; }

    // The two halves of a frame: before and after the camera has moved.
    void MoveView();
    void DragBuildings();

private:
    bool GrabBuilding();
    /// A click moves nothing, though the view may glide on under it.
    bool HasPulled();
    Vec2 Pointer() const;
    /// In shares of the screen's sides.
    float FingerDistance() const;

    CameraController& camera_;

    bool _moving = false;
    Vec3 _moveRootBasePosition{0.0f};
    Vec2 _moveInputBaseScreenPosition{0.0f};
    Vec2 _moveBaseDirection{0.0f};  ///< world units a pixel

    bool _zooming = false;
    Vec2 _zoomPositionOnScreen{0.0f};
    Vec3 _zoomPositionInWorld{0.0f};
    float _zoomBaseValue = 0;
    float _zoomBaseDistance = 0;

    Vec2 _grabbedAt{0.0f};
    bool _hasPulled = false;
    bool _movingBuilding = false;  ///< the building being placed is dragged
    Vec3 _buildBasePosition{0.0f};
    bool _replacingBuilding = false;  ///< the selected building is dragged
    Vec3 _replaceBasePosition{0.0f};
};

/// The sums of the town camera, apart from any scene.
namespace CameraMaths {

/// What the camera shows, or is heading for.
struct Framing {
    Vec2 centre{0.0f};
    float zoom = 0;  ///< half the height in view, in world units
};

struct Limits {
    Rect bounds;
    float zoomMin = 0;
    float zoomMax = 0;
    float aspect = 1;
};

/// The nearest framing that shows nothing beyond the bounds.
Framing Confine(Framing wanted, const Limits& limits);

/// The zoom after a turn of the wheel; 120 is one notch towards the town.
float WheelZoom(float zoom, float wheel);

/// One frame of the zoom's easing; `share` is the part of the gap that it closes.
float EaseZoom(float size, float zoom, float share);

/// One frame of a critically damped follow that takes about `smoothFrames`.
Vec3 Follow(Vec3 position, Vec3 target, float smoothFrames);

}  // namespace CameraMaths

}  // namespace Orvessa::Keepwright
