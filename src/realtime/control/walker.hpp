// Leads a hero round the obstacles of a room.
#pragma once

#include "sim/rooms/mp_grid.hpp"

namespace Orvessa::Keepwright {

/// Whoever steers a hero has one of his own, and tells it in each frame where the hero is to go. He
/// also keeps what it remembers: the time from which it looks for its way anew, and where to walk
/// next.
struct MpWalker {
    float& pathT;  ///< unscaled
    MpPoint& wp;
    float seconds = 0.0f;  ///< after which it looks for its way anew
    int frames = 0;        ///< unless 0, it does so in each frame whose number they divide, too

    /// It would look for a way in this frame.
    bool IsDue(MpPoint own) const;

    /// How the stick is pushed; straight ahead without a grid. A way round an obstacle ends within
    /// `reach` of the goal.
    Vec2 Towards(const ZarnMpGrid* grid, MpPoint own, MpPoint goal, int team, float reach = 0.0f);
};

}  // namespace Orvessa::Keepwright
