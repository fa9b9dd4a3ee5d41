// The doors and gates of the 3D town that really open. See docs/home.md.
#pragma once

#include <map>

#include "home/doors/passages.hpp"
#include "home/villagers/crowd.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// How walkers keep out of each other's way.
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

/// All moving doors of one town, and those who wait at them. It needs no scene: `DoorLeaves` shows
/// how far each door stands open.
class ZARN_ActionWorld {
public:
    static constexpr OnWhenOne On{"-zarnaw01"};

    ZARN_ActionWorld() = default;
    ZARN_ActionWorld(const ZARN_ActionWorld&) = delete;
    ZARN_ActionWorld& operator=(const ZARN_ActionWorld&) = delete;

    /// Adds a door and numbers it.
    Door& Add(Door door);
    /// Of a building; null when its door does not move.
    Door* DoorOf(const SitePtr& building);
    /// The grid, with the cells of those doors blocked that are locked to the role.
    CityGrid GridFor(CityGrid grid, std::string_view role) const;

    /// The point itself, or the nearest one that is in nobody's way through a door.
    Vec2 Beside(Vec2 point) const;

    /// Moves every door. Call it before people think and walk.
    void Tick(const Crowd& crowd);

    // ---- For walkers. One step each.

    /// True once they are in, and at once where no door moves.
    bool EnterBuilding(Crowd& crowd, Civ& civ, const SitePtr& building);
    bool ExitBuilding(Crowd& crowd, Civ& civ, const SitePtr& building);
    /// They have a new path.
    void Annotate(Civ& civ) { passages.Annotate(civ); }
    /// True when they have to wait; otherwise they walk on at `pace` times their own.
    bool Hold(Crowd& crowd, Civ& civ, float& pace);
    bool IsAtDoor(const Civ& civ) const { return passages.IsAtDoor(civ); }
    /// They go elsewhere, or nowhere any more, and nobody is to wait for them.
    void Drop(Civ& civ);
    /// Where their hands belong, while they work a door.
    std::optional<HandReach> ReachOf(const Civ& civ) const;

    /// Every door with its counts, in one line.
    std::string Stat() const;

    std::vector<Door> Doors{};
    Crowding crowding{};

private:
    void CheckCrossing(const Crowd& crowd, Door& door);

    Thresholds thresholds{};
    Passages passages{Doors};
};

}  // namespace Orvessa::Keepwright
