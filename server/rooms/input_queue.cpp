/*
 * Holds one player's inputs in rising order of `seq` and hands out one for each earned step.
 */
#include "server/rooms/input_queue.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Server {

void InputQueue::Take(const RoomInput& input) {
    if (input.seq > lastSeen_ && waiting_.size() < kMostWaiting) {
        lastSeen_ = input.seq;
        waiting_.push_back(input);
    }
}

void InputQueue::EarnStep() {
    steps_ = std::min(steps_ + 1, kMostSteps);
}

std::optional<RoomInput> InputQueue::Next() {
    // With 16 inputs waiting and no step left, all go at once; `lastApplied_` still moves to the
    // newest, so they count as dealt with.
    if (steps_ == 0 && waiting_.size() > kLongBacklog) {
        lastApplied_ = waiting_.back().seq;
        waiting_.clear();
    }
    if (waiting_.empty() || steps_ == 0) {
        return std::nullopt;
    }
    --steps_;
    const RoomInput input = waiting_.front();
    waiting_.pop_front();
    lastApplied_ = input.seq;
    return input;
}

}  // namespace Orvessa::Keepwright::Server
