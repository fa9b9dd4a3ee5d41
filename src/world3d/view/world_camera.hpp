#pragma once

#include "engine/render/camera.hpp"
#include "world3d/mapping.hpp"

namespace Orvessa::Keepwright {

/// Adds the camera that draws the 3D world, just before the main camera draws the 2D view on top.
/// Its view matrix holds the mapping, so it sees each point where the main camera sees that
/// point's 2D image. Its node is never turned: directions come from `Camera::View`.
class WorldCamera : public Component {
public:
    Handle<Camera> GetCamera() const { return cam3; }

    /// Stops the main camera from wiping the picture, and from seeing the 3D layers.
    void TakeMain();
    /// Lets it clear as it did. The 3D layers stay hidden from it.
    void ReleaseMain();

    /// False when the main camera has a perspective, which cannot be followed.
    bool SyncCamera(const WorldMapping& mapping) const;

private:
    void OnCreated() override;
    void PreR(Camera& camera);
    void PostR(Camera& camera);

    Handle<Camera> cam3;
    Handle<Camera> taken_;
    CameraClear mainClear = CameraClear::Color;
};

}  // namespace Orvessa::Keepwright
