// A hero of the battlefield played by the server: it presses the same keys as a person.
#pragma once

#include "server/battlefield/orders.hpp"
#include "server/battlefield/ways.hpp"
#include "server/rooms/detour.hpp"

namespace Orvessa::Keepwright::Server {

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
