// Crystals of frost that shoot up from the ground, stand for a while and melt.
#pragma once

#include "launch/option.hpp"
#include "skills/toolkit/ice.hpp"

namespace Orvessa::Keepwright::Skills {

/// Waves of water in 3D, beside which the frost grows more slowly.
bool NmWaveB();

struct FrostCrystals {
    Vec3 at{0};
    float size = 0.5f;    ///< metres
    float stands = 0;     ///< seconds until it melts
    float grows = 0.16f;  ///< how fast, without those waves
    float yaw = Roll(0, 60)();
    MA ice{};

    /// False once it has melted. Its age is in seconds.
    bool Tick(Seq& fx, float age);
};

/// By itself, as an effect of its own.
void GroundFrost(const Aim& aim, Vec3 at, float size);

}  // namespace Orvessa::Keepwright::Skills
