// Troops who wade through a river throw up drops and leave rings on the water.
#pragma once

#include <map>
#include <vector>

#include "realtime/battlefield/match.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/ground/kv_bridge.hpp"

namespace Orvessa::Keepwright {

class Wading {
public:
    static constexpr float kTickSeconds = 0.14f;

    static inline int KvWadeCount = 0;  ///< splashes since the start

    /// Every `kTickSeconds`.
    void KvWadeTick(const MpScene& scene, const std::map<int, BfN>& soldiers,
                    const ZARN_KvGround& ground, const std::vector<KvBridge>& bridges);

private:
    std::map<int, MpPoint> before_;  ///< where each soldier was at the last tick
};

}  // namespace Orvessa::Keepwright
