/*
 * Answers where something was at a moment of the server's clock, from a bounded queue of
 * snapshots, and eases a drawn place toward that answer. At picks the two snapshots around the
 * moment and PlaceBetween blends them. WalkOn asks At three times to even out uneven steps.
 */
#include "realtime/entities/samples.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kJump = 2.5f;         // metres
constexpr double kToleratedGap = 20;  // milliseconds past the newest sample

Vec3 PlaceBetween(const Snap& a, const Snap& b, double t) {
    // Two snapshots of the same time would divide by zero without the lower bound. From 100 to 150
    // ms, the moment 120 gives 0.4; over a jump this becomes 0, and the second place shows from
    // 125 on.
    double share = (t - a.t) / std::max(1.0, b.t - a.t);
    const bool fellOrRose = ((a.fl ^ b.fl) & MpCodes::FL_DOWN) != 0;
    if (fellOrRose || glm::length(b.Place() - a.Place()) > kJump) {
        share = share < 0.5 ? 0.0 : 1.0;
    }
    return a.Place() + (b.Place() - a.Place()) * Clamp01(static_cast<float>(share));
}

}  // namespace

void MpSamples::Add(const Snap& snap) {
    snaps_.push_back(snap);
    while (snaps_.size() > most_) {
        snaps_.pop_front();
    }
}

MpSamples::Place MpSamples::At(double t) const {
    // Before the oldest snapshot its place is given, and still counts as known.
    if (t <= snaps_.front().t) {
        return {.at = snaps_.front().Place()};
    }
    for (std::size_t i = snaps_.size() - 1; i > 0; --i) {
        if (snaps_[i - 1].t <= t && t <= snaps_[i].t) {
            return {.at = PlaceBetween(snaps_[i - 1], snaps_[i], t)};
        }
    }
    // Past the newest snapshot it waits there: with the newest at 1000 ms, 1019 is still known and
    // 1020 is not.
    return {.at = Newest().Place(), .isKnown = t - Newest().t < kToleratedGap};
}

Vec3 WalkOn(Vec3 shown, const MpSamples& told, double moment, float seconds) {
    constexpr float kRate = 20.0f;  // a second
    const Vec3 at = told.At(moment).at;
    if (glm::distance(shown, at) > kJump) {
        return at;
    }
    // Beyond a jump he is not on his way.
    const auto near = [&](double then) {
        const Vec3 place = told.At(then).at;
        return glm::distance(place, at) > kJump ? at : place;
    };
    // The mean of three places a tick apart spreads a double step over its neighbours.
    const Vec3 before = near(moment - ZarnMpCore::TICK_MS);
    const Vec3 after = near(moment + ZarnMpCore::TICK_MS);
    return Lerp(shown, (before + at + after) / 3.0f, ClosingShare(kRate, seconds));
}

}  // namespace Orvessa::Keepwright
