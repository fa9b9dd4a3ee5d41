// The chance that a war map grows from. It is the map's own, so that a change of the engine's noise
// never moves a hill that players know.
#pragma once

#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright::WarNoise {

/// Smooth noise, 0 to 1.
float Perlin(float x, float z);

/// Octaves of it, each twice as fine and half as strong as the last: -1 to 1.
float Fbm(float x, float z, int octaves, MpPoint offset);

/// The `k`th number of a seed, 0 to 1.
float Hash01(int seed, int k);

/// A bell of height 1 round `centre`.
float Gauss(float value, float centre, float sigma);

/// Rises smoothly from 0 at one edge to 1 at the other, which may be the lower one.
float SStep(float edge0, float edge1, float value);

}  // namespace Orvessa::Keepwright::WarNoise
