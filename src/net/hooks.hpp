// What the network client asks of others.
#pragma once

#include "core/hook.hpp"
#include "net/settings.hpp"

namespace Orvessa::Keepwright::NetHooks {

/// At each connect: may replace the host and port of the settings with the player's own.
inline Hook<void(Orvessa::Tidewire::Client::Settings& address)> chooseServer{"net.chooseServer"};

}  // namespace Orvessa::Keepwright::NetHooks
