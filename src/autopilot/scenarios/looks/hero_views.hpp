// The hero as it is posed for a picture.
#pragma once

#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {

/// A side from which the hero is pictured.
struct HeroView {
    const char* name;
    Vec2 direction;  ///< that the hero faces on the screen
};

/// When the figure's normal attack lands, in seconds from its start.
float BlowTime(const ZARN_Char3D& figure);

/// Plays a fixed skill's clip at the empty ground that lies in that direction of the screen.
void PlayAtGround(ZARN_Char3D& figure, int skill, Vec2 direction);

/// How many attacks and fixed skills have come to their contact, since the program began.
int ContactsShown();

}  // namespace Orvessa::Keepwright
