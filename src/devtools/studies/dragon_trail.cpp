/*
 * Keeps the head's last 200 places and finds points behind it by length along the way it took, not
 * by age.
 */
#include "devtools/studies/dragon_trail.hpp"

namespace Orvessa::Keepwright {

void DragonTrail::Add(Vec3 head) {
    constexpr std::size_t kMost = 200;
    hist.push_front(head);
    if (hist.size() > kMost) {
        hist.pop_back();
    }
}

Vec3 DragonTrail::HeadDirection() const {
    return hist.size() >= 3 ? hist[0] - hist[2] : kRight;
}

Vec3 DragonTrail::Walk::Behind(float distance) {
    // The place reached is kept between calls, so distances must not shrink within one Walk.
    while (j + 1 < hist.size()) {
        const float step = Distance(hist[j], hist[j + 1]);
        if (covered_ + step >= distance) {
            return Lerp(hist[j], hist[j + 1], (distance - covered_) / std::max(step, kNoLength));
        }
        covered_ += step;
        ++j;
    }
    return hist.back();
}

Vec3 DragonTrail::Walk::Onward(Vec3 from) const {
    constexpr std::size_t kBefore = 3;
    constexpr float kNoWay = 1e-8f;
    if (hist.size() < 5) {
        return -kRight;
    }
    // Starts up to three points nearer the head, so the direction leads towards the tail.
    const Vec3 way = from - hist[j - std::min(j, kBefore)];
    return LengthSquared(way) < kNoWay ? -kRight : way;
}

}  // namespace Orvessa::Keepwright
