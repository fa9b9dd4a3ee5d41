#pragma once

#include "core/hook.hpp"
#include "data/kinds.hpp"
#include "engine/math/vectors.hpp"

/// What `services` asks of code that it cannot name.
namespace Orvessa::Keepwright::ServicesHooks {

/// The code of the player's sect, or in a replay of the hero who fights there; empty without one.
inline Hook<std::string()> heroSectCode{"services.heroSectCode"};
/// How many civilians walk the town.
inline Hook<int()> civilianCount{"services.civilianCount"};

}  // namespace Orvessa::Keepwright::ServicesHooks
