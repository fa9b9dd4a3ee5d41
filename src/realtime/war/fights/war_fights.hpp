// What the fights of a war leave in its land: dust, smoke, fire and spray.
#pragma once

#include <map>
#include <vector>

#include "core/periodic.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/layer.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/fights/smoke.hpp"
#include "realtime/war/land/bridges.hpp"

namespace Orvessa::Keepwright {

/// Troops who wade through a river throw up drops and leave rings on the water.
class Wading {
public:
    static constexpr float kTickSeconds = 0.14f;

    static inline int KvWadeCount = 0;  ///< splashes since the start

    /// Every `kTickSeconds`.
    void KvWadeTick(const MpScene& scene, const std::map<int, BfN>& soldiers,
                    const ZARN_KvGround& ground, const std::vector<KvBridge>& bridges);

private:
    void Splash(const MpScene& scene, float water, std::vector<const BfN*> waders);

    std::map<int, MpPoint> before_;  ///< where each soldier was at the last tick
    int lastSplashed_ = -1;          ///< the soldier after whom the next tick begins
};

/// Looks at soldiers and halls some times a second, and tells its parts where to show what.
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
