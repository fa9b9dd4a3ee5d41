// How people go in and out of a building whose door moves.
#pragma once

#include <map>

#include "home/doors/door.hpp"
#include "home/villagers/crowd.hpp"

namespace Orvessa::Keepwright {

class Thresholds {
public:
    // One step. True once they are in, or out.

    bool EnterBuilding(Crowd& crowd, Civ& civ, Door& door);
    /// They stay hidden while they wait inside.
    bool ExitBuilding(Crowd& crowd, Civ& civ, Door& door);

    /// Ends the trip of someone who is to go elsewhere.
    void Drop(Civ& civ);
    /// Where their hand belongs, while they pull the door open.
    std::optional<HandReach> ReachOf(const Civ& civ, const std::vector<Door>& doors) const;

private:
    struct Trip {
        int door = 0;
        bool goesIn = true;
        bool walks = false;  ///< through the doorway
        float t = 0;         ///< waited before the shut door, first in line
        Vec2 from{0.0f};
    };

    Trip& TripOf(const Civ& civ, Door& door, bool goesIn);
    /// The first in line pushes the door open. True when there is room to step in.
    static bool StepUp(Crowd& crowd, const Civ& civ, Door& door, Trip& trip, float patience);
    /// True once they are there.
    bool WalkTo(const Crowd& crowd, Civ& civ, Door& door, Vec2 target);

    std::map<int, Trip> trips;  ///< by the walker's number
};

/// The noise of a door that starts to move.
void Creak(Crowd& crowd, const Door& door);

/// Turns someone toward a point, a little in each step.
void TurnToward(Civ& civ, Vec2 point, float seconds);

}  // namespace Orvessa::Keepwright
