// The war's layer of the room client: the land, and how the troops stand. See docs/war.md.
#pragma once

#include <map>
#include <memory>
#include <set>

#include "core/periodic.hpp"
#include "realtime/layer.hpp"
#include "realtime/war/command/general.hpp"
#include "realtime/war/command/orders.hpp"
#include "realtime/war/land/bridges.hpp"
#include "realtime/war/land/kv_ground.hpp"

namespace Orvessa::Keepwright {

/// The land of a war: its map, and the plots on which villages stand.
struct WarLand {
    int kvSeed = 0;                      ///< names the map's file
    int kvActive = 0;                    ///< plots of each side that are in play
    std::unique_ptr<ZARN_KvGround> kvG;  ///< null when there is no such file

    /// The map has such a plot, and somebody's village stands there.
    bool HasVillage(int plot) const;
    /// The first plots of each side are in play. Without a map, all are.
    bool KvPlotActive(int plot) const;
    /// The first of the player's own plots, if any is known; else the one of his side that is
    /// nearest to his hero. -1 without plots.
    int KvMyPlot(const std::set<int>& kvMinePlots, int team, std::optional<MpPoint> hero) const;
};

/// The layer begins with the war's map, and does nothing in other rooms. Halls, soldiers and news
/// are `MpBattlefield`'s, and the villages are `MpWarVillages`'. Views are layers that read all
/// this.
class MpWar : public MpLayer {
public:
    using MpLayer::MpLayer;
    ~MpWar() override;

    bool kv = false;  ///< the open room is a war
    WarLand land;
    std::vector<KvBridge> kvBridges;  ///< of the scene, once that stands
    /// Where feet stand: on a bridge's deck, or on the ground.
    float KvGroundY(MpPoint at) const;

    WarSquads squads;                         ///< as the server last told, twice a second
    WarSquads kvSqSmooth;                     ///< as they are drawn: between its news, they walk on
    std::map<int, int> kvSqOwner;             ///< the entity that commands a squad
    std::vector<WarCartsTail::Cart> kvCarts;  ///< as they are drawn, too

    // What the player makes of them.
    WarArmies armies;
    WarOrders orders;
    WarGeneral general;

private:
    bool ReadMap(std::uint8_t tag, Packet& packet) override;
    bool ReadTail(std::uint8_t tag, Packet& packet, int serverMs) override;

    void Draw(float dt) override;

    /// The armies of the last war that the player has left, and their orders: he may come back to
    /// it. Times are in milliseconds of `ZARN_MpLab::Now`.
    struct Left {
        std::optional<std::string> key;
        int room = 0;
        WarArmies armies;
        WarOrders orders;
        double atMs = 0.0;
        double lostSinceMs = 0.0;  ///< what the server was told later may not have arrived
    };
    static inline std::optional<Left> left;

    void KvReadMap(Packet& packet);
    void KvResetArmies();
    void TakeUpArmies();
    void WalkCarts(float seconds);
    void TellView();

    bool isNewHere_ = false;  ///< until the first overview of its squads

    WarSquadWalks squadWalks_;
    std::vector<WarCartsTail::Cart> cartsTold_;
    std::vector<WarWalk> cartWalks_;

    Periodic kvViewT{.seconds = 0.5f};  ///< the server is told where the player looks
};

}  // namespace Orvessa::Keepwright
