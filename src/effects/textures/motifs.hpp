// The textures that are painted from a formula, and the shapes and noise to paint them with.
#pragma once

#include <span>

#include "effects/textures/vfx_tex.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// Soft edges, signed distances (negative inside) and noise, to paint textures with.
namespace VfxShapes {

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

}  // namespace VfxShapes

struct VfxMotif {
    std::string_view key;
    Int2 size;  ///< in pixels
    ZARN_VfxTex::Texel (*paint)(float u, float v);
};

/// The whole table.
std::span<const VfxMotif> VfxMotifs();

}  // namespace Orvessa::Keepwright
