// Smoke over the halls of a war that have lost half their health, and fire on those worse off.
#pragma once

#include <map>

#include "engine/particles/particle_system.hpp"
#include "realtime/scene/scene.hpp"

namespace Orvessa::Keepwright {

class HallFires {
public:
    struct Hall {
        int id = 0;
        float health = 1.0f;  ///< the share that is left
        Vec3 at{0.0f};        ///< its foot, in the world
        Handle<Node> model{};
    };
    /// Some times a second, for each hall.
    void KvHallFireTick(const MpScene& scene, const Hall& hall);

    int Smoking() const;
    int Burning() const;

private:
    /// Smoke stays; fire goes out when the hall recovers.
    struct Flames {
        Handle<ParticleSystem> smoke;
        Handle<ParticleSystem> fire;
    };
    static void BurnOnTheGround(const Flames& flames, Vec3 place);

    std::map<int, Flames> flames_;  ///< by the hall's id
};

}  // namespace Orvessa::Keepwright
