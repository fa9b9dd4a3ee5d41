// The dust of troops on the march, and of those who fight hand to hand.
#pragma once

#include <map>

#include "engine/particles/particle_system.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/scene/scene.hpp"

namespace Orvessa::Keepwright {

class MarchDust {
public:
    static constexpr float kTickSeconds = 0.3f;

    /// Every `kTickSeconds`. Only who walks near `view` raises dust.
    void KvDustTick(const MpScene& scene, const std::map<int, BfN>& soldiers, Vec3 view);
    int Particles() const { return kvDust ? kvDust->ParticleCount() : 0; }

private:
    void Raise(const MpScene& scene, const BfN& soldier);

    Handle<ParticleSystem> kvDust;
    std::map<int, Vec3> kvDustPrev;  ///< where each soldier was drawn at the last tick
};

}  // namespace Orvessa::Keepwright
