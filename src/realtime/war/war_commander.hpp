// Carries out what the player of a war orders, and tells the server.
#pragma once

#include <optional>

#include "realtime/layer.hpp"
#include "realtime/war/command/orders.hpp"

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

    /// Squads that were sent off later than that, in milliseconds of `ZARN_MpLab::Now`, may have
    /// yet to hear of it.
    void TellAgain(double sinceMs) const;

    /// Of a kind that one of these buildings trains.
    void KvBuyUnit(int kind);

    /// What the player means who points there: an enemy's building that he sees, or else the
    /// ground.
    MpPoint PlaceUnder(Vec2 screen, MpPoint ground) const;
    /// The squad of the soldier whose figure covers that point of the ground; null for none.
    const WarOverviewTail::Squad* SquadUnder(MpPoint ground) const;
    /// A figure that stands there does. Half its width is in metres; a man's is the usual.
    bool Covers(MpPoint figure, MpPoint ground, float halfWidth = 0.6f) const;
    /// The enemy who would be meant by an order to this point, and where he is drawn.
    std::optional<WarTarget> KvEnemyAt(MpPoint point) const;

private:
    void Resumed() override;
    void Steer(MpControls& controls) override;
    void Draw(float dt) override;

    MpWar& War() const;
    WarSurroundings FieldWith(std::span<const WarEnemyBuilding> buildings) const;
    MpPoint Ashore(MpPoint point) const;
    void Send(const std::vector<WarMarch>& marches) const;
    void Toast(std::string_view text) const;
    void LogOrders(bool append) const;
};

/// How readily the own general of a war turns on enemies by himself. He looks farther than a hero
/// elsewhere, but not while he is on his way. Whoever hurts him makes him stop for a while, and
/// look farther still.
class MpGeneralTemper : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Prepare() override;

    void KvHurtTick();
    float BfAcq() const;

    std::optional<int> kvLastHp;  ///< none while he is down
};

}  // namespace Orvessa::Keepwright
