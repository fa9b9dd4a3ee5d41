// The dust, smoke and fire of a war's fights, to be seen from afar.
#pragma once

#include <map>
#include <vector>

#include "engine/particles/particle_system.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/scene/scene.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

/// Brown smoke over the places of a war where squads fight.
class BattleSmoke {
public:
    static constexpr std::size_t kMost = 8;

    /// Some times a second. Fights that are near each other share their smoke.
    void KvPlumeTick(const MpScene& scene, const std::vector<MpPoint>& fights);
    int Smoking() const;

private:
    struct Plume {
        Handle<ParticleSystem> smoke;
        MpPoint at;
    };

    static std::vector<MpPoint> Wanted(const std::vector<MpPoint>& fights);
    static void Follow(const MpScene& scene, Plume& plume, std::vector<MpPoint>& wanted);
    static void Place(const MpScene& scene, const Plume& plume);
    /// One whose smoke has gone, or a new one; null when there are too many.
    Plume* IdlePlume(const MpScene& scene);

    std::vector<Plume> kvPlumes;
};

/// Smoke over the halls of a war that have lost half their health, and fire on those worse off.
class HallFires {
public:
    struct Hall {
        BfB told;
        float health = 1.0f;  ///< the share that is left, to the eye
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

    std::map<int, Flames> flames_;  ///< by the hall's id
};

/// The dust of troops on the march, and of those who fight hand to hand.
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
