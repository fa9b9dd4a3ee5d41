// What effects are drawn with: envelopes, colours, stable random numbers, directions and anchors.
#pragma once

#include <array>
#include <optional>

#include "core/easing.hpp"
#include "engine/math/color.hpp"
#include "engine/math/curve.hpp"
#include "engine/scene/handle.hpp"

namespace Orvessa::Keepwright {

class ZARN_VfxHost;

/// A base that brings envelopes, colours and random numbers into a class. Every progress is held to
/// 0..1.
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

/// A colour over a life, 0..1. As it stands it is white that fades out.
struct VfxFade {
    Color from = kWhite;  ///< the alphas of these two are not read
    Color to = kWhite;
    float alpha = 1;
    std::optional<float> peakAt{};  ///< it fades in until then; without, it starts at `alpha`
    float endAlpha = 0;
};

namespace VfxU {

Gradient Grad(const VfxFade& fade);
/// Eased through pairs of time and value.
Orvessa::Curve Curve(std::initializer_list<float> timesAndValues);

/// Degrees in the screen plane, counter-clockwise from the right.
float Ang(Vec3 direction);
/// The direction with a length of 1; to the right when it is too short to tell.
inline Vec3 Heading(Vec3 direction) {
    return Length(direction) > 0.001f ? Normalized(direction) : kRight;
}
/// A quarter turn counter-clockwise, in the screen plane.
inline Vec3 Left(Vec3 direction) {
    return {-direction.y, direction.x, 0};
}

/// The sorting order of a height: lower on the screen is in front.
int Ord(float y, int bias);

/// 1 when `target` lies level with the host or right of it, or there is no host; else -1.
float Face(Handle<ZARN_VfxHost> host, Vec3 target);
/// Without a host, that of a figure at the world's origin.
Vec3 Hand(Handle<ZARN_VfxHost> host, float face);

}  // namespace VfxU

}  // namespace Orvessa::Keepwright
