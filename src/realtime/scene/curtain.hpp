// Hides what would show through a room, and brings it back.
#pragma once

#include <vector>

#include "engine/render/camera.hpp"
#include "engine/ui/canvas.hpp"

namespace Orvessa::Keepwright {

class MpCurtain {
public:
    /// Every camera but the room's. Call it again for those that appear later.
    void HideCameras(Handle<Camera> ofRoom);
    /// Every canvas but the room's, and those that speak to the player wherever he is.
    void HideCanvases(Handle<Node> ofRoom);
    /// What was hidden shows again.
    void Lift();

private:
    std::vector<Handle<Camera>> offCams_;
    std::vector<Handle<Canvas>> offCanvas_;
};

}  // namespace Orvessa::Keepwright
