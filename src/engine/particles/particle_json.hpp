// Reads the settings of a particle effect from JSON, by the names of the fields.
#pragma once

#include <nlohmann/json_fwd.hpp>

#include "engine/particles/particle_effect.hpp"

namespace Orvessa {

/// Fields that are left out keep their value. Throws for one that it does not know.
void ReadParticleEffect(const nlohmann::json& json, ParticleEffect& effect);

}  // namespace Orvessa
