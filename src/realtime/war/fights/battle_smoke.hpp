// Brown smoke over the places of a war where squads fight.
#pragma once

#include <vector>

#include "engine/particles/particle_system.hpp"
#include "realtime/scene/scene.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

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

}  // namespace Orvessa::Keepwright
