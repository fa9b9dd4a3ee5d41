// Where the player has sent squads. The server knows of each only the next point of its way.
#pragma once

#include <map>
#include <span>

#include "data/kinds.hpp"
#include "net/wire/rooms/war.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/war/command/formation.hpp"
#include "realtime/war/command/squads.hpp"
#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright {

using WarCart = WarCartsTail::Cart;

/// An enemy at whom an order is aimed.
struct WarTarget {
    MpPoint at;
    float rad = 0.0f;             ///< metres, of the ring that marks it
    std::optional<WarCart> cart;  ///< it is one
    std::optional<int> squad;     ///< its number, if it is one
};

/// Where that cart is by now; null once it is gone.
const WarCart* KvFindCart(std::span<const WarCart> kvCarts, const WarCart& cart);

/// A building that stands in an enemy's village.
struct WarEnemyBuilding {
    MpPoint at;
    Data::BuildingID id{};
};

/// The order of one squad.
struct KvOrd {
    MpPoint to;
    float t = 0.0f;               ///< seconds for which it is shown and remembered
    std::vector<MpPoint> way;     ///< what is left of it; the server is told of the first
    double toldMs = 0.0;          ///< when; infinite while it could not be
    std::optional<WarCart> cart;  ///< that the squad is to rob, where the server was told it is
    bool holds = false;           ///< it is no attack

    /// What the server has to know of it by now.
    WarMarch NextMarch(int sid) const { return {.sid = sid, .to = way.front(), .holds = holds}; }
    /// An order is seen for a while, and then only while its army is selected.
    bool Shows(bool selected) const;
};

class WarOrders {
public:
    std::map<int, KvOrd> kvOrd;  ///< by squad

    /// Sends a squad there, or has it go on to there. Gives what the server must be told now. A
    /// null map has no water.
    std::optional<WarMarch> KvOrder(const WarSquads& squads, const WarMap* map, WarSlot slot,
                                    bool append);
    void NoteTold(const WarMarch& march, double ms);
    /// The points of which the server was told later than that, or not at all.
    std::vector<WarMarch> ToldAfter(double ms) const;
    /// Once a frame. Gives the next points of squads that have reached one, or never will, and of
    /// those whose cart has driven on.
    std::vector<WarMarch> KvSelTick(const WarSquads& squads, float seconds,
                                    std::span<const WarCart> kvCarts = {});

    /// The way of a squad from there, with a point every 4 m for the ground's shape.
    void PathOf(int sid, MpPoint from, std::vector<MpPoint>& points) const;

private:
    static bool FollowCart(KvOrd& order, const WarOwnSquad& squad,
                           std::span<const WarCart> kvCarts);
    static bool IsOver(const KvOrd& order, const WarOwnSquad& squad);
};

/// What lies on the map besides squads.
struct WarSurroundings {
    const WarMap* map = nullptr;  ///< without it, there is no water
    MpPoint size;
    int team = 0;  ///< the player's
    const std::map<int, BfB>& structures;
    std::span<const WarEnemyBuilding> buildings;
    std::span<const WarCart> carts;  ///< of both sides
};

/// What lies round a point: squads and carts within 6 m, structures within 4 m of their edge and
/// buildings within 3 m.
std::optional<WarTarget> KvEnemyAt(MpPoint point, const WarSurroundings& field,
                                   const WarSquads& squads);

struct WarCommanded {
    std::vector<WarMarch> marches;   ///< for the server
    std::optional<WarTarget> enemy;  ///< at whom the order is aimed
    MpPoint at;
    std::string told;  ///< to the player; empty when nobody could be sent
};

/// Sends all selected armies to a point of the map. With `append`, they go on to there once they
/// have been where they were sent before.
WarCommanded KvCommand(MpPoint point, bool append, const WarSurroundings& field,
                       const WarArmies& armies, const WarSquads& squads, WarOrders& orders);

}  // namespace Orvessa::Keepwright
