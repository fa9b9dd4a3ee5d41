// What the hero screens ask of other layers.
#pragma once

#include <string>

#include "core/hook.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright::HeroHooks {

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

}  // namespace Orvessa::Keepwright::HeroHooks
