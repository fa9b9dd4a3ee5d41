// What the sect of monks calls up, all in gold.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

/// Of glass, with golden bands. It stands on its mouth.
Bytes GlassBell();
/// Its blade runs up, and widens towards the tip.
Bytes GoldenSaber();
Bytes GoldenStaff();
/// Its face lies along -y, and its crown along +z.
Bytes LionHead();
/// Its fingers point up, and it faces +z.
Bytes GiantHand();
/// He stands, and looks along +z.
Bytes Arhat();
/// The same, with bones: he leaps ahead, and lands with both fists.
Bytes LeapingArhat();

}  // namespace Orvessa::Keepwright::Content
