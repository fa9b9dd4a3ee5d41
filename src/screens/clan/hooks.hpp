// What the clan screen asks of the modules above it.
#pragma once

#include "core/hook.hpp"

namespace Orvessa::Keepwright::ClanHooks {

/// False when the guild-war screen is switched off: the war button then opens the clan war.
inline Hook<bool()> openGuildWar{"screens.openGuildWar"};

}  // namespace Orvessa::Keepwright::ClanHooks
