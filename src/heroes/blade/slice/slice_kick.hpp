// The short jolt of the main camera as the blade lands.
#pragma once

#include "engine/render/camera.hpp"

namespace Orvessa::Keepwright {

class SliceKick {
public:
    /// Against the way that the swing runs in the picture of the room's camera.
    void Start(const Camera& roomCamera, Vec3 at, Vec3 swingDir, float pixels);
    /// Moves the main camera for this frame's drawing only.
    void Tick(float seconds);

private:
    std::optional<float> slCamT_;  ///< its age, while it runs
    Vec3 slCamDir_{0};
    float slCamPx_ = 0;
};

}  // namespace Orvessa::Keepwright
