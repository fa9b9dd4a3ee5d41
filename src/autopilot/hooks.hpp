// What the phases ask of features that the game may lack.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/hook.hpp"

namespace Orvessa::Keepwright::AutopilotHooks {

/// How many goods the premium shop lists; nothing before its state has come.
inline Hook<std::optional<int>()> premiumGoods{"autopilot.premiumGoods"};
inline Hook<void()> closePremiumShop{"autopilot.closePremiumShop"};

struct FriendsPanel {
    std::function<void()> open{};
    std::function<bool()> isOpen{};
    std::function<int()> count{};  ///< of friends
    std::function<void(const std::string& name)> add{};
    std::function<void()> close{};
};
inline Hook<FriendsPanel()> friendsPanel{"autopilot.friendsPanel"};

}  // namespace Orvessa::Keepwright::AutopilotHooks
