// What a press or a pinch on the town does: pan, zoom, or drag a building.
#pragma once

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
    /// Ends a pan and a pinch.
    void Stop();
    /// Since a press on the ground, even if the pointer has not moved yet.
    bool IsPanning() const { return _moving; }

    // The two halves of a frame: before and after the camera has moved.
    void MoveView();
    void DragBuildings();

private:
    bool GrabBuilding();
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

    bool _movingBuilding = false;  ///< the building being placed is dragged
    Vec3 _buildBasePosition{0.0f};
    bool _replacingBuilding = false;  ///< the selected building is dragged
    Vec3 _replaceBasePosition{0.0f};
};

}  // namespace Orvessa::Keepwright
