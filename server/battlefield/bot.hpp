// A hero of the battlefield played by the server: it presses the same keys as a person.
#pragma once

#include <map>

#include "server/battlefield/orders.hpp"
#include "server/rooms/bot.hpp"
#include "sim/rooms/mp_grid.hpp"

namespace Orvessa::Keepwright::Server {

/// The ways over the battlefield, searched once for all who go to a place.
class BfWays {
public:
    /// Where to walk next, in a straight line. `to` itself when it is in sight or out of reach.
    MpPoint Next(const ZarnMpGrid& grid, MpPoint from, MpPoint to, int team);
    /// A gate has fallen.
    void Forget() { charts_.clear(); }

private:
    /// How many cells away the goal is, for each cell.
    struct Chart {
        std::vector<std::uint16_t> steps;
        int lastUse = 0;
    };

    const Chart& ChartTo(const ZarnMpGrid& grid, MpPoint goal, int team);

    std::map<std::pair<int, int>, Chart> charts_;  ///< by team, and by the goal's neighbourhood
    int uses_ = 0;
};

class BfBot {
public:
    /// The controls of one tick.
    ZarnMpCore::Input Think(const BfView& view, Field& field, BfWays& ways, RoomHero& hero);

private:
    std::uint8_t ItemsFor(const BfView& view, const Field& field, RoomHero& hero) const;
    std::optional<MpPoint> AwayFromSlam(const BfView& view, const RoomHero& hero) const;
    MpPoint WayTo(Field& field, BfWays& ways, const RoomHero& hero, MpPoint target);

    BfOrder order_;
    int orderTicks_ = 0;  ///< until it asks for another
    MpPoint target_;      ///< of the way that it is on
    MpPoint waypoint_;
    int waypointTicks_ = 0;  ///< until it looks for its way again
    Detour detour_;
};

}  // namespace Orvessa::Keepwright::Server
