// Saves the drawing of what a full-screen cover hides.
#pragma once

#include <optional>

#include "core/signal.hpp"
#include "engine/render/camera.hpp"

namespace Orvessa::Keepwright {

/// While it exists, the cameras of the screen see nothing.
class BlindCameras : public Subscriber {
public:
    BlindCameras() {
        Camera::preCull.Connect(this, [this](Camera& camera) {
            if (!camera.target && camera.layers != 0) {
                hidden_ = std::exchange(camera.layers, LayerMask{0});
            }
        });
        Camera::postRender.Connect(this, [this](Camera& camera) {
            if (hidden_) {
                camera.layers = *std::exchange(hidden_, std::nullopt);
            }
        });
    }

private:
    std::optional<LayerMask> hidden_;  ///< those of the camera that is being drawn
};

}  // namespace Orvessa::Keepwright
