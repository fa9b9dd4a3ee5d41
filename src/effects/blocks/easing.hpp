// The envelopes, colours and stable random numbers that effects are drawn with.
#pragma once

#include <array>

#include "core/easing.hpp"
#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {

/// A base that brings these names into a class. Every progress is held to 0..1.
struct VfxEasing : Easing {
    static constexpr float kTurn = 2 * kPi;

    static constexpr float E01(float x) { return Clamp01(x); }

    /// That many angles evenly around a circle, in radians from 0.
    template <int kCount>
    static constexpr std::array<float, kCount> Circle() {
        std::array<float, kCount> angles{};
        for (int i = 0; i < kCount; ++i) {
            angles[i] = kTurn * static_cast<float>(i) / kCount;
        }
        return angles;
    }

    /// The colour at that alpha.
    static constexpr Color A(Color color, float alpha) { return color.WithAlpha(E01(alpha)); }
    static constexpr Color Lighten(Color color, float share) { return Lerp(color, kWhite, share); }

    /// 0..1, always the same for one index and salt.
    static constexpr float Rnd(int index, int salt) {
        const std::uint32_t mixed = static_cast<std::uint32_t>(salt) * 12345u +
                                    static_cast<std::uint32_t>(index) * 1103515245u + 7u;
        return static_cast<float>((mixed ^ (mixed >> 8)) & 0xffff) / 65535;
    }

    /// The random values of one particle: each call draws the next.
    class Dice {
    public:
        constexpr Dice(int particle, int salt) : particle_(particle), salt_(salt) {}

        float operator()(float low = 0, float high = 1) {
            return Lerp(low, high, Rnd(particle_, salt_++));
        }
        float Radians() { return (*this)(0, kTurn); }
        float Degrees() { return (*this)(0, 360); }
        bool Chance(float probability) { return (*this)() < probability; }

    private:
        int particle_;
        int salt_;
    };
};

}  // namespace Orvessa::Keepwright
