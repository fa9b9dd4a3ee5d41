// Frozen pictures that a fast hero leaves behind.
#pragma once

#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright::Skills {

struct AfterImage {
    float alpha = 1;
    float life = 1;
    float grow = 0;   ///< by what share of its size
    float drift = 0;  ///< to the right, in sizes of the hero's picture
};

/// It stands just behind the hero, and fades. When ten show already, there is no more.
void SpawnGhost(ZARN_Char3D& hero, const AfterImage& look);

}  // namespace Orvessa::Keepwright::Skills
