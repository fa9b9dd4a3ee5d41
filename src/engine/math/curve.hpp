// Numbers and colours that change along keys: over a particle's life, or along a trail.
#pragma once

#include <initializer_list>
#include <vector>

#include "engine/math/color.hpp"

namespace Orvessa {

struct CurveKey {
    float time = 0;
    float value = 0;
};

/// Straight lines through keys of rising time: `{{0, 0.3f}, {0.3f, 1}, {1, 0}}`. It holds its
/// first and last value beyond them, and without keys it is 1 throughout.
class Curve {
public:
    Curve() = default;
    Curve(std::initializer_list<CurveKey> keys) : keys_(keys) {}
    explicit Curve(std::vector<CurveKey> keys) : keys_(std::move(keys)) {}

    /// From time 0 to time 1.
    static Curve Linear(float from, float to) { return {{0, from}, {1, to}}; }
    /// Level at every key, so that it eases in and out of each.
    static Curve Eased(std::vector<CurveKey> keys);

    float At(float time) const;
    /// The farthest that it gets from 0.
    float Peak() const;

private:
    std::vector<CurveKey> keys_;
    bool eased_ = false;
};

struct ColorKey {
    float time = 0;
    Color color = kWhite;
};

/// `{.alpha = {{0, 0}, {0.2f, 1}, {1, 0}}}` is white that fades in and out.
struct Gradient {
    /// From time 0 to time 1, alpha too.
    static Gradient Linear(Color from, Color to) { return {.colors = {{0, from}, {1, to}}}; }

    Color At(float time) const;

    std::vector<ColorKey> colors{};  ///< of rising time; none: white
    Curve alpha{};                   ///< multiplies the alpha of `colors`
};

}  // namespace Orvessa
