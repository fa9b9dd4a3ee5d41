#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

/// Step sequences: flows that read from top to bottom and wait between their steps.
///
///     Steps Gate::Open() {
///         co_await Seconds(0.5f);
///         co_await Swing();  // another sequence
///     }
///
/// `Component::Run` starts one. Take parameters by value: a reference would not outlive a wait.
namespace Orvessa {

class Sequence;

/// What a sequence waits for. Made by the functions below.
struct Wait {
    enum class Until { NextFrame, EndOfFrame, ScaledTime, RealTime, Condition };

    Until until = Until::NextFrame;
    float time = 0.0f;
    std::function<bool()> condition;

    bool await_ready() const { return until == Until::Condition && condition(); }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> step) {
        Suspend(*step.promise().sequence, step);
    }
    void await_resume() const {}

private:
    void Suspend(Sequence& sequence, std::coroutine_handle<> step);
};

[[nodiscard]] Wait NextFrame();
/// After this frame is drawn.
[[nodiscard]] Wait EndOfFrame();
/// Game time, which the time scale can stop. At least a frame, like `RealSeconds`.
[[nodiscard]] Wait Seconds(float seconds);
[[nodiscard]] Wait RealSeconds(float seconds);
/// Tested at once, then every frame.
[[nodiscard]] Wait Until(std::function<bool()> condition);

namespace StepsDetail {

struct PromiseBase {
    /// When a nested sequence ends, its caller goes on in the same step.
    struct ReturnToCaller : std::suspend_always {
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> ended) const noexcept {
            return ended.promise().caller;
        }
    };

    Sequence* sequence = nullptr;
    std::coroutine_handle<> caller = std::noop_coroutine();
    std::exception_ptr error;

    std::suspend_always initial_suspend() const noexcept { return {}; }
    ReturnToCaller final_suspend() const noexcept { return {}; }
    void unhandled_exception() { error = std::current_exception(); }
};

template <class Result>
struct ResultHolder {
    std::optional<Result> result;

    void return_value(Result value) { result = std::move(value); }
    Result Take() { return std::move(result.value()); }
};

template <>
struct ResultHolder<void> {
    void return_void() const {}
    void Take() const {}
};

}  // namespace StepsDetail

/// A sequence that has not begun. Awaiting it gives its `co_return` value, or its exception.
template <class Result>
class [[nodiscard]] StepsOf {
public:
    struct promise_type : StepsDetail::PromiseBase, StepsDetail::ResultHolder<Result> {
        // Declared, so that it is never built as an aggregate from the coroutine's parameters.
        promise_type() {}
        StepsOf get_return_object() { return StepsOf(Frame::from_promise(*this)); }
    };

    StepsOf(StepsOf&& other) noexcept : frame_(std::exchange(other.frame_, {})) {}
    StepsOf& operator=(StepsOf&&) = delete;
    ~StepsOf() {
        if (frame_) {
            frame_.destroy();
        }
    }

    bool await_ready() const { return false; }

    template <class Promise>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> caller) {
        frame_.promise().sequence = caller.promise().sequence;
        frame_.promise().caller = caller;
        return frame_;
    }

    Result await_resume() {
        if (frame_.promise().error) {
            std::rethrow_exception(frame_.promise().error);
        }
        return frame_.promise().Take();
    }

private:
    friend class Sequence;
    using Frame = std::coroutine_handle<promise_type>;

    explicit StepsOf(Frame frame) : frame_(frame) {}

    Frame frame_;
};

using Steps = StepsOf<void>;

/// A view of a sequence that was started. Dropping it stops nothing.
class RunningSteps {
public:
    RunningSteps() = default;
    explicit RunningSteps(std::weak_ptr<Sequence> sequence) : sequence_(std::move(sequence)) {}

    bool IsRunning() const;
    void Stop();

private:
    std::weak_ptr<Sequence> sequence_;
};

}  // namespace Orvessa
