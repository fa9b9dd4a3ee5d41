// Carries out what the player of a war orders, and tells the server.
#pragma once

#include "realtime/layer.hpp"
#include "realtime/war/command/command.hpp"

namespace Orvessa::Keepwright {

class MpWar;

/// The state is that of `MpWar`. Each order ends in a line of `MpWarToast`.
class MpWarCommander : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// Sends the selected armies. With `append`, they go on to there.
    void KvCommand(MpPoint point, bool append);
    /// Sends one squad. False without such a squad.
    bool KvOrder(int sid, MpPoint point);

    void KvSelectHero(bool on);
    void KvHeroCommand(MpPoint point);

    /// Of a kind that one of these buildings trains.
    void KvBuyUnit(int kind);

    /// The enemy who would be meant by an order to this point.
    std::optional<WarTarget> KvEnemyAt(MpPoint point) const;

private:
    void Steer(MpControls& controls) override;
    void Draw(float dt) override;

    MpWar& War() const;
    WarField FieldWith(std::span<const WarEnemyBuilding> buildings) const;
    void Send(const std::vector<WarMarch>& marches) const;
    void Toast(std::string_view text) const;
    void LogOrders(bool append) const;
};

}  // namespace Orvessa::Keepwright
