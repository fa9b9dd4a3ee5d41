// How walkers keep out of each other's way.
#pragma once

#include <map>

#include "home/villagers/crowd.hpp"

namespace Orvessa::Keepwright {

class Crowding {
public:
    /// How much of their pace someone can keep, 0..1, for those ahead. Whoever has stood still for
    /// long steps aside.
    float Yield(const Crowd& crowd, Civ& civ);

    /// Counts those near a point who stand in each other. `planOf` describes someone for the log.
    void CountPile(const Crowd& crowd, Vec2 point,
                   const std::function<std::string(int walker)>& planOf);

    // Frames since the start.
    int PileFrames = 0;    ///< in which two were in one place
    int YieldFrames = 0;   ///< in which someone slowed for another,
    int YieldUnstick = 0;  ///< or stepped aside

private:
    std::map<int, float> stuck;  ///< seconds, by the walker's number
};

}  // namespace Orvessa::Keepwright
