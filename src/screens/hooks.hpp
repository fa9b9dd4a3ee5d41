// What the screens ask of the modules above them.
#pragma once

#include <string>

#include "core/hook.hpp"
#include "engine/ui/layout_rect.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace ClanHooks {

/// False when the guild-war screen is switched off: the war button then opens the clan war.
inline Hook<bool()> openGuildWar{"screens.openGuildWar"};

}  // namespace ClanHooks

namespace HeroHooks {

/// A button of the navigation bar. Asked once, at the start.
struct Feature {
    Ref<Sprite> icon;
    Action open;
};
inline Hook<Feature()> forge{"screens.forge"};
inline Hook<Feature()> bank{"screens.bank"};

/// Enters the real-time world room of that key, without a bot.
inline Hook<void(const std::string& roomKey)> enterWorldRoom{"screens.enterWorldRoom"};

/// Opens the forge on an item, or on none for 0.
inline Hook<void(std::int64_t itemId)> openForge{"screens.openForge"};
inline Hook<bool()> marketIsOpen{"screens.marketIsOpen"};
/// What waits for the player at the market, in a word short enough for a mark. Empty: nothing.
inline Hook<std::string()> marketCalls{"screens.marketCalls"};

}  // namespace HeroHooks

namespace SettingsHooks {

/// Adds the row of the decoration trees above the music button, unless it is there.
inline Hook<void(Handle<LayoutRect> musicButton)> ensureTreeRow{"screens.ensureTreeRow"};

}  // namespace SettingsHooks
}  // namespace Orvessa::Keepwright
