#pragma once

#include <string_view>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// The lasting aura of a hero of that sect who heals those around him. False unless it is one of
/// the two sects that have one, and he has a 3D figure.
bool StartSectAura(Handle<Node> hero, std::string_view sect);

}  // namespace Orvessa::Keepwright
