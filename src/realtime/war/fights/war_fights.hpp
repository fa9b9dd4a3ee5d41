// What the fights of a war leave in its land: dust, smoke, fire and spray.
#pragma once

#include "core/periodic.hpp"
#include "realtime/layer.hpp"
#include "realtime/war/fights/battle_smoke.hpp"
#include "realtime/war/fights/hall_fires.hpp"
#include "realtime/war/fights/march_dust.hpp"
#include "realtime/war/fights/wading.hpp"

namespace Orvessa::Keepwright {

class MpWar;

class MpWarFights : public MpLayer {
public:
    using MpLayer::MpLayer;

    static constexpr int kNoHall = -1;
    int KvTestHallId = kNoHall;  ///< a hall that looks as if it had little health left, for trials

    /// Where a blow lands. Of many at a time, few are shown.
    void KvMeleeDust(Vec3 at);

private:
    void Draw(float dt) override;

    void Look();
    void ShowHalls();
    /// The share that is left.
    float HealthOf(const BfB& hall) const;
    /// In its village; empty before that is built.
    Handle<Node> ModelOf(const BfB& hall) const;
    void LogCensus() const;

    MarchDust dust_;
    BattleSmoke smoke_;
    HallFires fires_;
    Wading wading_;

    Periodic look_{MarchDust::kTickSeconds};
    Periodic kvWadeT{Wading::kTickSeconds};
    Periodic kvDustT{0.16f};
    Periodic kvFxLogT{10};
};

}  // namespace Orvessa::Keepwright
