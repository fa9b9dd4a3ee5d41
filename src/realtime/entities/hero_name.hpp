// What a hero of a room is called.
#pragma once

#include <string>

#include "realtime/entities/entity.hpp"

namespace Orvessa::Keepwright {

/// In rich text. Whoever has no name is called by the sect.
std::string BfName(const Ent& hero);

}  // namespace Orvessa::Keepwright
