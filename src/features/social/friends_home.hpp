#pragma once

#include "engine/scene/handle.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Puts the button of the friends list beside the chat's, on the home screen.
void BuildFriendsButton();

}  // namespace Orvessa::Keepwright
