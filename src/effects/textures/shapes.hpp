// Soft edges, signed distances (negative inside) and noise, to paint textures with.
#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::VfxShapes {

/// A smooth step, 0 at `edge0` and 1 at `edge1`; either may be the greater. 0 when they are equal.
float SS(float edge0, float edge1, float x);
/// A bell, 1 at distance 0.
float Gauss(float distance, float spread);

/// Around the segment from `a` to `b`.
float Capsule(Vec2 point, Vec2 a, Vec2 b, float radius);
float Box(Vec2 point, Vec2 centre, Vec2 halfSize, float cornerRadius);
/// Joins two shapes with a fillet of about that width.
float SMin(float a, float b, float fillet);

// All 0..1. The noise repeats every `period` cells.
float Hash(int x, int y, int seed);
float VNoise(float x, float y, int seed, int period);
/// Four octaves of `VNoise`.
float Fbm(float x, float y, int seed, int period);

}  // namespace Orvessa::Keepwright::VfxShapes
