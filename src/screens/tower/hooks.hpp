// What the tower asks of the real-time rooms.
#pragma once

#include <string>

#include "core/hook.hpp"

namespace Orvessa::Keepwright::TowerHooks {

/// Joins the world room of that key, without a bot. While empty, floors have no fight button.
inline Hook<void(const std::string& roomKey)> enterFloor{"screens.enterTowerFloor"};

}  // namespace Orvessa::Keepwright::TowerHooks
