#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// The lasting aura of a hero who heals those around him. False unless his is one of the two sects
/// that have one, and he has a 3D figure.
bool StartSectAura(Handle<Node> hero);

}  // namespace Orvessa::Keepwright
