/*
 * Computes the signed distances, soft edges and repeating noise that texture formulas are built
 * from, in functions that keep no state. Distances can be joined with SMin and turned into alpha
 * with SS, while Fbm layers VNoise, which blends lattice values from Hash.
 */
#include "effects/textures/shapes.hpp"

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::VfxShapes {

float SS(float edge0, float edge1, float x) {
    return SmoothStep(0, 1, InverseLerp(edge0, edge1, x));
}

float Gauss(float distance, float spread) {
    return std::exp(-distance * distance / (2 * spread * spread));
}

float Capsule(Vec2 point, Vec2 a, Vec2 b, float radius) {
    return SegDist(point, a, b) - radius;
}

float Box(Vec2 point, Vec2 centre, Vec2 halfSize, float cornerRadius) {
    // Measures to a box shrunk by the corner radius, then grows it back to round the corners. With
    // half size 0.5 and radius 0.1, the centre gives -0.4 - 0.1 = -0.5.
    const Vec2 beyond = glm::abs(point - centre) - halfSize + cornerRadius;
    const float inside = std::min(std::max(beyond.x, beyond.y), 0.0f);
    return inside + Length(glm::max(beyond, 0.0f)) - cornerRadius;
}

float SMin(float a, float b, float fillet) {
    // Distances at least `fillet` apart give the plain minimum; two of 0.2 with a fillet of 0.4
    // give 0.1. `fillet` must not be 0.
    const float share = Clamp01(0.5f + 0.5f * (b - a) / fillet);
    return b + (a - b) * share - fillet * share * (1 - share);
}

float Hash(int x, int y, int seed) {
    std::uint32_t mixed = static_cast<std::uint32_t>(x) * 374761393u +
                          static_cast<std::uint32_t>(y) * 668265263u +
                          static_cast<std::uint32_t>(seed) * 982451653u;
    // This shift keeps the sign; the next does not.
    mixed ^= static_cast<std::uint32_t>(static_cast<std::int32_t>(mixed) >> 13);
    mixed *= 1274126177u;
    return static_cast<float>((mixed >> 16) ^ (mixed & 0xffff)) / 65535;
}

float VNoise(float x, float y, int seed, int period) {
    // The second remainder lifts negative cells into range: with period 4, cell -1 becomes 3.
    const int left = (FloorToInt(x) % period + period) % period;
    const int bottom = (FloorToInt(y) % period + period) % period;
    const auto alongRow = [&](int row) {
        return SmoothStep(Hash(left, row, seed), Hash((left + 1) % period, row, seed),
                          x - std::floor(x));
    };
    return SmoothStep(alongRow(bottom), alongRow((bottom + 1) % period), y - std::floor(y));
}

float Fbm(float x, float y, int seed, int period) {
    constexpr int kOctaves = 4;
    constexpr float kSumOfWeights = 0.9375f;
    float sum = 0;
    for (int octave = 0; octave < kOctaves; ++octave) {
        const auto zoom = static_cast<float>(1 << octave);
        // The period doubles with the zoom, so each octave still tiles over the same width.
        sum += 0.5f / zoom * VNoise(x * zoom, y * zoom, seed + 17 * octave, period << octave);
    }
    return sum / kSumOfWeights;
}

}  // namespace Orvessa::Keepwright::VfxShapes
