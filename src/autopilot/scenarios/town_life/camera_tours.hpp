#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "engine/render/camera.hpp"

namespace Orvessa::Keepwright {

class SideCamera {
public:
    SideCamera(Int2 pixels, LayerMask layers);
    ~SideCamera();
    SideCamera(const SideCamera&) = delete;

    /// Stands to the left of what is at `middle` and moves along `way`. `size` is half the height
    /// in view, in metres.
    void Film(Autopilot& run, Vec3 middle, Vec3 way, float size,
              const std::filesystem::path& file) const;

private:
    Handle<Camera> camera_;
};

/// The direction along the ground, or `otherwise` for what stands still.
Vec3 WayAlongGround(Vec3 move, Vec3 otherwise);

}  // namespace Orvessa::Keepwright
