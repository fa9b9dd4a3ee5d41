#include "effects/numbers/float_motion.hpp"

#include <cmath>

#include "effects/blocks/easing.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kShakeSeconds = 0.14f;
constexpr Vec2 kShakeRate{95, 80};  // radians a second

}  // namespace

Vec2 FloatMotion::TravelAt(float age) const {
    const float eased = quart ? VfxEasing::OutQuart(age / tRise) : VfxEasing::OutCubic(age / tRise);
    Vec2 travel = Vec2(drift, rise) * eased;
    if (shake > 0 && age < kShakeSeconds) {
        const Vec2 swing{std::sin(kShakeRate.x * age), 0.5f * std::cos(kShakeRate.y * age)};
        travel += swing * shake * (1 - age / kShakeSeconds);
    }
    return travel;
}

float FloatMotion::ScaleAt(float age) const {
    if (age < tPeak) {
        return Lerp(s0, sPeak, VfxEasing::OutCubic(age / tPeak));
    }
    return SmoothStep(sPeak, 1, (age - tPeak) / std::max(tSettle - tPeak, 0.001f));
}

float FloatMotion::AlphaAt(float age) const {
    return Clamp01((life - age) / fade);
}

}  // namespace Orvessa::Keepwright
