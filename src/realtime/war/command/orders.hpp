// Where the player has sent squads. The server knows of each only the next point of its way.
#pragma once

#include <map>

#include "net/wire/war/commands.hpp"
#include "realtime/war/command/formation.hpp"
#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright {

/// The order of one squad.
struct KvOrd {
    MpPoint to;
    float t = 0.0f;            ///< seconds for which it is shown and remembered
    std::vector<MpPoint> way;  ///< what is left of it; the server knows the first

    /// Each is seen for a while, and then only while its army is selected.
    bool Shows(bool selected) const;
};

class WarOrders {
public:
    std::map<int, KvOrd> kvOrd;         ///< by squad
    std::map<int, MpPoint> kvSqSmooth;  ///< where each of the player's squads is drawn

    /// Sends a squad there, or has it go on to there. Gives what the server must be told now. A
    /// null map has no water.
    std::optional<WarMarch> KvOrder(const WarSquads& squads, const WarMap* map, WarSlot slot,
                                    bool append);
    /// Once a frame. Gives the next points of squads that have reached one, or never will.
    std::vector<WarMarch> KvSelTick(const WarSquads& squads, float seconds);

    /// The way of a squad from where it is drawn, with a point every 4 m for the ground's shape.
    void PathOf(int sid, std::vector<MpPoint>& points) const;

private:
    void MoveShown(const WarSquads& squads, float seconds);
    bool IsOver(int sid, const KvOrd& order) const;
};

}  // namespace Orvessa::Keepwright
