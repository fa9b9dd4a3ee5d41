/*
 * Estimates how far the server's clock is ahead, taking each answer as stamped halfway through its
 * round trip. The quickest answer of the last 15 seconds decides; snapshots count only before the
 * first.
 */
#include "sim/rooms/mp_clock.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {
namespace {

constexpr double kLongestRoundTrip = 20'000.0;
constexpr double kSampleLife = 15'000.0;

}  // namespace

void MpServerClock::TakeSnapshot(double server, double local) {
    if (!haveOffset) {
        offset_ = server - local;
    }
}

bool MpServerClock::TakeAnswer(double sent, double server, double local) {
    const double roundTrip = local - sent;
    if (roundTrip < 0.0 || roundTrip > kLongestRoundTrip) {
        return false;
    }
    rttLast = static_cast<float>(roundTrip);
    rttMin = std::min(rttMin, rttLast);
    // Sent at 100, stamped 1070, back at 140: the middle is 120, so the offset is 950.
    offSamples_.push_back(
        {.local = local, .offset = server - (sent + roundTrip / 2.0), .roundTrip = roundTrip});
    // The sample just added stops this loop before the queue is empty.
    while (offSamples_.front().local < local - kSampleLife) {
        offSamples_.pop_front();
    }
    // The quicker the answer, the less it can be off.
    offset_ = std::ranges::min_element(offSamples_, {}, &Sample::roundTrip)->offset;
    haveOffset = true;
    return true;
}

void MpServerClock::Forget() {
    offSamples_.clear();
    haveOffset = false;
}

}  // namespace Orvessa::Keepwright
