// Stones that a blow throws up.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// They fly, tumble, come to rest and fade within 1.6 seconds, by themselves. `power` scales both
/// their speed and their size.
void SpawnRocks(Seq& fx, Vec3 at, int count, float power);

}  // namespace Orvessa::Keepwright::Skills
