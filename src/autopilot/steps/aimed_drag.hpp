// A drag from a skill's button, which aims the skill at a point on the ground.
#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

struct AimedDrag {
    Vec2 direction{1, 0.3f};  ///< on the screen, of any length
    float reach = 0;          ///< a share of the longest drag
};

/// The one that aims at a building of the battle, however far that is.
AimedDrag DragTowards(int building);
/// Where the finger ends on the screen.
Vec2 EndOf(const AimedDrag& drag, Vec2 button);

}  // namespace Orvessa::Keepwright
