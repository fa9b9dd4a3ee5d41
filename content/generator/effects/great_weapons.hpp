// What comes down on the enemies of the sects of fire and of the hammer.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

Bytes Meteor();
/// It stands on its mouth, and is taller than it is wide.
Bytes GreatBell();
/// Its point is up.
Bytes FireSpear();
/// Its handle runs up to the head.
Bytes DrumHammer();

}  // namespace Orvessa::Keepwright::Content
