// The round buttons of a room's HUD, and the shade of one that is not ready.
#pragma once

#include <string>

#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

struct MpRoundLook {
    std::string name;
    Vec2 place{0.0f};  ///< of its middle, from the bottom right of the screen
    float size = 0;
    Color disc;
    Color ring;
};

/// Finds no presses by itself; see `MpLayer::PressButtonAt`.
Handle<LayoutRect> AddRoundButton(Handle<Node> safe, const MpRoundLook& look);

/// Its `fillAmount` is the share of the wait that is left.
Handle<Image> AddSweep(Handle<Node> button, float size);

}  // namespace Orvessa::Keepwright
