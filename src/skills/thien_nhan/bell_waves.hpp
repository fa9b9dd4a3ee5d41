// The sound of the great bell, as it shows.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// When the bell lands.
inline constexpr float TB_HIT = 0.42f;

struct SonicWave {
    float at = 0;  ///< on the effect's clock
    float strength = 1;
    bool lingers = false;  ///< wide, slow and silent
};
inline constexpr SonicWave kSonicWaves[] = {
    {TB_HIT},
    {TB_HIT + 0.11f, 0.85f},
    {TB_HIT + 0.22f, 0.7f},
    {TB_HIT + 0.55f, 0.5f, /*lingers=*/true},
    {TB_HIT + 0.95f, 0.5f, /*lingers=*/true},
};

/// Once a frame. `middle` is the bell's, `radius` in metres.
void TickSonicWaves(Seq& fx, Vec3 middle, float radius);

}  // namespace Orvessa::Keepwright::Skills
