// The vignette, and the dark band behind the top of the interface.
#pragma once

#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright {

/// Stretches its sprite over the main camera's view.
class ZARN_VsFollowCam : public Component {
public:
    Handle<SpriteRenderer> sr;
    float topBand = 0;  ///< the share of the screen's height that it covers; 0 for all of it

private:
    void LateUpdate() override;
};

struct ScreenShades {
    std::string_view prefix;  ///< of the nodes' names
    float vignette = 0;       ///< opacity
    float band = 0;           ///< opacity
    float bandHeight = 0;     ///< a share of the screen's
};

void AddScreenShades(Handle<Node> parent, const ScreenShades& shades);

}  // namespace Orvessa::Keepwright
