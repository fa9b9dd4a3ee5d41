/*
 * Measures stages back to back on the machine clock, then publishes the list as the last frame.
 */
#include "engine/stage_timer.hpp"

#include <utility>

namespace Orvessa {

void StageTimer::End(std::string_view stage) {
    const double now = Clock::MachineSeconds();
    stages_.push_back({stage, (now - stageBegan_) * 1000});
    stageBegan_ = now;
}

double StageTimer::Finish() {
    const double whole = (Clock::MachineSeconds() - began_) * 1000;
    // The front entry was reserved for the frame at construction. `Finish` gives the list away, so
    // call it once, last.
    stages_.front().milliseconds = whole;
    lastFrame_ = std::move(stages_);
    return whole;
}

}  // namespace Orvessa
