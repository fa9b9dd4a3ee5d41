// Dust and smoke that rise in columns over a battle, to be seen from afar.
#pragma once

#include <string>

#include "engine/particles/particle_system.hpp"

namespace Orvessa::Keepwright {

/// What all dust and smoke of a war's fights is drawn with.
const Ref<Material>& KvDustMaterial();

struct SmokeColumn {
    std::string name;
    float rate = 1.0f;  ///< puffs a second
    float size = 1.0f;  ///< metres across a puff
    Between<Color> color = kWhite;
    int most = 1;  ///< puffs at a time
};
/// It does not play yet. `unit` is world units to a metre.
Handle<ParticleSystem> KvSmokeColumn(Handle<Node> root, float unit, const SmokeColumn& column);

/// Flames that burn at and with a node until someone removes it. Null without their picture.
/// `width` is that of a flame, and `radius` that of the fire; the node's scale stretches it.
Handle<ParticleSystem> KvFlames(const std::string& name, Handle<Node> parent, Between<float> width,
                                float radius);

}  // namespace Orvessa::Keepwright
