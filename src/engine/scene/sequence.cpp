/*
 * Drives coroutines that pause between their steps. Awaiting a `Wait` ends in `WaitFor`, which
 * stores the wait, the frame number and the innermost coroutine's handle; `Poll` tests that record
 * later and resumes the handle. Steps and conditions both run inside `RunAsBoundary`, which ends
 * the sequence if they fail, if it was stopped meanwhile or if its owner is gone.
 */
#include "engine/scene/sequence.hpp"

#include "engine/scene/time.hpp"

namespace Orvessa {

Wait NextFrame() {
    return {.until = Wait::Until::NextFrame};
}

Wait EndOfFrame() {
    return {.until = Wait::Until::EndOfFrame};
}

Wait Seconds(float seconds) {
    return {.until = Wait::Until::ScaledTime, .time = Time::Now() + seconds};
}

Wait RealSeconds(float seconds) {
    return {.until = Wait::Until::RealTime, .time = Time::Real() + seconds};
}

Wait Until(std::function<bool()> condition) {
    return {.until = Wait::Until::Condition, .condition = std::move(condition)};
}

void Wait::Suspend(Sequence& sequence, std::coroutine_handle<> step) {
    sequence.WaitFor(std::move(*this), step);
}

bool RunningSteps::IsRunning() const {
    const std::shared_ptr<Sequence> sequence = sequence_.lock();
    return sequence && sequence->IsRunning();
}

void RunningSteps::Stop() {
    if (const std::shared_ptr<Sequence> sequence = sequence_.lock()) {
        sequence->Stop();
    }
}

Sequence::Sequence(Handle<Object> owner, Steps steps)
    : owner_(owner), steps_(std::move(steps)), next_(steps_->frame_) {
    // The promise keeps this address and hands it on to nested steps, so a `Sequence` must stay
    // where it was built.
    steps_->frame_.promise().sequence = this;
}

/// Game code runs inside `step` and may stop this very sequence, so its frames are freed after.
template <class Step>
void Sequence::RunAsBoundary(Step step) {
    inStep_ = true;
    const bool succeeded = Guarded(step);
    inStep_ = false;
    if (!succeeded || stopped_ || !owner_) {
        Stop();
    }
}

void Sequence::Resume() {
    RunAsBoundary([this] {
        next_.resume();
        if (steps_->frame_.done()) {
            stopped_ = true;
            // Rethrows what the outermost coroutine stored in its promise, so that `Guarded` gets
            // to see it.
            steps_->await_resume();
        }
    });
}

void Sequence::Poll(bool endOfFrame) {
    bool over = false;
    if (!stopped_) {
        RunAsBoundary([&] { over = WaitIsOver(endOfFrame); });
    }
    if (over && !stopped_) {
        Resume();
    }
}

void Sequence::WaitFor(Wait wait, std::coroutine_handle<> step) {
    wait_ = std::move(wait);
    waitFrame_ = Time::FrameCount();
    next_ = step;
}

void Sequence::Stop() {
    stopped_ = true;
    // Within a step only the flag is set, since the running frame can't be freed. `RunAsBoundary`
    // calls again once `inStep_` is false.
    if (!inStep_) {
        wait_ = {};
        // Moved out first: a destructor among its locals may come back here.
        const std::optional<Steps> ended = std::move(steps_);
    }
}

bool Sequence::WaitIsOver(bool endOfFrame) const {
    // A wait made in frame 10 is not tested in that frame's ordinary pass, so `NextFrame` is over
    // in frame 11. The end-of-frame pass ends `EndOfFrame` waits alone, even ones made in the same
    // frame.
    if (endOfFrame || waitFrame_ == Time::FrameCount()) {
        return endOfFrame && wait_.until == Wait::Until::EndOfFrame;
    }
    switch (wait_.until) {
        case Wait::Until::NextFrame:
            return true;
        case Wait::Until::ScaledTime:
            return Time::Now() >= wait_.time;
        case Wait::Until::RealTime:
            return Time::Real() >= wait_.time;
        case Wait::Until::Condition:
            return wait_.condition();
        case Wait::Until::EndOfFrame:
            break;
    }
    return false;
}

}  // namespace Orvessa
