/*
 * Makes repeatable noise and the small curves that go with it. `Fbm` sums layers of `Perlin`,
 * which blends the slopes that `Rise` picks at the four corners of a lattice cell; `Rise` and
 * `Hash01` both draw their chance from `Mix`. Nothing is kept between calls, so their order does
 * not matter.
 */
#include "sim/war_map/war_noise.hpp"

#include <array>
#include <cstdint>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::WarNoise {
namespace {

constexpr std::uint32_t Mix(std::uint32_t bits) {
    bits ^= bits >> 16;
    bits *= 0x7FEB352Du;
    bits ^= bits >> 15;
    bits *= 0x846CA68Bu;
    return bits;
}

/// How far the slope at a corner of the lattice has risen at `from` that corner.
float Rise(int column, int row, MpPoint from) {
    constexpr float kDiagonal = 0.70710678f;
    constexpr std::array<MpPoint, 8> kSlopes{{{1, 0},
                                              {kDiagonal, kDiagonal},
                                              {0, 1},
                                              {-kDiagonal, kDiagonal},
                                              {-1, 0},
                                              {-kDiagonal, -kDiagonal},
                                              {0, -1},
                                              {kDiagonal, -kDiagonal}}};
    // Unsigned numbers wrap round, so negative columns and rows work too, where signed products
    // could overflow.
    const std::uint32_t corner = static_cast<std::uint32_t>(column) * 0x9E3779B1u ^
                                 static_cast<std::uint32_t>(row) * 0x85EBCA77u;
    // The top three bits of the hash, 0 to 7, choose one of the eight slopes.
    return Dot(kSlopes[Mix(corner) >> 29], from);
}

float Ease(float t) {
    return t * t * t * (t * (t * 6.0f - 15.0f) + 10.0f);
}

}  // namespace

float Perlin(float x, float z) {
    const int column = FloorToInt(x);
    const int row = FloorToInt(z);
    const float tx = x - static_cast<float>(column);
    const float tz = z - static_cast<float>(row);
    const float near =
        LerpUnclamped(Rise(column, row, {tx, tz}), Rise(column + 1, row, {tx - 1, tz}), Ease(tx));
    const float far = LerpUnclamped(Rise(column, row + 1, {tx, tz - 1}),
                                    Rise(column + 1, row + 1, {tx - 1, tz - 1}), Ease(tx));
    // The blend strays at most this far from 0: in the middle of a cell, when the diagonals of all
    // four corners point at it. On a lattice point it is 0, which gives 0.5.
    constexpr float kHighest = 0.70710678f;
    return Clamp01(0.5f + 0.5f / kHighest * LerpUnclamped(near, far, Ease(tz)));
}

float Fbm(float x, float z, int octaves, MpPoint offset) {
    float sum = 0.0f;
    float total = 0.0f;
    float frequency = 1.0f;
    float weight = 1.0f;
    for (int i = 0; i < octaves; ++i) {
        sum += weight * (2 * Perlin(frequency * x + offset.x, frequency * z + offset.z) - 1);
        total += weight;
        frequency *= 2.0f;
        weight *= 0.5f;
    }
    // Three octaves weigh 1 + 0.5 + 0.25 = 1.75, and dividing by that keeps the result within -1
    // to 1. No octaves give 0.
    return total > 0.0f ? sum / total : 0.0f;
}

float Hash01(int seed, int k) {
    const std::uint32_t bits =
        Mix(static_cast<std::uint32_t>(seed) ^ static_cast<std::uint32_t>(k) * 0x9E3779B1u);
    // The upper half is folded into the lower 24 bits, a range that a float holds exactly. Both 0
    // and 1 can come out.
    return static_cast<float>((bits & 0xFFFFFFu) ^ (bits >> 16)) / 16777215.0f;
}

float Gauss(float value, float centre, float sigma) {
    const float off = value - centre;
    return std::exp(-off * off / (2 * sigma * sigma));
}

float SStep(float edge0, float edge1, float value) {
    return SmoothStep(0, 1, InverseLerp(edge0, edge1, value));
}

}  // namespace Orvessa::Keepwright::WarNoise
