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

/// A button of the navigation bar, which is hidden while it opens nothing. Asked once, at the
/// start.
struct Feature {
    Ref<Sprite> icon;
    Action open;
};
inline Hook<Feature()> forge{"screens.forge"};
inline Hook<Feature()> bank{"screens.bank"};

/// Enters the real-time world room of that key, without a bot. While it is empty, the newbie
/// quest is not offered, and the tower's floors have no fight button.
inline Hook<void(const std::string& roomKey)> enterWorldRoom{"screens.enterWorldRoom"};

}  // namespace Orvessa::Keepwright::HeroHooks
