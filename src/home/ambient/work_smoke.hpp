// The smoke that rises from workshops, houses, farms and mines.
#pragma once

#include "engine/particles/particle_system.hpp"

namespace Orvessa::Keepwright {

class WorkSmoke {
public:
    /// Over the buildings of the town, with which it goes.
    void BuildSmokes();
    void Clear();
    /// Once a frame: lets the wind carry it.
    void Drift();

private:
    struct SmokeWind {
        Handle<ParticleSystem> ps;
        float h = 1;  ///< the size that it is drawn by, in metres
    };

    std::vector<SmokeWind> smokes;
};

}  // namespace Orvessa::Keepwright
