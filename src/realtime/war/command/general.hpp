// The own hero as the general of the war: the way on which the player has sent him.
#pragma once

#include <vector>

#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright {

class WarGeneral {
public:
    bool kvHeroSel = false;          ///< taps on the ground send him
    std::vector<MpPoint> kvHeroWay;  ///< what is left of it

    /// A null map has no water.
    void KvHeroCommand(const WarMap* map, MpPoint from, MpPoint to);

    struct Now {
        MpPoint at;
        MpPoint joy;  ///< the stick, as the player holds it
        bool alive = true;
        bool fights = false;  ///< by himself, with an enemy who is near
    };
    struct Steering {
        MpPoint joy;         ///< what the server is to get
        bool mvHas = false;  ///< he is on his way
    };
    /// At each tick of the input. A stick in use goes before the way, which waits.
    Steering KvHeroSteer(const Now& now);

private:
    void DropReached(MpPoint at);
};

}  // namespace Orvessa::Keepwright
