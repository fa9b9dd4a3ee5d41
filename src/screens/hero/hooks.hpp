// What the hero screens ask of other layers.
#pragma once

#include <string>

#include "core/hook.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright::HeroHooks {

struct LivePortrait {
    Handle<Node> parent;
    std::string name;
    std::string visual;
    Edges edges;
    /// Whose model to show while the player has no sect (`PreviewSectOverride`); empty: its own.
    std::string previewSect{};
};
/// Shows the 3D hero in a rectangle. False when it cannot, and a picture stands in.
inline Hook<bool(const LivePortrait&)> showLivePortrait{"screens.showLivePortrait"};

}  // namespace Orvessa::Keepwright::HeroHooks
