// The apparitions that skills call up.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

/// She swings a sword, and looks along +z.
Bytes IceFairy();
/// She looks along +x, and sprinkles water with a branch in her right hand.
Bytes GoddessOfMercy();

}  // namespace Orvessa::Keepwright::Content
