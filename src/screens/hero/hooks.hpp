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
/// The pre-rendered portrait of the player's route, if there is one.
inline Hook<Ref<Sprite>()> routePortrait{"screens.routePortrait"};
/// The icon of the 3D hero's own gear, by item key.
inline Hook<Ref<Sprite>(const std::string& key)> modItemIcon{"screens.modItemIcon"};
/// The tier, "LOW" to "TOP", of the weapon that the 3D hero holds with that visual.
inline Hook<std::string(const std::string& visual)> weaponTierOf{"screens.weaponTierOf"};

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
/// A scenario drives the room client, so reward notices need not wait for its end.
inline Hook<bool()> roomIsAutomated{"screens.roomIsAutomated"};

/// Opens the forge on an item, or on none for 0. While it is empty, the gear screen has no button
/// for it.
inline Hook<void(std::int64_t itemId)> openForge{"screens.openForge"};
inline Hook<bool()> marketIsOpen{"screens.marketIsOpen"};

}  // namespace Orvessa::Keepwright::HeroHooks
