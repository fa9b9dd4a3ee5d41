// The lock of buttons whose order the server must not get twice.
#pragma once

#include <algorithm>
#include <optional>

#include "core/signal.hpp"
#include "engine/scene/time.hpp"
#include "net/wire/request_ids.hpp"
#include "session/events.hpp"

namespace Orvessa::Keepwright {

/// Seconds after which an answer does not come any more: the connection would have been given up.
inline constexpr float kLostAfter = 45;

/// Keeps a second press from acting before the first has been answered, however late that is. Only
/// the end of the session opens it earlier. In real seconds.
///
///     if (lock.Take()) {
///         forge.Send(...);
///     }
///
/// Draw the buttons by `IsOn`, call `Answered` for the result of an order and for no mere look, and
/// redraw in the frame in which `HasJustEnded` is true.
class InputLock {
public:
    /// It stays on for `afterAnswer`, so that a double press does not act on the new state. After a
    /// late answer it does so for as long as that has taken, up to `afterLateAnswer`: whoever waits
    /// presses again and again.
    explicit InputLock(float afterAnswer = 0, float afterLateAnswer = 0)
        : afterAnswer_(afterAnswer), afterLateAnswer_(afterLateAnswer) {
        SessionEvents::ended.Connect(&subscriber_, [this] { until_ = 0; });
    }
    InputLock(const InputLock&) = delete;
    InputLock& operator=(const InputLock&) = delete;

    bool IsOn() const { return Time::Unscaled() < until_; }
    /// It is on, and not merely for the moment after an answer.
    bool AwaitsAnswer() const { return IsOn() && !answered_; }

    /// False while it is on, and the press must then do nothing.
    bool Take() {
        if (IsOn()) {
            return false;
        }
        Hold();
        return true;
    }

    /// Not every order takes it: it then stays as it is.
    void Answered() {
        const float now = Time::Unscaled();
        // Less a frame: where they are long, no answer is heard of any sooner.
        const float taken = now - takenAt_ - Time::UnscaledDelta();
        answered_ = true;
        until_ = std::min(until_, now + std::max(afterAnswer_, std::min(afterLateAnswer_, taken)));
    }

    /// True for one caller, once, after it has run out.
    bool HasJustEnded() {
        const bool ended = held_ && !IsOn();
        held_ = held_ && !ended;
        return ended;
    }

protected:
    void Hold() {
        takenAt_ = Time::Unscaled();
        until_ = takenAt_ + kLostAfter;
        answered_ = false;
        held_ = true;
    }

private:
    float afterAnswer_;
    float afterLateAnswer_;
    float takenAt_ = 0;
    float until_ = 0;
    bool held_ = false;
    bool answered_ = false;
    Subscriber subscriber_;
};

/// What an answer repeats of its request.
struct OrderId {
    RequestsID request = {};
    int operation = 0;

    bool operator==(const OrderId&) const = default;
};

/// The lock of buttons whose orders can be told apart by their answers: only the answer to the
/// order that it waits for ends it. A server of another make may not name the orders that it
/// answers; then any outcome ends it.
class OrderLock : public InputLock {
public:
    using InputLock::InputLock;

    /// Our server names an order in its answer to the first request for the hero's state. True
    /// until a state has come, and for good after one that names an order.
    static bool ServerNamesOrders() { return serverNamesOrders_.value_or(true); }

    /// For each state of the hero that comes.
    static void NoteState(bool namesOrder) {
        serverNamesOrders_ = serverNamesOrders_.value_or(false) || namesOrder;
    }

    /// Without an order, it waits for the first that is `Sent`.
    bool Take(std::optional<OrderId> order = {}) {
        const bool taken = InputLock::Take();
        if (taken) {
            order_ = order;
        }
        return taken;
    }

    /// For a press that takes two orders, when the second is sent: only its answer ends the lock.
    void WaitFor(OrderId order) {
        Hold();
        order_ = order;
    }

    // Whoever sends the orders and hears their answers calls these.
    void Sent(OrderId order) {
        if (IsOn() && !order_) {
            order_ = order;
        }
    }
    void Answered(OrderId order) {
        if (order_ == order) {
            InputLock::Answered();
        }
    }
    /// For each answer that reports an outcome, whatever order it names.
    void OutcomeArrived() {
        if (!ServerNamesOrders()) {
            InputLock::Answered();
        }
    }

private:
    static inline std::optional<bool> serverNamesOrders_;

    std::optional<OrderId> order_;
};

}  // namespace Orvessa::Keepwright
