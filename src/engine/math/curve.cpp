/*
 * Samples curves and gradients by finding the two keys around a time and blending between them.
 * Both `At` methods share one search, which relies on `keys.end() - 1`, so each deals with an
 * empty list before calling it.
 */
#include "engine/math/curve.hpp"

#include <algorithm>

namespace Orvessa {
namespace {

/// The two keys around a time, and how far it is from one to the other.
template <class Key>
struct Segment {
    const Key& from;
    const Key& to;
    float share;
};

template <class Key>
Segment<Key> SegmentAt(const std::vector<Key>& keys, float time) {
    // The last key is left out of the search, so it is the answer when no earlier key lies past
    // `time`. With keys at 0, 0.3 and 1, a time of 0.65 gives the last two and a share of 0.5.
    const auto to =
        std::find_if(keys.begin(), keys.end() - 1, [=](const Key& key) { return key.time > time; });
    const auto from = to == keys.begin() ? to : to - 1;
    return {*from, *to, time >= to->time ? 1 : InverseLerp(from->time, to->time, time)};
}

}  // namespace

Curve Curve::Eased(std::vector<CurveKey> keys) {
    Curve curve(std::move(keys));
    curve.eased_ = true;
    return curve;
}

float Curve::At(float time) const {
    if (keys_.empty()) {
        return 1;
    }
    const auto [from, to, share] = SegmentAt(keys_, time);
    return eased_ ? SmoothStep(from.value, to.value, share)
                  : LerpUnclamped(from.value, to.value, share);
}

float Curve::Peak() const {
    float peak = keys_.empty() ? 1 : 0;
    for (const CurveKey& key : keys_) {
        peak = std::max(peak, std::abs(key.value));
    }
    return peak;
}

Color Gradient::At(float time) const {
    if (colors.empty()) {
        return kWhite.WithAlpha(alpha.At(time));
    }
    const auto [from, to, share] = SegmentAt(colors, time);
    const Color color = Lerp(from.color, to.color, share);
    return color.WithAlpha(color.a * alpha.At(time));
}

}  // namespace Orvessa
