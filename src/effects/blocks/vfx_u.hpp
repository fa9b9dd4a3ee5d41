// Gradients, directions and anchors that most effects need.
#pragma once

#include <optional>

#include "engine/math/curve.hpp"
#include "engine/scene/handle.hpp"

namespace Orvessa::Keepwright {

class ZARN_VfxHost;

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
/// Of length 1; to the right when it is too short to tell.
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
