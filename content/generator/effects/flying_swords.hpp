// The swords of the sects that fight with flying ones, and the great hand that points.
#pragma once

#include "core/bytes.hpp"

namespace Orvessa::Keepwright::Content {

Bytes QiSword();  ///< points up
// These point down.
Bytes StraightSword();
Bytes BroadSword();
Bytes JadeSword();
Bytes WingedSword();

/// A fist with its first finger stretched out along +z, the back of the hand up.
Bytes PointingHand();

}  // namespace Orvessa::Keepwright::Content
