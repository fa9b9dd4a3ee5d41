// Says when an effect's particles fall due.
#pragma once

#include "engine/particles/particle_effect.hpp"

namespace Orvessa {

class EmissionClock {
public:
    bool IsRunning() const { return running_; }
    void Start();
    void Stop() { running_ = false; }

    /// Runs through a step in which the node travelled `distance`. It adds to `due`, for each
    /// birth up to the effect's capacity, the share of the step (0..1) at which it happens.
    void Advance(const ParticleEffect& effect, float seconds, float distance, Random& random,
                 std::vector<float>& due);

private:
    bool running_ = false;
    float time_ = 0;  ///< into this run of the duration
    float owed_ = 0;  ///< the fraction of a particle that earlier steps left over
};

}  // namespace Orvessa
