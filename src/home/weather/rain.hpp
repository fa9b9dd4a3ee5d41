// Falling rain: over the 3D town where there is one, and otherwise before the camera.
#pragma once

#include "engine/particles/particle_system.hpp"

namespace Orvessa::Keepwright {

class Rain {
public:
    /// Once a frame while it rains.
    void Fall();
    void Stop();

private:
    Handle<ParticleSystem> rain;    ///< before the camera
    Handle<ParticleSystem> rain3d;  ///< over the town
    Handle<ParticleSystem> splash;  ///< on its ground
};

}  // namespace Orvessa::Keepwright
