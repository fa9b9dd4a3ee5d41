// How people get through the doors that lie on their way.
#pragma once

#include <map>

#include "home/doors/door.hpp"
#include "home/villagers/crowd.hpp"

namespace Orvessa::Keepwright {

/// How people go in and out of a building whose door moves.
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

/// How people get through the gates that lie across their path: in line, and one way at a time.
class Passages {
public:
    explicit Passages(std::vector<Door>& doors) : doors_(doors) {}

    /// Leads the path, from its next point on, through the middle of the first door on it.
    void Annotate(Civ& civ);
    /// True when they have to wait in this step, which may move them. Otherwise they walk on, at
    /// `pace` times their own.
    bool Hold(Crowd& crowd, Civ& civ, float& pace);

    /// They stand before a door, and must not step on before `Hold` lets them.
    bool IsAtDoor(const Civ& civ) const;
    void Drop(int walker) { plans.erase(walker); }
    /// Where their hands belong, while they push a door open.
    std::optional<HandReach> ReachOf(const Civ& civ) const;
    /// Their place in line and the side that they come from, in a word.
    std::string PlanTag(int walker) const;
    int Count() const { return static_cast<int>(plans.size()); }

private:
    struct Plan {
        int door = 0;
        int ci = 0;      ///< the doorway, among the points of the path
        Vec2 A{0.0f};    ///< before the door
        Vec2 B{0.0f};    ///< beyond it
        float side = 1;  ///< 1 for someone who comes from within, and -1 from outside
        float t = 0;     ///< waited before the shut door, first in line
        std::optional<float> waitT0{};
        bool entered = false;
        bool backoff = false;  ///< the leaves swing toward them
    };

    /// The door that the straight way crosses, if it does not start in it.
    const Door* FirstCrossed(Vec2 from, Vec2 to) const;
    static bool HasPassed(const Civ& civ, const Plan& plan, const Door& door);
    bool Approach(const Crowd& crowd, Civ& civ, Plan& plan, float& pace);
    bool WaitAtDoor(Crowd& crowd, Civ& civ, Plan& plan);
    bool MayStepIn(const Crowd& crowd, const Civ& civ, const Plan& plan) const;
    void OpenForFirst(Crowd& crowd, Plan& plan);

    std::vector<Door>& doors_;
    std::map<int, Plan> plans;  ///< by the walker's number
};

}  // namespace Orvessa::Keepwright
