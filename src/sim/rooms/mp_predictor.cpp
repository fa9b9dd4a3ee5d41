/*
 * Keeps the player's hero ahead of the server and estimates the server's clock. Each input is
 * stepped at once and queued; when a snapshot comes, Acknowledge drops the inputs it covers, and
 * OwnApply then replays the rest on top of the server's mover. That order matters, because
 * OwnApply replays whatever is still queued. The clock takes its offset from the quickest recent
 * ping.
 */
#include "sim/rooms/mp_predictor.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr double kLongestRoundTrip = 20'000.0;
constexpr double kSampleLife = 15'000.0;

}  // namespace

int MpPredictor::Apply(int seq, ZarnMpCore::Input input, const ZarnMpGrid* grid) {
    int fired = ZarnMpCore::Fired::kNothing;
    if (!myDead) {
        predPrev = pred.Place();
        fired = ZarnMpCore::Step(pred, input, grid);
        predCur = pred.Place();
    }
    // Queued even while dead, so that its acknowledgement still finds a place to compare.
    pending.push_back({.seq = seq, .input = input, .px = pred.x, .pz = pred.z});
    if (pending.size() > kMostPending) {
        pending.pop_front();
    }
    return fired;
}

float MpPredictor::Acknowledge(int ack, MpPoint serverPlace) {
    // Compares with the place recorded for that very input, as the hero has moved on since. This
    // must come before the erasure.
    const auto last = std::ranges::find(pending, ack, &Sent::seq);
    const float error = last != pending.end() ? Distance({last->px, last->pz}, serverPlace) : -1.0f;
    std::erase_if(pending, [ack](const Sent& sent) { return sent.seq <= ack; });
    return error;
}

bool MpPredictor::OwnApply(const MpVerdict& verdict, float error, const ZarnMpGrid* grid) {
    const MpPoint before = pred.Place();
    const bool wasDead = std::exchange(myDead, verdict.dead);
    pred = verdict.mover;
    if (myDead) {
        pending.clear();
    }
    for (Sent& sent : pending) {
        ZarnMpCore::Step(pred, sent.input, grid);
        // Records the corrected place, or the next acknowledgement would count the same error
        // again.
        sent.px = pred.x;
        sent.pz = pred.z;
    }

    const MpPoint after = pred.Place();
    // If the hero was at x = 5.0 and the replay ends at 4.9, delta is 0.1; added to visOff, it
    // keeps the drawn hero at 5.0.
    const MpPoint delta = before - after;
    predPrev = predPrev - delta;
    predCur = after;
    if (wasDead != myDead || resyncNext || delta.Length() > kSnapDistance) {
        predPrev = after;
        visOff = {};
        resyncs += resyncNext ? 1 : 0;
        resyncNext = false;
        return false;
    }
    visOff = visOff + delta;
    corrections += error > kCorrection ? 1 : 0;
    bigCorrections += error > kBigCorrection ? 1 : 0;
    return error > kCorrection;
}

void MpPredictor::Resync() {
    pending.clear();
    resyncNext = true;
}

void MpServerClock::TakeSnapshot(double server, double local) {
    if (!haveOffset) {
        offset_ = server - local;
    }
}

std::int32_t MpServerClock::OnWire(double local) {
    return static_cast<std::int32_t>(ToInt64(local));
}

bool MpServerClock::TakeAnswer(std::int32_t sent, double server, double local) {
    // Unsigned subtraction survives the wrap: sent at -1 and answered at 5 gives 6. A moment in
    // the future becomes huge and is refused.
    const double roundTrip =
        static_cast<std::uint32_t>(OnWire(local)) - static_cast<std::uint32_t>(sent);
    if (roundTrip > kLongestRoundTrip) {
        return false;
    }
    rttLast = static_cast<float>(roundTrip);
    rttMin = std::min(rttMin, rttLast);
    // Assumes that both directions take equally long: sent at 1000 and answered at 1100 with
    // server time 5000, the offset is 5000 - 1050 = 3950.
    offSamples_.push_back(
        {.local = local, .offset = server - (local - roundTrip / 2.0), .roundTrip = roundTrip});
    while (offSamples_.front().local < local - kSampleLife) {
        offSamples_.pop_front();
    }
    // The quicker the answer, the less it can be off.
    offset_ = std::ranges::min_element(offSamples_, {}, &Sample::roundTrip)->offset;
    haveOffset = true;
    return true;
}

void MpServerClock::Forget() {
    // The old offset stays in use until the next snapshot or answer replaces it.
    offSamples_.clear();
    haveOffset = false;
}

}  // namespace Orvessa::Keepwright
