// The war's layer of the room client: the land, and how the troops stand. See docs/war.md.
#pragma once

#include <map>

#include "core/periodic.hpp"
#include "realtime/layer.hpp"
#include "realtime/war/command/general.hpp"
#include "realtime/war/command/orders.hpp"
#include "realtime/war/ground/kv_bridge.hpp"
#include "realtime/war/ground/war_land.hpp"

namespace Orvessa::Keepwright {

/// It begins with the war's map, and does nothing in other rooms. Halls, soldiers and news are
/// `MpBattlefield`'s, and the villages are `MpWarVillages`'. Views are layers that read all this.
class MpWar : public MpLayer {
public:
    using MpLayer::MpLayer;

    bool kv = false;  ///< the open room is a war
    WarLand land;
    std::vector<KvBridge> kvBridges;  ///< of the scene, once that stands
    /// Where feet stand: on a bridge's deck, or on the ground.
    float KvGroundY(MpPoint at) const;

    WarSquads squads;
    std::map<int, int> kvSqOwner;  ///< the entity that commands a squad
    std::vector<WarCartsTail::Cart> kvCarts;

    // What the player makes of them.
    WarArmies armies;
    WarOrders orders;
    WarGeneral general;

private:
    bool ReadMap(std::uint8_t tag, Packet& packet) override;
    bool ReadTail(std::uint8_t tag, Packet& packet, int serverMs) override;

    void Draw(float dt) override;

    void KvReadMap(Packet& packet);
    void KvResetArmies();

    Periodic kvViewT{.seconds = 0.5f};  ///< the server is told where the player looks
};

}  // namespace Orvessa::Keepwright
