// Rain, lightning and thunder.
#pragma once

#include <vector>

#include "engine/particles/particle_system.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Falls over the 3D town where there is one, and otherwise before the camera.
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

/// Lightning, and the thunder after it.
class Storm {
public:
    /// The first lightning is some seconds away.
    void Begin();
    /// Once a frame while it rains. Thunder sounds from `host`.
    void Tick(Handle<Node> host);

private:
    struct Thunder {
        float due = 0;  ///< game time
        bool isNear = false;
        float pitch = 0;  ///< 0 is a second flash, without a sound
    };

    void Strike();
    static void Sound(const Thunder& thunder, Handle<Node> host);

    float boltT = 0;  ///< game time of the next lightning
    std::vector<Thunder> thunderQ;
};

}  // namespace Orvessa::Keepwright
