/*
 * Computes where the dragon's head is, and how opaque, from the share of the way alone, so any
 * moment can be asked for in any order. Offsets in metres are multiplied by M, and both ways end
 * just above the target.
 */
#include "devtools/studies/dragon_path.hpp"

#include <algorithm>

#include "core/easing.hpp"
#include "skills/toolkit/aim.hpp"

namespace Orvessa::Keepwright {
namespace {

// Metres above the ground.
constexpr float kStruckHeight = 0.5f;
// Has to equal the coil's height at its end, 0.6 + 2 * 1, or the head jumps when it starts to draw
// back.
constexpr float kCoilTop = 2.6f;
constexpr float kDrawnBackHeight = 2.9f;

}  // namespace

DragonPath::Head DragonPath::CoilAndDive(float share) const {
    constexpr float kCoilEnds = 0.45f;
    constexpr float kDiveBegins = 0.6f;
    if (share < kCoilEnds) {
        const float wound = Clamp01(share / kCoilEnds);
        const float radius = (wound + 0.4f) * M;
        // One and a half turns end at an angle whose cosine is -1. With the radius grown to 1.4
        // metres this is the coilEnd used below.
        const float turn = 3 * kPi * wound;
        const Vec3 around(radius * std::cos(turn), 0.5f * radius * std::sin(turn), 0);
        return {.at = hero + around + Up(0.6f + 2 * wound), .alpha = Easing::Smooth(2.5f * wound)};
    }
    const Vec3 ahead(Normalized(Vec2(target - hero)), 0);
    const Vec3 drawnBack = hero - ahead * (0.6f * M) + Up(kDrawnBackHeight);
    if (share < kDiveBegins) {
        const Vec3 coilEnd = hero + Vec3(-1.4f * M, 0, 0) + Up(kCoilTop);
        const float drawn = InverseLerp(kCoilEnds, kDiveBegins, share);
        return {.at = Lerp(coilEnd, drawnBack, Easing::Smooth(drawn))};
    }
    const Vec3 end = target + Up(kStruckHeight);
    const Vec3 bend = Lerp(drawnBack, end, 0.5f) + LeftOf(target - hero) * M + Up(1.6f);
    // The dive is over at a share of 0.85 and the head then rests at the end. Squaring makes it
    // start slowly: at 0.725 it has gone a quarter of the curve.
    const float dived = Clamp01(4 * (share - kDiveBegins));
    return {.at = Skills::Bez(drawnBack, bend, end, dived * dived)};
}

DragonPath::Head DragonPath::LeapFromBlade(float share) const {
    const Vec3 bend = Lerp(blade, target, 0.5f) + LeftOf(target - hero) * (1.2f * M) + Up(0.6f);
    // The leap runs from a share of 0.1 to 0.65; the fade starts slightly earlier, at 0.08.
    const float leapt = Clamp01((share - 0.1f) / 0.55f);
    return {.at = Skills::Bez(blade, bend, target + Up(kStruckHeight), leapt),
            .alpha = Easing::Smooth(8 * (share - 0.08f))};
}

}  // namespace Orvessa::Keepwright
